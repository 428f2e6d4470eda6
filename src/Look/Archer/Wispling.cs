using System.Numerics;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A stick-figure archer. <see cref="Motion"/> animates the body, and the wind moves the scarf, the pointed tip of the head and loose parts
/// of the hat. Call <see cref="Step"/> and then <see cref="Draw"/> every frame.
/// </summary>
public sealed class Wispling
{
    /// <summary>
    /// Height of an archer's head without its tip, in world units. A standing archer is 3.2 heads, or 2.2 world units, tall.
    /// </summary>
    public const float WorldHeadHeight = 2.2f / 3.2f;

    /// <summary>Height of an archer's head during a battle, without its tip, in canvas units.</summary>
    public const float HeadHeight = WorldHeadHeight * Style.WorldUnit;

    /// <summary>Distance from the string hand to the centre of the arrow it holds, in hundredths of a head height.</summary>
    public const float HandToArrow = 84;

    /// <summary>Maximum rotation speed of the bow near the ground, in degrees per second.</summary>
    private const float MaxBowSpin = 2700;

    /// <summary>
    /// Offset from the bow hand to the centre of the shield it holds, in hundredths of a head height. x points ahead and y up.
    /// </summary>
    public static readonly Vector2 HandToShield = new(6, -2);

    private readonly Ribbon upperScarfEnd = new(8, 23);
    private readonly Ribbon lowerScarfEnd = new(7, 22);
    private readonly Wobble tipSway = new(3.2f, .22f);
    private readonly Wobble headSquash = new(4.5f, .3f);
    private Joints joints;
    private Vector2 lastHeadPosition, lastHeadVelocity;
    private float clock;

    /// <summary>Angle at which the bow is drawn, see <see cref="TurnBow"/>.</summary>
    private float bowAngle;

    /// <summary>Wind relative to the archer, from -1 (headwind) to 1 (tailwind).</summary>
    private float tailwind;

    /// <summary>
    /// Creates an archer in a stance from content/Look/moves.txt. Pass 1 as <paramref name="face"/> to face right or -1 to face left. With
    /// 0, the player faces right and the opponent faces left.
    /// </summary>
    public Wispling(Team team, Outfit? outfit = null, string stance = "stand", int face = 0)
    {
        int defaultFace = team == Team.Rival ? -1 : 1;
        (Team, Outfit, Face) = (team, outfit ?? new(), face != 0 ? face : defaultFace);
        Motion = new(MoveBook.Game, stance);
        joints = Motion.Joints;
        bowAngle = joints.BowAngle;
    }

    public ArcherMotion Motion { get; }
    public Team Team { get; }

    /// <summary>Current joint positions, either animated or from the ragdoll passed to <see cref="Step"/>.</summary>
    public Joints Joints => joints;

    /// <summary>1 if the archer faces right, -1 if left.</summary>
    public int Face { get; }

    /// <summary>Whether the archer is the training dummy, which is made of sackcloth.</summary>
    public bool IsTrainingDummy { get; init; }

    public Outfit Outfit { get; set; }

    /// <summary>Type of the arrow on the string or in the archer's hand, or null if there is none.</summary>
    public ArrowKind? ArrowInHand { get; set; }

    /// <summary>
    /// How much of an arc arrow's crescent-shaped head is filled with gold, from 0 to 1. Shows how much bonus damage the arrow has.
    /// </summary>
    public float ArrowFill { get; set; }

    public Shield? Shield { get; set; }

    /// <summary>
    /// How far the bow has moved from the archer's hand to their back, from 0 to 1. Archers carry it there while they hold a shield.
    /// </summary>
    public float BowOnBack { get; set; }

    /// <summary>
    /// Visual effects on the archer, such as flames or ice. They don't affect movement: to freeze the archer, also set
    /// <see cref="ArcherMotion.Tempo"/> to 0.
    /// </summary>
    public Ailments Ailments { get; } = new();

    /// <summary>
    /// Visual effects on the shield, or null if there are none. Their owner has to update them, because <see cref="Step"/> doesn't.
    /// </summary>
    public Ailments? ShieldAilments { get; set; }

    /// <summary>
    /// Creates an archer for a still image, posed <paramref name="seconds"/> seconds into a move. The scarf has already settled in the
    /// wind.
    /// </summary>
    public static Wispling Still(
        string move, Team team, Outfit? outfit = null, float wind = -0.7f, int variant = 1, float seconds = 1, int face = 0,
        string stance = "stand")
    {
        var w = new Wispling(team, outfit, stance, face);
        for (int i = 0; i < 60; i++)
            w.Step(1 / 60f, wind);
        w.Motion.Play(move, variant);
        for (int i = 0; i < seconds * 60; i++)
            w.Step(1 / 60f, wind);
        return w;
    }

