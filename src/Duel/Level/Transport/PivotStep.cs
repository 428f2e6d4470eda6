using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A step on an obstacle's route. Three kinds of step repeat in order: moving to the next pivot, rotating there and resting there.
/// </summary>
public abstract class PivotStep
{
    /// <summary>Seconds since the step began.</summary>
    public float Elapsed { get; private set; }

    public abstract PivotStepType Kind { get; }

    protected LineTransporter Transporter { get; private set; } = null!;

    protected PivotController Pivot => Transporter.CurrentPivot;

    /// <summary>Duration in seconds, or null if the current pivot skips this step.</summary>
    protected abstract float? Duration { get; }

    private PivotStepType Next => Kind switch
    {
        PivotStepType.Transition => PivotStepType.Rotation,
        PivotStepType.Rotation => PivotStepType.Delay,
        _ => PivotStepType.Transition,
    };

    public static PivotStep Create(PivotStepType kind) => kind switch
    {
        PivotStepType.Transition => new TransitionStep(),
        PivotStepType.Rotation => new RotationStep(),
        PivotStepType.Delay => new DelayStep(),
        _ => throw new UnsupportedValueException(kind),
    };

    /// <summary>Begins the step. Returns the next kind of step if this one is skipped or ends immediately, otherwise null.</summary>
    public PivotStepType? Enter(LineTransporter transporter)
    {
        Transporter = transporter;
        Elapsed = 0;
        if (Duration is { } time)
        {
            Begin();
            if (time > 0 || Kind == PivotStepType.Delay) return null;
            Finish();
        }
        return Next;
    }

    /// <summary>
    /// Advances the step by the given time in seconds. Returns the next kind of step if this one has ended, otherwise null.
    /// </summary>
    public PivotStepType? Advance(float seconds)
    {
        SetElapsed(Elapsed + seconds);
        if (Duration is not { } time || Elapsed < time) return null;
        Finish();
        return Next;
    }

    /// <summary>Jumps to the given time within the step, in seconds since it began.</summary>
    public void SetElapsed(float seconds)
    {
        Elapsed = seconds;
        if (Duration is > 0 and { } time) Apply((seconds / time).Saturate());
    }

    protected virtual void Begin() { }

    /// <summary>Moves or rotates the obstacle to where it should be at the given progress through this step, from 0 to 1.</summary>
    protected virtual void Apply(float progress) { }

    protected virtual void Finish() { }

    private sealed class TransitionStep : PivotStep
    {
        public override PivotStepType Kind => PivotStepType.Transition;

        protected override float? Duration => Pivot.Transition?.Time;

        protected override void Begin()
        {
            if (Transporter.Obstacle is { } obstacle)
                obstacle.Transform.LocalRotation = Pivot.TransportedObjectRotation;
            if (Pivot.NewTransporterRotation is { } angle) Transporter.Angle = angle;
        }

        protected override void Apply(float progress)
        {
            Transporter.RoutePosition = Pivot.GetPoint(progress);
            if (Pivot.GetAngle(progress) is { } angle) Transporter.Angle = angle;
        }

        protected override void Finish() => Transporter.Arrive(Pivot.Transition!.NextPivot);
    }

    private sealed class RotationStep : PivotStep
    {
        private float startAngle;

        public override PivotStepType Kind => PivotStepType.Rotation;

        protected override float? Duration
        {
            get
            {
                if (Pivot.Rotation is not { } turn) return null;
                return turn.Speed == 0 ? 0 : MathF.Abs(turn.Angle / turn.Speed);
            }
        }

        protected override void Begin() => startAngle = Transporter.Angle;

        protected override void Apply(float progress) => Transporter.Angle = startAngle + Pivot.Rotation!.Value.Angle * progress;

        protected override void Finish() => Apply(1);
    }

    private sealed class DelayStep : PivotStep
    {
        public override PivotStepType Kind => PivotStepType.Delay;

        protected override float? Duration => Pivot.Delay?.Time;
    }
}
