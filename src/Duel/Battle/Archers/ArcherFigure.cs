using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// Draws and animates an archer. After a fall, the pose comes from a <see cref="Ragdoll"/>. Objects attached to the archer's joints, such
/// as hit boxes, move with them.
/// </summary>
/// <param name="anchors">The objects that follow the archer's joints.</param>
[StepOrder(-60)]                                            // before arrows check for hits
public sealed class ArcherFigure(IReadOnlyList<JointAnchor> anchors) : PaperDrawable
{
    /// <summary>How quickly the bowstring follows <see cref="Pull"/>, per second. Higher values follow more closely.</summary>
    private const float PullRate = 14;

    /// <summary>How quickly the figure adapts to changes in the wind, per second. Higher values adapt faster.</summary>
    private const float WindRate = 2.5f;

    private double lastUpdateTime, freezeStart, freezeEnd;
    private float wind;

    public Wispling Wispling { get; private set; } = new(Team.You);

    public bool IsDoll { get; init; }

    public ArcherMotion Motion => Wispling.Motion;

    /// <summary>
    /// Joint positions, in hundredths of a head height. The origin is the ground below the archer, and x points forwards.
    /// </summary>
    public Joints Joints => Wispling.Joints;

    /// <summary>The ragdoll that controls the pose after a fall. Null while the archer is animated.</summary>
    public Ragdoll? Ragdoll { get; set; }

    /// <summary>How far the bow should be drawn, from 0 to 1. The figure follows with a slight delay.</summary>
    public float Pull { get; set; }

    /// <summary>Whether the pose is updated in every fixed step as well as every frame, so that arrows hit the figure exactly.</summary>
    public bool MovesInFixedSteps { get; set; }

    /// <summary>
    /// Transform used for drawing. Ignores the object's rotation, because the figure is already drawn facing left or right.
    /// </summary>
    protected override Matrix4x4 LocalToWorld => Matrix4x4.CreateTranslation(Transform.Position);

    public void SetWispling(Wispling wispling)
    {
        Wispling = wispling;
        lastUpdateTime = Stage.Clock.Now;
        UpdatePose(0);
    }

    /// <summary>Freezes the figure for a moment, to emphasise a hit.</summary>
    /// <param name="delay">Delay before the figure freezes, in seconds.</param>
    /// <param name="duration">Duration of the freeze, in seconds.</param>
    public void FreezeBriefly(float delay, float duration)
    {
        freezeStart = Stage.Clock.Now + delay;
        freezeEnd = Stage.Clock.Now + delay + duration;
    }

    protected override void OnCreated() => lastUpdateTime = Stage.Clock.Now;

    protected override void OnFixedStep()
    {
        if (MovesInFixedSteps) Advance();
    }

    protected override void OnLateFrame() => Advance();

    protected override void Draw(Paper paper) => Wispling.Draw(paper, default);

    private void Advance()
    {
        double now = Stage.Clock.Now;
        float dt = (float)(now - lastUpdateTime);
        bool isFrozen = now > freezeStart && now <= freezeEnd;
        lastUpdateTime = now;
        if (dt <= 0) return;

        Motion.LookTarget = FindArrow();
        Motion.Pull += (Pull - Motion.Pull) * (1 - MathF.Exp(-PullRate * dt));
        wind += (PlayTerms.NormalizedWind - wind) * (1 - MathF.Exp(-WindRate * dt));
        UpdatePose(isFrozen ? 0 : dt);
    }

    /// <summary>
    /// Returns the position of a flying arrow for the archer's eyes to follow, or null if there is none. Uses the same coordinates as
    /// <see cref="Joints"/>.
    /// </summary>
    private Vector2? FindArrow()
    {
        if (!MissileCounter.Exists || MissileCounter.I.GetFirstArrow() is not { } arrow) return null;
        var offset = arrow.Transform.Position - Transform.Position;
        return new Vector2(offset.X * Wispling.Face, offset.Y) / JointAnchor.Unit;
    }

    private void UpdatePose(float dt)
    {
        Wispling.Step(dt, wind, Ragdoll?.Joints(), Stage.Renderer.HasViewer);
        foreach (var anchor in anchors) anchor.Follow(Joints);
    }
}