    /// <summary>
    /// Creates an archer who is aiming. The angle ranges from -90 (down) to 90 degrees (up), and the pull from 0 (undrawn) to 1 (fully
    /// drawn).
    /// </summary>
    public static Wispling Aiming(
        float degrees, Team team, Outfit? outfit = null, float wind = -0.7f, float pull = 1, int face = 0,
        ArrowKind arrow = ArrowKind.Plain)
    {
        var w = new Wispling(team, outfit, "ready", face) { ArrowInHand = arrow };
        w.Aim(degrees, pull);
        w.Motion.Play("aim");
        for (int i = 0; i < 90; i++)
            w.Step(1 / 60f, wind);
        return w;
    }

    /// <summary>Sets the aiming angle, from -90 (down) to 90 degrees (up), and how far the string is drawn, from 0 to 1.</summary>
    public void Aim(float degrees, float pull) => (Motion.Aim, Motion.Pull) = (degrees / 180 + .5f, pull);

    /// <summary>
    /// Releases the arrow and skips ahead <paramref name="seconds"/> seconds in the shooting animation. Call <see cref="Step"/> to play the
    /// rest.
    /// </summary>
    public Wispling Shoot(float seconds = 0, float wind = -0.7f)
    {
        ArrowInHand = null;
        Motion.SetStance("stand");
        Motion.Play("shot");
        for (int i = 0; i < seconds * 60; i++)
            Step(1 / 60f, wind);
        return this;
    }

    /// <summary>Advances the animation. Call this once per frame.</summary>
    /// <param name="dt">Elapsed time, in seconds.</param>
    /// <param name="wind">Horizontal wind in screen space, from -1 (left) to 1 (right).</param>
    /// <param name="ragdollJoints">Joint positions of the archer's ragdoll, or null while the archer is animated.</param>
    /// <param name="isVisible">Whether the archer is visible. If not, the scarf and the tip of the head aren't simulated.</param>
    public void Step(float dt, float wind, Joints? ragdollJoints = null, bool isVisible = true)
    {
        tailwind = wind * Face;
        Ailments.Step(dt);
        Motion.Wind = tailwind;
        Motion.Step(dt);

        joints = ragdollJoints ?? Motion.Joints;
        TurnBow(dt);
        dt *= Motion.Tempo;
        if (dt > 0 && isVisible)
            StepSecondaryMotion(dt);
    }

    /// <summary>
    /// Turns the bow to the angle of the current pose. Near the ground, that angle can jump, because the bow mustn't reach into the ground.
    /// The bow then takes a moment to follow, unless a hand is on its string.
    /// </summary>
    private void TurnBow(float dt)
    {
        float turn = MathF.IEEERemainder(joints.BowAngle - bowAngle, 360), maxTurn = MaxBowSpin * dt;
        bool isFree = joints.LHand.Y > Rig.FreeBowHeight || Motion.Pose.String > 0;
        bowAngle = isFree ? joints.BowAngle : bowAngle + Math.Clamp(turn, -maxTurn, maxTurn);
    }

    /// <summary>Simulates the scarf, the swaying tip of the head, and how sudden movements squash the head.</summary>
    private void StepSecondaryMotion(float dt)
    {
        clock = (clock + dt) % MathF.Tau;                   // the flutter repeats after this time
        var knot = joints.Neck + Rig.Dir(joints.HeadTilt + 180) * 14;
        // A scarf that blows forwards is also pushed down. Otherwise, the arms would hide it.
        var air = new Vector2(tailwind * 5200 - 900 * (1 - MathF.Abs(tailwind)), -1000 - 2000 * MathF.Max(0, tailwind));
        upperScarfEnd.Step(knot, air, clock, dt);
        lowerScarfEnd.Step(knot, air * .8f + new Vector2(0, -500), clock + 1, dt);

        var headVelocity = lastHeadPosition == default ? default : (joints.Head - lastHeadPosition) / dt;
        var velocityChange = lastHeadPosition == default ? default : headVelocity - lastHeadVelocity;
        lastHeadPosition = joints.Head;
        lastHeadVelocity = headVelocity;
        tipSway.Step(tailwind * 42 - Vector2.Dot(headVelocity, Rig.Dir(joints.HeadTilt)) * .06f, dt);
        headSquash.Push(Math.Clamp(Vector2.Dot(velocityChange, Rig.Dir(joints.HeadTilt + 90)) * .004f, -1.5f, 1.5f));
        headSquash.Step(0, dt);
    }

