using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Base class for transporters that move an obstacle along a route of waypoints, called pivots. Runs in fixed steps, so the movement
/// doesn't depend on the frame rate.
/// </summary>
public abstract class LineTransporter : Transporter
{
    private readonly List<PivotController> pivots = [];
    private PivotStep step = null!;
    private FrameMotion motion;

    /// <summary>Raised when the transporter reaches the <see cref="TargetPivot"/>.</summary>
    public event Action? Arrived;

    /// <summary>Raised when the transporter reaches the end of an open route.</summary>
    public event Action? Ended;

    /// <summary>
    /// Raised when a step (moving, rotating or resting) begins at the current pivot. Also raised for steps that the pivot skips.
    /// </summary>
    public event Action<PivotController, PivotStepType>? StepChanged;

    /// <summary>The most recently reached pivot. Initially the start of the route.</summary>
    public required PivotController CurrentPivot { get; set; }

    public PivotStepType StartStep { get; init; }

    /// <summary>Multiplier for the speed of movement and rotation. Doesn't affect rest times.</summary>
    public float SpeedFactor { get; init; } = 1;

    /// <summary>The pivot that raises <see cref="Arrived"/> when it is reached, or null.</summary>
    public PivotController? TargetPivot { get; set; }

    public override FrameMotion Motion => motion;

    /// <summary>Position on the route, in world units. The obstacle is displayed at this position plus <see cref="Offset"/>.</summary>
    internal Vector2 RoutePosition { get; set; }

    /// <summary>Rotation of the <see cref="Transporter.Carrier"/>, in degrees anticlockwise.</summary>
    internal float Angle { get; set; }

    protected PivotStep Step => step;

    /// <summary>Offset from the position on the route to the displayed position, in world units.</summary>
    protected virtual Vector2 Offset => default;

    /// <summary>
    /// Moves the transporter to a pivot and makes it the current one. Raises <see cref="Arrived"/> if it is the <see cref="TargetPivot"/>.
    /// </summary>
    internal void Arrive(PivotController pivot)
    {
        CurrentPivot = pivot;
        RoutePosition = pivot.Transform.Position.XY();
        if (pivot == TargetPivot) Arrived.Raise();
    }

    protected override void OnCreated()
    {
        for (var pivot = CurrentPivot; pivot is not null && !pivots.Contains(pivot); pivot = pivot.Transition?.NextPivot)
        {
            pivots.Add(pivot);
            pivot.Id = (uint)pivots.Count;
        }
        RoutePosition = CurrentPivot.Transform.Position.XY();
        ChangeStep(StartStep);
    }

    /// <summary>Advances the movement by the given time in seconds. Returns whether a new step has begun.</summary>
    protected bool Move(float seconds)
    {
        var previousPosition = Carrier.Position.XY();
        float previousAngle = Angle;

        var next = step.Advance(step.Kind == PivotStepType.Delay ? seconds : seconds * SpeedFactor);
        if (next is { } kind) ChangeStep(kind);

        UpdateCarrier();
        motion = new(previousPosition, Angle - previousAngle, Carrier.Position.XY() - previousPosition, step.Kind);
        return next is not null;
    }

    /// <summary>Begins a step at the current pivot.</summary>
    /// <param name="kind">The step to begin. If the pivot skips it, the next one begins.</param>
    /// <param name="isAnnounced">Whether to raise <see cref="StepChanged"/>. Pass false to return to a step that has already been announced.</param>
    protected void ChangeStep(PivotStepType kind, bool isAnnounced = true)
    {
        // Each pivot has three steps. If all steps of the whole route end immediately, the transporter can't go any further.
        int stepsLeft = 3 * pivots.Count;
        for (; stepsLeft >= 0; stepsLeft--)
        {
            step = PivotStep.Create(kind);
            if (isAnnounced) StepChanged?.Invoke(CurrentPivot, kind);
            if (step.Enter(this) is not { } next) break;
            kind = next;
        }
        UpdateCarrier();
        if (stepsLeft < 0) Ended.Raise();
    }

    /// <summary>Returns the pivot with the given ID, or null if there is none on this route.</summary>
    protected PivotController? FindPivot(uint id) => pivots.Find(pivot => pivot.Id == id);

    /// <summary>Makes <see cref="Motion"/> report that the transporter is standing still.</summary>
    protected void ClearMotion() => motion = new(Carrier.Position.XY(), 0, default, step.Kind);

    /// <summary>Applies the current position and angle to the <see cref="Transporter.Carrier"/>.</summary>
    protected void UpdateCarrier()
    {
        Carrier.Position = new(RoutePosition + Offset, 0);
        Carrier.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(Angle));
    }
}
