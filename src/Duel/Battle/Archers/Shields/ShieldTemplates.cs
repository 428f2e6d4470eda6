using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Templates for the three shield sizes and for the pieces of a broken shield.</summary>
public static class ShieldTemplates
{
    private const float Mass = 1;

    /// <summary>Corners of a medium shield, as fractions of its half width and half height. The shield tapers towards the bottom.</summary>
    private static readonly Vector2[] mediumCorners =
    [
        new(-1, 0.85f), new(0, 1), new(1, 0.85f), new(1, 0), new(0.5f, -0.75f), new(0, -1), new(-0.5f, -0.75f), new(-1, 0),
    ];

    public static void Register()
    {
        foreach (var form in Enum.GetValues<ShieldForm>()) Templates.Register($"{ArcherShield.Folder}{form}", parent => Build(form, parent));
        Templates.Register(ArcherShield.Folder + "Shield_destroy", static parent => new SceneObject("Shield_destroy", parent).Add<ShieldWreck>().Object);
    }

    private static SceneObject Build(ShieldForm form, Transform? parent)
    {
        var shield = new SceneObject("Shield", parent) { Layer = GameLayers.Shield };
        var box = new SceneObject("HitBox", shield.Transform) { Layer = GameLayers.Shield };
        box.Add(CreateCollider(form));
        shield.Add(new Body { Mass = Mass, IsKinematic = true });
        shield.Add<VisualReactor>();
        shield.Add<ShieldView>();
        shield.Add(new ArcherShield { Form = form });
        return shield;
    }

    private static Collider CreateCollider(ShieldForm form)
    {
        var half = new Shield(form).HalfSize;
        var size = new Vector2(half.X, half.Y) * Wispling.WorldHeadHeight;
        return form switch
        {
            ShieldForm.Small => new CircleCollider { Radius = size.X },
            ShieldForm.Medium => new PolygonCollider { Points = [.. mediumCorners.Select(corner => corner * size)] },
            _ => new BoxCollider { Size = size * 2 },
        };
    }
}
