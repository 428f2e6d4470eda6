using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Hovers about its spot, in steps of the clock, so that an arrow meets it in the same place whatever the frames do.</summary>
public abstract class BaseFly : BaseObstacle, IFly
{
    /// <summary>Units in a second, when something makes it give way.</summary>
    public const float PushSpeed = 5;

    /// <summary>How far it hovers to each side, in units, and how fast.</summary>
    private const float Diffusion = 0.5f;

    /// <inheritdoc cref="Diffusion"/>
    protected const float DiffusionSpeed = 0.8f;

    /// <summary>Where it goes to be away, and the seconds that this takes.</summary>
    private const float AwayHeight = 2, AwayTime = 0.6f;

    private readonly Queue<(Vector2 Goal, float Speed)> ways = [];
    private Vector2 aside, hover, hoverTarget;
    private float size = 1;
    private bool isAway;

    /// <summary>Nothing has struck it down yet.</summary>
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

    /// <summary>From where it is now, one way after the other; then it hovers again.</summary>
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

    /// <summary>One step further.</summary>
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
