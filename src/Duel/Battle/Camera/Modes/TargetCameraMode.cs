using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Comes to rest on something that may still move, in the closest view.</summary>
/// <param name="target">What one shall see.</param>
/// <param name="offset">The middle of the view, from there.</param>
/// <param name="moveRate">The part of the way that it makes in a second, roughly.</param>
/// <param name="zoomRate">The same for the size of the view.</param>
/// <param name="arrow">Stays in view as long as it flies.</param>
internal sealed class TargetCameraMode(Transform target, Vector2 offset, float moveRate, float zoomRate, ArrowController? arrow = null) : CameraMode
{
    public override bool UsesFixedUpdate => true;

    /// <summary>On an archer, whom a hit may throw about.</summary>
    /// <param name="body">His.</param>
    /// <param name="arrow">That flies at him.</param>
    public static TargetCameraMode On(ArcherBody body, ArrowController? arrow = null) => new(body.Stuff.Footing, AboveFeet, 2, 2, arrow);

    /// <summary>Right behind something that falls.</summary>
    public static TargetCameraMode Behind(Transform it) => new(it, default, 5, 1);

    public override void Step(float dt)
    {
        if (target.Object.IsDestroyed) return;
        float size = float.Lerp(Rig.Size, Rig.BaseSize, MathF.Min(1, zoomRate * dt));
        var middle = Vector2.Lerp(Rig.Position, target.Position.XY() + offset, MathF.Min(1, moveRate * dt));
        Rig.SetSizeAndPosition(arrow.IsAlive() ? KeepIn(arrow.Transform.Position.XY(), middle, size) : middle, size);
    }
}
