using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// An indestructible part of a larger obstacle, such as a wall. Arrows get stuck in it. Bots take it into account when aiming.
/// </summary>
public sealed class WallObstacle : DestroyableObstacle
{
    /// <summary>Width of the wall that <see cref="Build"/> creates, in canvas units.</summary>
    private const float Width = 176;

    /// <summary>Height of the wall that <see cref="Build"/> creates, in canvas units.</summary>
    private const float Height = 300;

    /// <summary>Width of the window opening in the wall, in canvas units.</summary>
    private const float HoleWidth = 84;

    /// <summary>Height of the window opening in the wall, in canvas units.</summary>
    private const float HoleHeight = 124;

    /// <summary>Distance from the wall's centre down to the bottom of the window opening, in canvas units.</summary>
    private const float HoleBottom = 56;

    /// <summary>Creates a wall that hangs from cords and has a breakable <see cref="WindowObstacle"/>.</summary>
    public static SceneObject Build(Transform? parent)
    {
        var wall = new SceneObject("Wall", parent);
        float sideWidth = (Width - HoleWidth) / 2;
        float topHeight = Height / 2 + HoleBottom - HoleHeight;
        float bottomHeight = Height / 2 - HoleBottom;

        AddStone(0, -Height / 2 + topHeight / 2, Width, topHeight);
        AddStone(0, Height / 2 - bottomHeight / 2, Width, bottomHeight);
        foreach (int sign in (ReadOnlySpan<int>)[-1, 1]) AddStone(sign * (Width - sideWidth) / 2, HoleBottom - HoleHeight / 2, sideWidth, HoleHeight);
        wall.Add(new View());

        var window = new SceneObject("Window", wall.Transform) { Layer = GameLayers.Obstacle };
        window.Transform.LocalPosition = new Vector3(0, -HoleBottom + HoleHeight / 2, 0) / Style.WorldUnit;
        window.Add(new BoxCollider { Size = new Vector2(HoleWidth * 0.4f, HoleHeight) / Style.WorldUnit });
        window.Add(new ObstacleDestroyLogic { MinHealth = 2, MaxHealth = 2 });
        window.Add(new WindowObstacle { Width = HoleWidth, Height = HoleHeight });
        return wall;

        // x and y are the coordinates of the stone's centre, in canvas units. y points down.
        void AddStone(float x, float y, float width, float height)
        {
            var stone = new SceneObject("Stone", wall.Transform) { Layer = GameLayers.Obstacle };
            stone.Transform.LocalPosition = new Vector3(x, -y, 0) / Style.WorldUnit;
            stone.Add(new BoxCollider { Size = new Vector2(width, height) / Style.WorldUnit });
            stone.Add(new ObstacleDestroyLogic { IsDisabled = true });
            stone.Add<WallObstacle>();
        }
    }

    public override void SetIgnoreRaycast(bool on) { }

    private sealed class View : PaperDrawable
    {
        protected override void Draw(Paper paper) =>
            Look.Obstacles.Wall(paper, default, new(Width, Height), SKRect.Create(0, HoleBottom, HoleWidth, HoleHeight));
    }
}
