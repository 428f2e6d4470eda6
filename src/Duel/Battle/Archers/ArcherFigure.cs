using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>
/// The archer as he is drawn. Moves him by the book of moves, or by his <see cref="Ragdoll"/> while he has fallen, and takes all that hangs on his joints
/// along: hands, hit boxes, arrows that stick in him.
/// </summary>
/// <param name="anchors">What hangs on his joints.</param>
[StepOrder(-60)]                                        // before arrows look for what they hit
public sealed class ArcherFigure(IReadOnlyList<JointAnchor> anchors) : PaperDrawable
{
    /// <summary>So fast the string follows the player's hand: at once, but with some weight.</summary>
    private const float DrawRate = 14;

    private const float WindRate = 2.5f;

    private double steppedTo, stillFrom, stillUntil;
    private float wind;

    public Wispling Wispling { get; private set; } = new(Team.You);

    public bool IsDoll { get; init; }

    public ArcherMotion Motion => Wispling.Motion;

    /// <summary>From where he stands, x to where he looks.</summary>
    public Joints Joints => Wispling.Joints;

    /// <summary>Set while he has fallen.</summary>
    public Ragdoll? Ragdoll { get; set; }

    /// <summary>How far the string is to be drawn.</summary>
    public float Pull { get; set; }

    /// <summary>He also moves between two frames, so that an arrow meets him exactly where he is then.</summary>
    public bool MovesInSteps { get; set; }

    /// <summary>He stands upright whatever way his object is turned: things are cut for each way to look.</summary>
    protected override Matrix4x4 Plane => Matrix4x4.CreateTranslation(Transform.Position);

    public void Become(Wispling wispling)
    {
        Wispling = wispling;
        steppedTo = Stage.Clock.Now;
        Show(0);
    }

    /// <summary>He holds still for a moment: a blow is felt before it is seen.</summary>
    /// <param name="after">Seconds from now.</param>
    /// <param name="length">Seconds.</param>
    public void Hold(float after, float length) => (stillFrom, stillUntil) = (Stage.Clock.Now + after, Stage.Clock.Now + after + length);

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

    /// <summary>His eyes follow what is in the air.</summary>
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
