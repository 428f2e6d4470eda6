using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Base class of the flies, which hover around their spot. They move in fixed steps, so that hits don't depend on the frame rate.
/// </summary>
public abstract class BaseFly : BaseObstacle, IFly
{
    /// <summary>Speed at which a fly dodges and returns, in world units per second.</summary>
    public const float PushSpeed = 5;

    /// <summary>Maximum distance from the spot along each axis while a fly hovers, in world units.</summary>
    private const float Diffusion = 0.5f;

    /// <summary>Speed of a hovering fly, in world units per second.</summary>
    protected const float DiffusionSpeed = 0.8f;

    /// <summary>How far up a fly moves when it is sent away, in world units.</summary>
    private const float AwayHeight = 2;

    /// <summary>How long a fly takes to leave or to come back, in seconds.</summary>
    private const float AwayTime = 0.6f;

    /// <summary>
    /// Points that the fly still has to visit before it hovers again, as offsets from its spot. Speeds are in world units per second.
    /// </summary>
    private readonly Queue<(Vector2 Goal, float Speed)> ways = [];

    /// <summary>Offset from the spot while the fly dodges or is away, in world units.</summary>
    private Vector2 aside;

    /// <summary>Offset caused by hovering, in world units. It is added to <see cref="aside"/>.</summary>
    private Vector2 hover;

    private Vector2 hoverTarget;

    /// <summary>Scale of the fly, from 0 (away) to 1. Only a fly of full size can be hit.</summary>
    private float size = 1;

    private bool isAway;

    /// <summary>Whether the fly is still in the air. False once it has been shot down.</summary>
    protected virtual bool IsFlying => true;

    protected Collider Collider => Get<Collider>()!;

    public Vector2 GetPosition2D() => Transform.Position.XY();

    public void Away()
    {
        isAway = true;
        Go((new(0, AwayHeight), AwayHeight / AwayTime));
    }

    public void Back()
    {
        isAway = false;
        Go((default, AwayHeight / AwayTime));
    }

    public void ResetPosition()
    {
        ways.Clear();
        aside = hover = hoverTarget = default;
    }

    public void Push(Vector2 offset) => Go((aside + offset, PushSpeed), (default, PushSpeed));

    public override void SetIgnoreRaycast(bool on)
    {
        if (IsFlying) base.SetIgnoreRaycast(on);
    }

    /// <summary>Makes the fly visit the given points in order, starting from its current position. Then it hovers again.</summary>
    protected void Go(params ReadOnlySpan<(Vector2 Goal, float Speed)> along)
    {
        ways.Clear();
        foreach (var way in along) ways.Enqueue(way);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.GetOrAdd<FixedStepInterpolation>();
    }

    protected override void OnFixedStep()
    {
        if (!IsFlying || !RoundController.I.IsStarted) return;
        if (ways.TryPeek(out var way)) Follow(way.Goal, way.Speed);
        else Hover();
        Grow();
        Transform.LocalPosition = new(aside + hover, 0);
    }

    /// <summary>
    /// Returns a position that is one fixed step closer to the target, but never beyond it. The speed is in world units per second.
    /// </summary>
    protected static Vector2 Toward(Vector2 from, Vector2 to, float speed)
    {
        float step = speed * Time.FixedDelta, length = Vector2.Distance(from, to);
        return length <= step ? to : Vector2.Lerp(from, to, step / length);
    }

    private void Follow(Vector2 goal, float speed)
    {
        aside = Toward(aside, goal, speed);
        if (aside == goal) ways.Dequeue();
    }

    private void Hover()
    {
        if (hover == hoverTarget) hoverTarget = new(Draw(), Draw());
        hover = Toward(hover, hoverTarget, DiffusionSpeed);

        float Draw() => float.Lerp(-Diffusion, Diffusion, Random.NextSingle());
    }

    private void Grow()
    {
        float goal = isAway ? 0 : 1;
        if (size == goal) return;
        size = (size + (isAway ? -1 : 1) * Time.FixedDelta / AwayTime).Saturate();
        Transform.LocalScale = new(size);
        Collider.Enabled = size == 1;
    }
}
