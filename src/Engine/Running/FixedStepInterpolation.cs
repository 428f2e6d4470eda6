using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Smooths the motion of an object that moves in fixed steps, such as an arrow or the camera following it. Each frame displays the object
/// at a pose interpolated between the last two steps.
/// </summary>
/// <remarks>
/// During a fixed step, the transform has its exact pose, without smoothing. If other code moves the object between steps, it appears at
/// its new position immediately.
/// </remarks>
public sealed class FixedStepInterpolation : Component
{
    /// <summary>The poses after the last two fixed steps, and the interpolated pose that was displayed last.</summary>
    private Pose previousPose, latestPose, displayedPose;

    /// <summary>Whether the object was enabled during the current fixed step.</summary>
    private bool wasEnabledInStep;

    /// <summary>The transform's current parent, and its position and rotation relative to that parent.</summary>
    private Pose CurrentPose
    {
        get => new(Transform.Parent, Transform.LocalPosition, Transform.LocalRotation);
        set
        {
            if (value.Position != Transform.LocalPosition) Transform.LocalPosition = value.Position;
            if (value.Rotation != Transform.LocalRotation) Transform.LocalRotation = value.Rotation;
        }
    }

    /// <summary>
    /// Whether the object still has the interpolated pose that was displayed last. False if other code has moved it since.
    /// </summary>
    internal bool IsAtDisplayedPose => CurrentPose == displayedPose;

    /// <summary>
    /// Stops the object at its displayed pose. Call this when code that runs every frame takes over an object that was moving in fixed
    /// steps. Otherwise, the object would first jump to its pose at the latest step.
    /// </summary>
    public void Settle()
    {
        if (!Stage.Clock.InFixedStep) previousPose = latestPose = displayedPose = CurrentPose;
    }

    protected internal override void OnEnabled()
    {
        previousPose = latestPose = displayedPose = CurrentPose;
        wasEnabledInStep = Stage.Clock.InFixedStep;
    }

    /// <summary>Moves the object from its interpolated pose back to its exact one, from which the next fixed step continues.</summary>
    internal void RestoreExactPose()
    {
        bool wasMovedByOthers = CurrentPose != displayedPose;
        if (wasMovedByOthers) previousPose = latestPose = CurrentPose;
        else CurrentPose = latestPose;
    }

    /// <summary>
    /// Records the pose after a fixed step. If the object was enabled or got a new parent during this step, there is no previous pose to
    /// interpolate from yet.
    /// </summary>
    internal void EndStep()
    {
        bool hasPreviousPose = !wasEnabledInStep && latestPose.Parent == Transform.Parent;
        previousPose = hasPreviousPose ? latestPose : CurrentPose;
        latestPose = CurrentPose;
        wasEnabledInStep = false;
    }

    /// <summary>Moves the object to a pose interpolated between its poses at the last two fixed steps.</summary>
    /// <param name="stepProgress">Progress from the latest step to the next one, from 0 to 1.</param>
    internal void Interpolate(float stepProgress)
    {
        CurrentPose = previousPose == latestPose
            ? latestPose
            : new(
                latestPose.Parent,
                Vector3.Lerp(previousPose.Position, latestPose.Position, stepProgress),
                Quaternion.Slerp(previousPose.Rotation, latestPose.Rotation, stepProgress));
        displayedPose = CurrentPose;
    }

    private readonly record struct Pose(Transform? Parent, Vector3 Position, Quaternion Rotation);
}
