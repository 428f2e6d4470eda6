using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Zooms in on an object and follows it if it moves.</summary>
/// <param name="target">The object to follow.</param>
/// <param name="offset">Offset from the object to the centre of the view, in world units.</param>
/// <param name="moveRate">How quickly the view moves to the object, per second. Higher values are faster.</param>
/// <param name="zoomRate">How quickly the view zooms in, per second. Higher values are faster.</param>
/// <param name="arrow">An arrow to keep in view while it flies. The camera speeds up to reach the object before the arrow does.</param>
internal sealed class TargetCameraMode(Transform target, Vector2 offset, float moveRate, float zoomRate, ArrowController? arrow = null) : CameraMode
{
    /// <summary>Minimum time to reach the target ahead of an arrow, in seconds. Limits the camera speed.</summary>
    private const float MinMoveSeconds = 0.1f;

    /// <summary>Height of an archer with a hat, plus room for the panels at the top of the screen, in world units.</summary>
    private const float ArcherHeight = 3.2f;

    /// <summary>How long the splash stays in view after an arrow has missed the target and fallen out of the level, in seconds.</summary>
    private const float SplashSeconds = 0.7f;

    private Vector2 arrowPosition;
    private float splashSecondsLeft;

    public override bool UsesFixedUpdate => true;

    /// <summary>Creates a mode that follows an archer, even if a hit knocks them over.</summary>
    /// <param name="body">The archer's body.</param>
    /// <param name="arrow">The arrow flying towards the archer, or null if there is none.</param>
    public static TargetCameraMode On(ArcherBody body, ArrowController? arrow = null) =>
        new(body.Stuff.GroundPoint, ArcherViewOffset, moveRate: 2, zoomRate: 2, arrow);

    /// <summary>Creates a mode that closely follows a falling object.</summary>
    public static TargetCameraMode Behind(Transform fallingObject) => new(fallingObject, default, moveRate: 5, zoomRate: 1);

    public override void Step(float dt)
    {
        if (target.Object.IsDestroyed) return;

        var view = Approach(dt);
        if (arrow.IsAlive())
        {
            arrowPosition = arrow.GetPosition2D();
            splashSecondsLeft = arrowPosition.Y < target.Position.Y ? SplashSeconds : 0;
        }
        else splashSecondsLeft -= dt;

        if (arrow.IsAlive() || splashSecondsLeft > 0) view = IncludeArrow(view);
        view.Show();
    }

    /// <summary>Returns the next view on the way to the target.</summary>
    private CameraView Approach(float dt)
    {
        var goal = target.Position.XY() + offset;
        float rate = moveRate;
        if (arrow.IsAlive() && TimeToReach(arrow, goal) is { } seconds)
            rate = MathF.Max(moveRate, 1 / MathF.Max(seconds, MinMoveSeconds));

        var middle = Vector2.Lerp(Rig.Position, goal, MathF.Min(1, rate * dt));
        float size = float.Lerp(Rig.Size, Rig.BaseSize, MathF.Min(1, zoomRate * dt));
        return new(middle, size);
    }

    /// <summary>
    /// Adjusts a view to include the arrow. If the arrow misses the target and keeps falling, the view also zooms out to show both.
    /// </summary>
    private CameraView IncludeArrow(CameraView view)
    {
        float size = MathF.Max(view.Size, (target.Position.Y + ArcherHeight - arrowPosition.Y + Margin) / 2);
        var lead = arrow.IsAlive() ? arrow.Flight.GetPositionAt(arrow.Flight.FlightTime + RoundCamera.LagSeconds) - arrowPosition : default;
        return new(KeepVisible(arrowPosition, view.Middle, size, lead), size);
    }
}
