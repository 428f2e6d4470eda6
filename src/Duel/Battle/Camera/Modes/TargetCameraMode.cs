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
/// <param name="arrow">Stays in view as long as it flies, and isn't there before the view.</param>
internal sealed class TargetCameraMode(Transform target, Vector2 offset, float moveRate, float zoomRate, ArrowController? arrow = null) : CameraMode
{
    /// <summary>Seconds that the way to him takes at least.</summary>
    private const float Latest = 0.1f;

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
        var goal = target.Position.XY() + offset;
        float rate = moveRate, size = float.Lerp(Rig.Size, Rig.BaseSize, MathF.Min(1, zoomRate * dt));
        if (arrow.IsAlive() && TimeToReach(arrow, goal) is { } time) rate = MathF.Max(rate, 1 / MathF.Max(time, Latest));
        var middle = Vector2.Lerp(Rig.Position, goal, MathF.Min(1, rate * dt));
        if (arrow.IsAlive())
        {
            var (flight, place) = (arrow.Flight, arrow.GetPosition2D());
            middle = KeepIn(place, middle, size, lead: flight.At(flight.FlownTime + RoundCamera.Softness) - place);
        }
        Rig.SetSizeAndPosition(middle, size);
    }
}
