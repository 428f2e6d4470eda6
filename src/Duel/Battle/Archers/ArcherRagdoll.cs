using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Switches an archer's body between its moves and free fall. Who has fallen can't be hit.</summary>
public sealed class ArcherRagdoll : Component
{
    /// <summary>Seconds until the moves have him wholly again.</summary>
    private const float TransitionTime = 0.01f, BlendTime = 0.3f;

    /// <summary>So far his hips come from where he stood, and so hard he brakes before that: who falls off his platform is seen by nobody.</summary>
    private const float Room = 1.1f, Brake = 7;

    private double endTime;
    private ArcherFigure figure = null!;
    private Ragdoll bones = null!;

    /// <summary>He is on his feet.</summary>
    public event Action? BlendFinished;

    public RagdollState State { get; private set; }

    public bool IsRagdolled => State != RagdollState.Animated;

    /// <summary>His bones; there are none before he first falls.</summary>
    public IReadOnlyList<Body> Rigidbodies => bones.Bones;

    /// <summary>Where he is held while he is lifted; none lets go.</summary>
    public Vector2? Hook { get => bones.Hook; set => bones.Hook = value; }

    public Vector2 Grip => bones.Grip;

    /// <summary>What doesn't fit the state he is in does nothing.</summary>
    public void SetRagdolled(bool on)
    {
        if (on && State == RagdollState.Animated) Fall();
        else if (!on && State == RagdollState.Ragdolled) Rise();
    }

    /// <summary>The layer of his bones: they pass through the ground while he is lifted.</summary>
    public void SetBoneLayer(int layer)
    {
        foreach (var bone in bones.Bones) bone.Object.Layer = layer;
    }

    protected override void OnCreated() => (figure, bones) = (Get<ArcherFigure>()!, Get<Ragdoll>()!);

    protected override void OnFixedStep()
    {
        if (State != RagdollState.Ragdolled || Hook is not null) return;
        var hips = Rigidbodies[(int)ArcherBone.Pelvis];
        float way = hips.Transform.Position.X - Transform.Position.X, side = MathF.Sign(way);
        float tooFast = hips.Velocity.X * side - MathF.Max(0, Room - MathF.Abs(way)) * Brake;
        if (tooFast <= 0) return;
        foreach (var bone in Rigidbodies) bone.Velocity -= new Vector2(tooFast * side, 0);
    }

    protected override void OnLateFrame()
    {
        if (State != RagdollState.BlendToAnim || Stage.Clock.Now - endTime < TransitionTime + BlendTime) return;
        State = RagdollState.Animated;
        BlendFinished.Raise();
    }

    private void Fall()
    {
        SetHitBoxes(false);
        var joints = figure.Joints;
        bones.Fall(joints.Points);
        figure.Ragdoll = bones;
        figure.Motion.Play("fallen");
        State = RagdollState.Ragdolled;
    }

    private void Rise()
    {
        SetHitBoxes(true);
        figure.Ragdoll = null;
        figure.Motion.TakeOver(bones.Joints());
        figure.Motion.Play("rise");
        bones.End();
        endTime = Stage.Clock.Now;
        State = RagdollState.BlendToAnim;
    }

    private void SetHitBoxes(bool on)
    {
        foreach (var receiver in Get<BodyStuff>()!.Receivers)
            if (receiver.Get<Collider>() is { } collider) collider.Enabled = on;
    }
}
