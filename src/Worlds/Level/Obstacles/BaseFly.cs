using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Base class for flies, which hover around a fixed or moving anchor point. They move in fixed steps, so hits don't depend on the frame
/// rate.
/// </summary>
public abstract class BaseFly : BaseObstacle, IFly
{
    /// <summary>Speed at which a fly dodges and returns, in world units per second.</summary>
    public const float PushSpeed = 5;

    /// <summary>Maximum distance of a hovering fly from its anchor point along each axis, in world units.</summary>
    private const float HoverRange = 0.5f;

    /// <summary>Speed of a hovering fly, in world units per second.</summary>
    protected const float HoverSpeed = 0.8f;

    /// <summary>How far a fly rises when <see cref="Away"/> makes it leave, in world units.</summary>
    private const float AwayHeight = 2;

    /// <summary>How long a fly takes to leave or come back, in seconds.</summary>
    private const float AwayTime = 0.6f;

    /// <summary>
    /// Remaining waypoints before the fly hovers again, as offsets from its anchor point. Speeds are in world units per second.
    /// </summary>
    private readonly Queue<(Vector2 Goal, float Speed)> waypoints = [];

    /// <summary>Offset from the anchor point caused by dodging or flying away, in world units.</summary>
    private Vector2 pathOffset;

    /// <summary>Additional offset caused by hovering, in world units. Added to <see cref="pathOffset"/>.</summary>
    private Vector2 hoverOffset;

    private Vector2 hoverTarget;

    /// <summary>Scale of the fly, from 0 (away) to 1 (full size). The fly can only be hit at full size.</summary>
    private float scale = 1;

    private bool isAway;

    /// <summary>Whether the fly is still in the air. False once it has been shot down.</summary>
    protected virtual bool IsFlying => true;

    protected Collider Collider => Get<Collider>()!;

    public Vector2 GetPosition2D() => Transform.Position.XY();

    public void Away()
    {
        isAway = true;
        FollowPath((new(0, AwayHeight), AwayHeight / AwayTime));
    }

    public void Back()
    {
        isAway = false;
        FollowPath((default, AwayHeight / AwayTime));
    }

    public void ResetPosition()
    {
        waypoints.Clear();
        pathOffset = hoverOffset = hoverTarget = default;
    }

    public void Push(Vector2 offset) => FollowPath((pathOffset + offset, PushSpeed), (default, PushSpeed));

    public override void SetIgnoreRaycast(bool on)
    {
        if (IsFlying) base.SetIgnoreRaycast(on);
    }

    /// <summary>
    /// Moves the fly through the given waypoints, then lets it hover again. Waypoints are offsets from the anchor point, and speeds are in
    /// world units per second.
    /// </summary>
    protected void FollowPath(params ReadOnlySpan<(Vector2 Goal, float Speed)> path)
    {
        waypoints.Clear();
        foreach (var waypoint in path) waypoints.Enqueue(waypoint);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.GetOrAdd<FixedStepInterpolation>();
    }

    protected override void OnFixedStep()
    {
        if (!IsFlying || !RoundController.I.IsStarted || ShotTimerController.IsAwaitingReplay) return;
        if (waypoints.TryPeek(out var waypoint)) AdvanceTowards(waypoint.Goal, waypoint.Speed);
        else Hover();
        UpdateScale();
        Transform.LocalPosition = new(pathOffset + hoverOffset, 0);
    }

    /// <summary>
    /// Returns the position reached after moving towards a target for one fixed step, without overshooting. The speed is in world units per
    /// second.
    /// </summary>
    protected static Vector2 StepTowards(Vector2 from, Vector2 to, float speed)
    {
        float step = speed * Time.FixedDelta, length = Vector2.Distance(from, to);
        return length <= step ? to : Vector2.Lerp(from, to, step / length);
    }

    private void AdvanceTowards(Vector2 goal, float speed)
    {
        pathOffset = StepTowards(pathOffset, goal, speed);
        if (pathOffset == goal) waypoints.Dequeue();
    }

    private void Hover()
    {
        if (hoverOffset == hoverTarget) hoverTarget = new(GetRandomOffset(), GetRandomOffset());
        hoverOffset = StepTowards(hoverOffset, hoverTarget, HoverSpeed);

        float GetRandomOffset() => float.Lerp(-HoverRange, HoverRange, Random.NextSingle());
    }

    private void UpdateScale()
    {
        float goal = isAway ? 0 : 1;
        if (scale == goal) return;
        scale = (scale + (isAway ? -1 : 1) * Time.FixedDelta / AwayTime).Saturate();
        Transform.LocalScale = new(scale);
        Collider.Enabled = scale == 1;
    }
}
