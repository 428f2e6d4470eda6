using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Carries its obstacle along a route of stops, in steps of the clock, so that it is in the same place whatever the frames do.</summary>
public abstract class LineTransporter : Transporter
{
    private readonly List<PivotController> pivots = [];
    private PivotStep step = null!;
    private FrameMotion motion;

    /// <summary>At the <see cref="TargetPivot"/>.</summary>
    public event Action? Arrived;

    /// <summary>Its route leads no further.</summary>
    public event Action? Ended;

    /// <summary>Something new begins at a stop.</summary>
    public event Action<PivotController, PivotStepType>? StepChanged;

    /// <summary>The stop that it stands at or comes from. Set once to where it begins.</summary>
    public required PivotController CurrentPivot { get; set; }

    public PivotStepType StartStep { get; init; }

    /// <summary>How fast it moves and turns, not how long it rests.</summary>
    public float SpeedFactor { get; init; } = 1;

    public PivotController? TargetPivot { get; set; }

    public override FrameMotion Motion => motion;

    /// <summary>On the route.</summary>
    internal Vector2 Place { get; set; }

    /// <summary>Degrees.</summary>
    internal float Angle { get; set; }

    protected PivotStep Step => step;

    /// <summary>From where the route has it to where one sees it.</summary>
    protected virtual Vector2 Offset => default;

    internal void Arrive(PivotController pivot)
    {
        (CurrentPivot, Place) = (pivot, pivot.Transform.Position.XY());
        if (pivot == TargetPivot) Arrived.Raise();
    }

    protected override void OnCreated()
    {
        for (var pivot = CurrentPivot; pivot is not null && !pivots.Contains(pivot); pivot = pivot.Transition?.NextPivot)
        {
            pivots.Add(pivot);
            pivot.Id = (uint)pivots.Count;
        }
        Place = CurrentPivot.Transform.Position.XY();
        ChangeStep(StartStep);
    }

    /// <returns>Whether something new has begun.</returns>
    protected bool Move(float seconds)
    {
        var (place, angle) = (Carrier.Position.XY(), Angle);
        var next = step.Advance(step.Kind == PivotStepType.Delay ? seconds : seconds * SpeedFactor);
        if (next is { } kind) ChangeStep(kind);
        Put();
        motion = new(place, Angle - angle, Carrier.Position.XY() - place, step.Kind);
        return next is not null;
    }

    protected void ChangeStep(PivotStepType kind)
    {
        // A stop at which nothing takes place at all is where the route ends.
        int rest = 3 * pivots.Count;
        for (; rest >= 0; rest--)
        {
            step = PivotStep.Create(kind);
            StepChanged?.Invoke(CurrentPivot, kind);
            if (step.Enter(this) is not { } next) break;
            kind = next;
        }
        Put();
        if (rest < 0) Ended.Raise();
    }

    /// <summary>Nothing for one that isn't on its route.</summary>
    protected PivotController? FindPivot(uint id) => pivots.Find(pivot => pivot.Id == id);

    protected void Rest() => motion = new(Carrier.Position.XY(), 0, default, step.Kind);

    /// <summary>The carrier is seen where it should be.</summary>
    protected void Put()
    {
        Carrier.Position = new(Place + Offset, 0);
        Carrier.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(Angle));
    }
}
