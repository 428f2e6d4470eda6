using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// An indestructible part of a larger obstacle, such as a wall. Arrows get stuck in it. Bots take it into account when they aim.
/// </summary>
public sealed class WallObstacle : DestroyableObstacle
{
    /// <summary>Width of the hanging wall, in canvas units.</summary>
    private const float Width = 176;

    /// <summary>Height of the hanging wall, in canvas units.</summary>
    private const float Height = 300;

    /// <summary>Width of the hole for the window, in canvas units.</summary>
    private const float HoleWidth = 84;

    /// <summary>Height of the hole for the window, in canvas units.</summary>
    private const float HoleHeight = 124;

    /// <summary>Distance from the centre of the wall down to the bottom of the hole, in canvas units.</summary>
    private const float HoleFoot = 56;

    /// <summary>Creates a piece of wall that hangs in the air, with a <see cref="WindowObstacle"/> in it.</summary>
    public static SceneObject Build(Transform? parent)
    {
        var piece = new SceneObject("Wall", parent);
        float side = (Width - HoleWidth) / 2;
        float above = Height / 2 + HoleFoot - HoleHeight;
        float below = Height / 2 - HoleFoot;

        AddStone(0, -Height / 2 + above / 2, Width, above);
        AddStone(0, Height / 2 - below / 2, Width, below);
        foreach (int s in (ReadOnlySpan<int>)[-1, 1]) AddStone(s * (Width - side) / 2, HoleFoot - HoleHeight / 2, side, HoleHeight);
        piece.Add(new View());

        var window = new SceneObject("Window", piece.Transform) { Layer = GameLayers.Obstacle };
        window.Transform.LocalPosition = new Vector3(0, -HoleFoot + HoleHeight / 2, 0) / Style.Unit;
        window.Add(new BoxCollider { Size = new Vector2(HoleWidth * 0.4f, HoleHeight) / Style.Unit });
        window.Add(new ObstacleDestroyLogic { MinHealth = 2, MaxHealth = 2 });
        window.Add(new WindowObstacle { Width = HoleWidth, Height = HoleHeight });
        return piece;

        // x and y are the coordinates of the stone's centre, in canvas units. y points down.
        void AddStone(float x, float y, float w, float h)
        {
            var stone = new SceneObject("Stone", piece.Transform) { Layer = GameLayers.Obstacle };
            stone.Transform.LocalPosition = new Vector3(x, -y, 0) / Style.Unit;
            stone.Add(new BoxCollider { Size = new Vector2(w, h) / Style.Unit });
            stone.Add(new ObstacleDestroyLogic { IsDisabled = true });
            stone.Add<WallObstacle>();
        }
    }

    public override void SetIgnoreRaycast(bool on) { }

    private sealed class View : PaperDrawable
    {
        protected override void Draw(Paper paper) =>
            Look.Obstacles.Wall(paper, default, new(Width, Height), SKRect.Create(0, HoleFoot, HoleWidth, HoleHeight));
    }
}
