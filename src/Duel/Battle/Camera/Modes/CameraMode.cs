using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Base class for camera modes, with helpers for keeping archers and arrows in view.</summary>
internal abstract class CameraMode : ICameraMode
{
    /// <summary>Minimum distance from tracked objects to the edge of the view, in world units. Allows for the camera lag.</summary>
    protected const float Margin = 1.6f;

    public virtual bool UsesFixedUpdate => false;

    protected static RoundCamera Rig => RoundCamera.I;

    protected static TouchInput Touch => GameInputManager.Touch;

    protected static CameraBehavior Behavior => RoundCamera.I.Behavior;

    public virtual void Step(float dt) { }

    public virtual void Dispose() { }

    public virtual void OnArrowEnded(byte kind) { }

    /// <summary>Offset from an archer's feet to the centre of the view, in world units.</summary>
    protected static Vector2 ArcherViewOffset => new(0, RoundCamera.ArcherMarginY);

    /// <summary>Whether it is this archer's turn.</summary>
    protected static bool IsCurrent(Archer archer) => RoundController.I.GetCurrentArcher() == archer;

    /// <summary>
    /// Whether a local player controls the archer and can look around, because it is their turn and they aren't aiming yet.
    /// </summary>
    protected static bool CanLookAround(Archer archer) => archer.IsPlayer && !archer.IsAiming && IsCurrent(archer);

    /// <summary>Returns the horizontal direction to a side: 1 for right, -1 for left.</summary>
    protected static int DirectionTo(Side side) => side == Side.Right ? 1 : -1;

    /// <summary>Whether the view has almost reached the given side's end of the play area, where that side's archers are visible.</summary>
    protected static bool HasReachedEnd(Side side)
    {
        const float tolerance = 1;
        var view = Rig.ViewBounds;
        var playArea = Rig.PlayRect;
        return side == Side.Right ? view.Right >= playArea.Right - tolerance : view.Left <= playArea.Left + tolerance;
    }

    /// <summary>Returns the centre of a view, shifted just far enough to make a point visible.</summary>
    /// <param name="point">The point to show.</param>
    /// <param name="middle">Original centre of the view.</param>
    /// <param name="size">Half the view height, in world units.</param>
    /// <param name="lead">
    /// Additional distance that the view may be ahead of the point, in world units. For a moving object, pass the distance that it covers
    /// during the camera lag.
    /// </param>
    protected static Vector2 KeepVisible(Vector2 point, Vector2 middle, float size, Vector2 lead = default)
    {
        var reach = Vector2.Max(ScreenExt.GetViewRadius(size) - new Vector2(Margin), new(0.5f));
        return Vector2.Clamp(middle, point - reach + Vector2.Min(lead, default), point + reach + Vector2.Max(lead, default));
    }

    /// <summary>
    /// Whether an arrow is about to drop onto a point, or close to it, from high above. The camera then has to get there before the arrow.
    /// </summary>
    protected static bool FallsOn(ArrowController arrow, Vector2 point) =>
        arrow.IsAlive() && arrow.GetPosition2D().Y > point.Y + Rig.Size && TimeToReach(arrow, point) is not null;

    /// <summary>
    /// Returns the time until just before an arrow reaches a point or passes close to it, in seconds. Ignores obstacles. Returns null if
    /// the arrow won't get there within about a second.
    /// </summary>
    protected static float? TimeToReach(ArrowController arrow, Vector2 point)
    {
        const float maxSeconds = 0.9f;
        const float stepSeconds = 0.05f;
        const float maxDistance = 5;
        const float secondsBefore = 0.2f;

        float closestTime = 0;
        float closestDistance = float.PositiveInfinity;
        for (float time = 0; time <= maxSeconds; time += stepSeconds)
        {
            float distance = Vector2.Distance(arrow.Flight.GetPositionAt(arrow.Flight.FlightTime + time), point);
            if (distance > closestDistance)
                return closestDistance < maxDistance ? MathF.Max(0, closestTime - secondsBefore) : null;
            closestTime = time;
            closestDistance = distance;
        }
        return null;
    }

    /// <summary>Returns whichever x coordinate is further towards a side.</summary>
    protected static float Further(Side side, float a, float b) => side == Side.Right ? MathF.Max(a, b) : MathF.Min(a, b);
}