    /// <summary>Draws the archer.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="feet">Point on the ground below the archer, in canvas units.</param>
    /// <param name="head">Height of the head without its tip, in canvas units.</param>
    public void Draw(Paper p, SKPoint feet, float head = HeadHeight)
    {
        var body = new Body(feet, head, Face, joints with { BowAngle = bowAngle });
        Pose pose = Motion.Pose;
        SKPoint light = p.Light(feet);
        SKColor rim = p.World.Tone(1.5f), seam = p.World.Tone(6);
        float flutter = tailwind * Face + 0.15f * MathF.Sin(6 * clock);
        bool turnedAway = MathF.Cos(body.Gaze * MathF.PI / 180) < 0.2f;

        Ailments.DrawBehind(p, body, tailwind * Face);
        DrawOnHead(p, body, () => Outfit.DrawBehind(p, default, head, Face, flutter));
        DrawScarfEnd(p, body, lowerScarfEnd, Team.Dark);
        DrawScarfEnd(p, body, upperScarfEnd, Team.Color);
        if (BowOnBack > 0)
        {
            var back = Vector2.Lerp(joints.Waist, joints.Chest, .6f) - Rig.Dir(joints.HeadTilt) * 16;
            var at = Vector2.Lerp(joints.LHand, back, BowOnBack);
            float angle = bowAngle + MathF.IEEERemainder(GetBackBowAngle() - bowAngle, 360) * BowOnBack;
            Bow.Draw(p, Outfit.Bow, body.At(Body.ToHeads(at)), head, Face, Rig.KeepBowAboveGround(angle, at.Y), 0);
        }
        else
            Bow.DrawString(p, Outfit.Bow, body.At(body.BowHand), head, Face, body.BowAngle, pose.Pull);

        p.Cut(p.Ink, rim, light, 2, body.Trunk());
        if (IsTrainingDummy)
            Sackcloth.DrawTrunk(p, body);
        DrawOnHead(p, body, () => Outfit.DrawBareHead(
            p, default, head, Face, Math.Clamp(tipSway.Value, -46, 46) / 50 * Face, new(pose.Lids, pose.Brow, body.Gaze), light, IsTrainingDummy));
        DrawScarf(p, body);
        DrawOnHead(p, body, () => Outfit.DrawInFront(p, default, head, Face, flutter, turnedAway));

        if (BowOnBack == 0)
            Bow.Draw(p, Outfit.Bow, body.At(body.BowHand), head, Face, body.BowAngle, pose.Pull);
        p.Cut(p.Ink, seam, light, 1.5f, body.BowArm());
        if (IsTrainingDummy)
            Sackcloth.DrawArm(p, body.BowArm);
        if (ArrowInHand is { } kind)
        {
            SKPoint middle = body.StringHand + Body.ToHeads(Rig.Dir(body.ArrowAngle) * HandToArrow);
            float degrees = Face > 0 ? body.ArrowAngle : 180 - body.ArrowAngle;
            Arrow.Draw(p, body.At(middle), 0.86f * head, degrees, kind, hasEdge: true, fill: ArrowFill, face: Face);
        }
        p.Cut(p.Ink, seam, light, 1.5f, body.StringArm());
        if (IsTrainingDummy)
            Sackcloth.DrawArm(p, body.StringArm);
        Shield?.Draw(p, body.At(body.BowHand + Body.ToHeads(HandToShield)), head, Face, Team, ShieldAilments, tailwind * Face);
        Ailments.DrawInFront(p, body, Team, tailwind * Face);
    }

    /// <summary>
    /// Returns the angle of a bow on the archer's back, in degrees. The bow turns with the back, but always points up a little. Otherwise,
    /// <see cref="Rig.KeepBowAboveGround"/> would flip it over whenever the archer leans forwards.
    /// </summary>
    private float GetBackBowAngle()
    {
        const float uprightAngle = 35, minAngle = 18;
        float backwardLean = MathF.IEEERemainder(Rig.Angle(joints.Neck - joints.Waist) - 90, 360);
        return MathF.Max(minAngle, uprightAngle + backwardLean);
    }

    /// <summary>
    /// Calls <paramref name="draw"/> in the head's local space, which is centred on the head, and rotated and squashed with it.
    /// </summary>
    private void DrawOnHead(Paper p, Body body, Action draw)
    {
        SKPoint at = body.At(body.HeadCenter);
        float give = Math.Clamp(headSquash.Value * .08f, -.08f, .08f);
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(-body.HeadTilt * Face);
        p.Canvas.Scale(1 + give, 1 - give);
        draw();
        p.Canvas.Restore();
    }

    private void DrawScarf(Paper p, Body body)
    {
        float tilt = joints.HeadTilt * MathF.PI / 180;
        SKPoint On(float x, float y) => body.Neck + P(x * MathF.Cos(tilt) - y * MathF.Sin(tilt), x * MathF.Sin(tilt) + y * MathF.Cos(tilt));
        p.Fill(Team.Dark, body.Limb([0.2f, 0.3f, 0.2f], On(-0.2f, 0), On(0.04f, -0.1f), On(0.27f, 0.02f)));
        p.Fill(Team.Color, body.Limb([0.26f, 0.32f, 0.26f], On(-0.24f, 0.1f), On(0.02f, 0.02f), On(0.27f, 0.12f)));
    }

    private void DrawScarfEnd(Paper p, Body body, Ribbon cloth, SKColor color)
    {
        SKPoint[] line = [.. cloth.Points.Select(q => body.At(Body.ToHeads(q)))];
        p.Fill(color, Shape.Ribbon(line, 0.2f * body.HeadHeight, 0.4f * body.HeadHeight, Team.Notch * body.HeadHeight * 0.16f));
    }
}
