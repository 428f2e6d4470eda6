using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Put it on what moves in fixed steps, such as an arrow or the camera that follows it: between two steps it is on its way from one to the other, so
/// that it glides however the frames fall. Within a fixed step it is where the steps have brought it. What a frame call moves stays where it was put.
/// </summary>
public sealed class FixedStepInterpolation : Component
{
    private Pose before, now, shown;
    private bool isNew;

    private Pose Current
    {
        get => new(Transform.LocalPosition, Transform.LocalRotation);
        set
        {
            if (value.Position != Transform.LocalPosition) Transform.LocalPosition = value.Position;
            if (value.Rotation != Transform.LocalRotation) Transform.LocalRotation = value.Rotation;
        }
    }

    /// <summary>Nobody else has moved the object on its parent since.</summary>
    internal bool IsAsShown => Current == shown;

    /// <summary>Ends the way at the place where one sees it now. For who takes over in a frame call what has moved in fixed steps.</summary>
    public void Settle()
    {
        if (!Stage.Clock.InFixedStep) before = now = shown = Current;
    }

    protected internal override void OnEnabled() => (before, now, shown, isNew) = (Current, Current, Current, Stage.Clock.InFixedStep);

    internal void BeginFrame()
    {
        if (Current != shown) before = now = Current;
        else Current = now;
    }

    /// <summary>What has come in this step begins where it was put, and isn't on its way there.</summary>
    internal void EndStep() => (before, now, isNew) = (isNew ? Current : now, Current, false);

    /// <param name="part">How much of the next step has passed, 0 to 1.</param>
    internal void Show(float part)
    {
        Current = before == now ? now : new(Vector3.Lerp(before.Position, now.Position, part), Quaternion.Slerp(before.Rotation, now.Rotation, part));
        shown = Current;
    }

    private readonly record struct Pose(Vector3 Position, Quaternion Rotation);
}
