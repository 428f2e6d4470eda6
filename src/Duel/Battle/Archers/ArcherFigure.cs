using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// Draws and animates an archer. After a fall, the pose comes from a <see cref="Ragdoll"/>. Objects that are attached to the archer's
/// joints, such as hit boxes, move along.
/// </summary>
/// <param name="anchors">The objects that follow the archer's joints.</param>
[StepOrder(-60)]                                        // before arrows check for hits
public sealed class ArcherFigure(IReadOnlyList<JointAnchor> anchors) : PaperDrawable
{
    /// <summary>How quickly the bowstring follows <see cref="Pull"/>, per second. Higher values follow more closely.</summary>
    private const float DrawRate = 14;

    /// <summary>How quickly the figure adapts to changes in the wind, per second.</summary>
    private const float WindRate = 2.5f;

    private double steppedTo, stillFrom, stillUntil;
    private float wind;

    public Wispling Wispling { get; private set; } = new(Team.You);

    public bool IsDoll { get; init; }

    public ArcherMotion Motion => Wispling.Motion;

    /// <summary>Joint positions in hundredths of a head. The origin is the ground below the archer, and x points forwards.</summary>
    public Joints Joints => Wispling.Joints;

    /// <summary>The ragdoll that controls the pose after a fall. Null while the archer is animated.</summary>
    public Ragdoll? Ragdoll { get; set; }

    /// <summary>How far the bow should be drawn, from 0 to 1. The figure follows with a slight delay.</summary>
    public float Pull { get; set; }

    /// <summary>Whether the figure also moves in fixed steps, so that arrows hit it exactly.</summary>
    public bool MovesInSteps { get; set; }

    /// <summary>Ignores the object's rotation, because the figure is already drawn facing left or right.</summary>
    protected override Matrix4x4 Plane => Matrix4x4.CreateTranslation(Transform.Position);

    public void Become(Wispling wispling)
    {
        Wispling = wispling;
        steppedTo = Stage.Clock.Now;
        Show(0);
    }

    /// <summary>Freezes the figure for a moment, to emphasise a hit.</summary>
    /// <param name="after">Delay before the figure freezes, in seconds.</param>
    /// <param name="length">Duration of the freeze, in seconds.</param>
    public void Hold(float after, float length)
    {
        stillFrom = Stage.Clock.Now + after;
        stillUntil = Stage.Clock.Now + after + length;
    }

    protected override void OnCreated() => steppedTo = Stage.Clock.Now;

    protected override void OnFixedStep()
    {
        if (MovesInSteps) Advance();
    }

    protected override void OnLateFrame() => Advance();

    protected override void Draw(Paper paper) => Wispling.Draw(paper, default);

    private void Advance()
    {
        double now = Stage.Clock.Now;
        float dt = (float)(now - steppedTo);
        bool isStill = now > stillFrom && now <= stillUntil;
        steppedTo = now;
        if (dt <= 0) return;

        Motion.Watch = FindArrow();
        Motion.Pull += (Pull - Motion.Pull) * (1 - MathF.Exp(-DrawRate * dt));
        wind += (PlayTerms.Breeze - wind) * (1 - MathF.Exp(-WindRate * dt));
        Show(isStill ? 0 : dt);
    }

    /// <summary>
    /// Returns an arrow in flight for the archer's eyes to follow, or null. The position has the same units as <see cref="Joints"/>.
    /// </summary>
    private Vector2? FindArrow()
    {
        if (!MissileCounter.Exists || MissileCounter.I.GetFirstArrow() is not { } arrow) return null;
        var way = arrow.Transform.Position - Transform.Position;
        return new Vector2(way.X * Wispling.Face, way.Y) / JointAnchor.Unit;
    }

    private void Show(float dt)
    {
        Wispling.Step(dt, wind, Ragdoll?.Joints(), Stage.Renderer.IsWanted);
        foreach (var anchor in anchors) anchor.Follow(Joints);
    }
}
