using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Switches an archer's body between animation and ragdoll. A fallen archer can't be hit.</summary>
public sealed class ArcherRagdoll : Component
{
    /// <summary>Durations of the two phases of the transition from ragdoll back to animation, in seconds.</summary>
    private const float TransitionTime = 0.01f, BlendTime = 0.3f;

    /// <summary>How far a fallen archer can slide sideways, in world units. Keeps them on the platform and in view.</summary>
    private const float MaxSlideDistance = 1.1f;

    /// <summary>
    /// Maximum sliding speed of a fallen archer, in world units per second for each world unit left until <see cref="MaxSlideDistance"/> is
    /// reached. Lower values slow the archer down earlier.
    /// </summary>
    private const float BrakingRate = 7;

    private double riseStartTime;
    private ArcherFigure figure = null!;
    private Ragdoll ragdoll = null!;

    /// <summary>Raised when the archer is back on their feet after a fall.</summary>
    public event Action? BlendFinished;

    public RagdollState State { get; private set; }

    public bool IsRagdolled => State != RagdollState.Animated;

    /// <summary>The ragdoll's bodies, indexed by <see cref="ArcherBone"/>. Empty until the archer first falls.</summary>
    public IReadOnlyList<Body> Rigidbodies => ragdoll.Bones;

    /// <summary>World position from which a fallen archer hangs while being lifted. Set this to null to let go.</summary>
    public Vector2? Hook { get => ragdoll.HookPosition; set => ragdoll.HookPosition = value; }

    /// <summary>World position of the point by which a fallen archer is lifted.</summary>
    public Vector2 Grip => ragdoll.Grip;

    /// <summary>Makes the archer fall, or get up after a fall. Ignored while the archer is still getting up.</summary>
    public void SetRagdolled(bool on)
    {
        if (on && State == RagdollState.Animated) Fall();
        else if (!on && State == RagdollState.Ragdolled) Rise();
    }

    /// <summary>Sets the physics layer of all bones. Used to let a lifted archer pass through obstacles.</summary>
    public void SetBoneLayer(int layer)
    {
        foreach (var bone in ragdoll.Bones) bone.Object.Layer = layer;
    }

    protected override void OnCreated() => (figure, ragdoll) = (Get<ArcherFigure>()!, Get<Ragdoll>()!);

    /// <summary>Slows a fallen archer down before they slide off their platform.</summary>
    protected override void OnFixedStep()
    {
        if (State != RagdollState.Ragdolled || Hook is not null) return;
        var hips = Rigidbodies[(int)ArcherBone.Pelvis];
        float offset = hips.Transform.Position.X - Transform.Position.X;
        float direction = MathF.Sign(offset);
        float maxSpeed = MathF.Max(0, MaxSlideDistance - MathF.Abs(offset)) * BrakingRate;
        float excessSpeed = hips.Velocity.X * direction - maxSpeed;
        if (excessSpeed <= 0) return;
        foreach (var bone in Rigidbodies) bone.Velocity -= new Vector2(excessSpeed * direction, 0);
    }

    protected override void OnLateFrame()
    {
        if (State != RagdollState.BlendToAnim || Stage.Clock.Now - riseStartTime < TransitionTime + BlendTime) return;
        State = RagdollState.Animated;
        BlendFinished.Raise();
    }

    private void Fall()
    {
        SetHitBoxes(false);
        // Breathing is different on each client of an online duel. If it affected the fall, the archer could fall to different sides.
        var stillJoints = figure.Motion.StillJoints;
        var drawnJoints = figure.Joints;
        ragdoll.Fall(stillJoints.Points, drawnJoints.Points);
        figure.Ragdoll = ragdoll;
        figure.Motion.Play("fallen");
        State = RagdollState.Ragdolled;
    }

    private void Rise()
    {
        SetHitBoxes(true);
        figure.Ragdoll = null;
        figure.Motion.TakeOver(ragdoll.Joints());
        figure.Motion.Play("rise");
        ragdoll.End();
        riseStartTime = Stage.Clock.Now;
        State = RagdollState.BlendToAnim;
    }

    private void SetHitBoxes(bool on)
    {
        foreach (var receiver in Get<BodyStuff>()!.Receivers)
            if (receiver.Get<Collider>() is { } collider) collider.Enabled = on;
    }
}
