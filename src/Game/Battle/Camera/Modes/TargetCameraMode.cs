using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Comes to rest on something that may still move, in the closest view.</summary>
/// <param name="target">What one shall see.</param>
/// <param name="offset">The middle of the view, from there.</param>
/// <param name="moveRate">The part of the way that it makes in a second, roughly.</param>
/// <param name="zoomRate">The same for the size of the view.</param>
internal sealed class TargetCameraMode(Transform target, Vector2 offset, float moveRate, float zoomRate) : CameraMode
{
    public override bool UsesFixedUpdate => true;

    /// <summary>On an archer, whom a hit may throw about.</summary>
    public static TargetCameraMode On(ArcherBody body) => new(body.Transform, AboveFeet, 2, 2);

    /// <summary>Right behind something that falls.</summary>
    public static TargetCameraMode Behind(Transform it) => new(it, default, 5, 1);

    public override void Step(float dt)
    {
        if (target.Object.IsDestroyed) return;
        var goal = target.Position.XY() + offset;
        Rig.SetZoomAndPosition(Vector2.Lerp(Rig.Position, goal, MathF.Min(1, moveRate * dt)), float.Lerp(Rig.ZoomFactor, 1, MathF.Min(1, zoomRate * dt)));
    }
}
