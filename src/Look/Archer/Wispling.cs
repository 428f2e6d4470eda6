using System.Numerics;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// An archer on the screen: bold ink, two bright eyes, one strip of colour. The book of moves moves his body, the wind his scarf, his tip
/// and whatever hangs from his hat. Step him once a frame, then draw him.
/// </summary>
public sealed class Wispling
{
    /// <summary>Height of a head in units of the world. He is 3.2 heads tall, and 2.2 units.</summary>
    public const float WorldHead = 2.2f / 3.2f;

    /// <summary>Height of a head in battle, in canvas units.</summary>
    public const float Head = WorldHead * Style.Unit;

    /// <summary>From the string hand to the middle of the arrow in it, in hundredths of a head.</summary>
    public const float HandToArrow = 84;

    /// <summary>From the bow hand to the middle of the shield in it.</summary>
    public static readonly Vector2 HandToShield = new(6, -2);

    private readonly Ribbon upper = new(8, 23), lower = new(7, 22);
    private readonly Wobble tip = new(3.2f, .22f), squash = new(4.5f, .3f);
    private Joints joints;
    private Vector2 lastHead, lastSpeed;
    private float clock, blow;

    public Wispling(Team team, Outfit? outfit = null, string stance = "stand", int face = 0)
    {
        (Team, Outfit, Face) = (team, outfit ?? new(), face != 0 ? face : team == Team.Rival ? -1 : 1);
        Motion = new(MoveBook.Game, stance);
        joints = Motion.Joints;
    }

    public ArcherMotion Motion { get; }
    public Team Team { get; }

    /// <summary>Where his joints are, also when he has fallen.</summary>
    public Joints Joints => joints;

    /// <summary>1 looks right, -1 left.</summary>
    public int Face { get; }

    /// <summary>He is sewn of sackcloth, to be shot at.</summary>
    public bool IsDoll { get; init; }

    public Outfit Outfit { get; set; }

    /// <summary>The arrow that is on the string, or in the hand that reaches for it.</summary>
    public ArrowKind? InHand { get; set; }

    /// <inheritdoc cref="Arrow.Draw" path="/param[@name='fill']"/>
    public float ArrowFill { get; set; }

    public Shield? Shield { get; set; }

    /// <summary>While he holds a shield, and until he has taken it again.</summary>
    public bool IsBowOnBack { get; set; }

    /// <summary>Who is frozen also needs <see cref="ArcherMotion.Tempo"/> 0.</summary>
    public Ailments Ailments { get; } = new();

    /// <summary>What has befallen his shield; it steps by itself.</summary>
    public Ailments? ShieldAilments { get; set; }

    /// <summary>One who has been at a move for a while, with cloth that has come to rest in the wind: for pictures that are kept.</summary>
    public static Wispling Still(
        string move, Team team, Outfit? outfit = null, float wind = -0.7f, int variant = 1, float time = 1, int face = 0,
        string stance = "stand")
    {
        var w = new Wispling(team, outfit, stance, face);
        for (int i = 0; i < 60; i++)
            w.Step(1 / 60f, wind);
        w.Motion.Play(move, variant);
        for (int i = 0; i < time * 60; i++)
            w.Step(1 / 60f, wind);
        return w;
    }

    /// <summary>One who aims, from -90 to 90 degrees, with the string drawn from 0 to 1.</summary>
    public static Wispling Aiming(
        float degrees, Team team, Outfit? outfit = null, float wind = -0.7f, float pull = 1, int face = 0,
        ArrowKind arrow = ArrowKind.Plain)
    {
        var w = new Wispling(team, outfit, "ready", face) { InHand = arrow };
        w.Aim(degrees, pull);
        w.Motion.Play("aim");
        for (int i = 0; i < 90; i++)
            w.Step(1 / 60f, wind);
        return w;
    }

    public void Aim(float degrees, float pull) => (Motion.Aim, Motion.Pull) = (degrees / 180 + .5f, pull);

    /// <summary>Lets go; call <see cref="Step"/> for what follows.</summary>
    public Wispling Shoot(float seconds = 0, float wind = -0.7f)
    {
        InHand = null;
        Motion.Stand("stand");
        Motion.Play("shot");
        for (int i = 0; i < seconds * 60; i++)
            Step(1 / 60f, wind);
        return this;
    }

    /// <summary>Lets time pass for him, once a frame.</summary>
    /// <param name="wind">-1 to 1, as on the screen.</param>
    /// <param name="fallen">The joints of a ragdoll, if he is one now.</param>
    /// <param name="isSeen">If not, his cloth hangs as it did.</param>
    public void Step(float dt, float wind, Joints? fallen = null, bool isSeen = true)
    {
        blow = wind * Face;
        Ailments.Step(dt);
        Motion.Wind = blow;
        Motion.Step(dt);
        joints = fallen ?? Motion.Joints;
        dt *= Motion.Tempo;
        if (dt > 0 && isSeen)
            Follow(dt);
    }

    /// <summary>What follows by itself: scarf, tip, and the head giving way to every jerk.</summary>
    private void Follow(float dt)
    {
        clock += dt;
        var knot = joints.Neck + Rig.Dir(joints.HeadTilt + 180) * 14;
        // blown ahead it shows below the arms
        var air = new Vector2(blow * 5200 - 900 * (1 - MathF.Abs(blow)), -1000 - 2000 * MathF.Max(0, blow));
        upper.Step(knot, air, clock, dt);
        lower.Step(knot, air * .8f + new Vector2(0, -500), clock + 1, dt);
        var speed = lastHead == default ? default : (joints.Head - lastHead) / dt;
        var jerk = lastHead == default ? default : speed - lastSpeed;
        (lastHead, lastSpeed) = (joints.Head, speed);
        tip.Step(blow * 42 - Vector2.Dot(speed, Rig.Dir(joints.HeadTilt)) * .06f, dt);
        squash.Push(Math.Clamp(Vector2.Dot(jerk, Rig.Dir(joints.HeadTilt + 90)) * .004f, -1.5f, 1.5f));
        squash.Step(0, dt);
    }

    /// <summary><paramref name="feet"/> is the ground below him, <paramref name="head"/> the height of his head.</summary>
    public void Draw(Paper p, SKPoint feet, float head = Head)
    {
        var body = new Body(feet, head, Face, joints);
        Pose pose = Motion.Pose;
        SKPoint light = p.Light(feet);
        SKColor rim = p.World.Tone(1.5f), seam = p.World.Tone(6);
        float flutter = blow * Face + 0.15f * MathF.Sin(6 * clock);
        bool turnedAway = MathF.Cos(body.Gaze * MathF.PI / 180) < 0.2f;

        Ailments.DrawBehind(p, body, blow * Face);
        OnHead(p, body, () => Outfit.DrawBehind(p, default, head, Face, flutter));
        Tail(p, body, lower, Team.Dark);
        Tail(p, body, upper, Team.Color);
        if (IsBowOnBack)
        {
            var back = Vector2.Lerp(joints.Waist, joints.Chest, .6f) - Rig.Dir(joints.HeadTilt) * 16;
            Bow.Draw(
                p, Outfit.Bow, body.At(Body.Heads(back)), head, Face, Rig.LayBow(Rig.Angle(joints.Neck - joints.Waist) - 55, back.Y), 0);
        }
        else
            Bow.DrawString(p, Outfit.Bow, body.At(body.BowHand), head, Face, body.BowAngle, pose.Pull);

        p.Cut(p.Ink, rim, light, 2, body.Trunk());
        if (IsDoll)
            Sackcloth.DrawTrunk(p, body);
        OnHead(p, body, () => Outfit.DrawSkull(
            p, default, head, Face, Math.Clamp(tip.Value, -46, 46) / 50 * Face, new(pose.Lids, pose.Brow, body.Gaze), light, IsDoll));
        Scarf(p, body);
        OnHead(p, body, () => Outfit.DrawFront(p, default, head, Face, flutter, turnedAway));

        if (!IsBowOnBack)
            Bow.Draw(p, Outfit.Bow, body.At(body.BowHand), head, Face, body.BowAngle, pose.Pull);
        p.Cut(p.Ink, seam, light, 1.5f, body.BowArm());
        if (IsDoll)
            Sackcloth.DrawArm(p, body.BowArm);
        if (InHand is { } kind)
        {
            SKPoint middle = body.StringHand + Body.Heads(Rig.Dir(body.ArrowAngle) * HandToArrow);
            Arrow.Draw(p, body.At(middle), 0.86f * head, Face > 0 ? body.ArrowAngle : 180 - body.ArrowAngle, kind, true, fill: ArrowFill);
        }
        p.Cut(p.Ink, seam, light, 1.5f, body.StringArm());
        if (IsDoll)
            Sackcloth.DrawArm(p, body.StringArm);
        Shield?.Draw(p, body.At(body.BowHand + Body.Heads(HandToShield)), head, Face, Team, ShieldAilments, blow * Face);
        Ailments.DrawBefore(p, body, Team, blow * Face);
    }

    /// <summary>Draws round 0, 0 with the canvas turned and squashed as his head is.</summary>
    private void OnHead(Paper p, Body body, Action draw)
    {
        SKPoint at = body.At(body.Skull);
        float give = Math.Clamp(squash.Value * .08f, -.08f, .08f);
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(-body.Tilt * Face);
        p.Canvas.Scale(1 + give, 1 - give);
        draw();
        p.Canvas.Restore();
    }

    private void Scarf(Paper p, Body body)
    {
        float tilt = joints.HeadTilt * MathF.PI / 180;
        SKPoint On(float x, float y) => body.Neck + P(x * MathF.Cos(tilt) - y * MathF.Sin(tilt), x * MathF.Sin(tilt) + y * MathF.Cos(tilt));
        p.Fill(Team.Dark, body.Limb([0.2f, 0.3f, 0.2f], On(-0.2f, 0), On(0.04f, -0.1f), On(0.27f, 0.02f)));
        p.Fill(Team.Color, body.Limb([0.26f, 0.32f, 0.26f], On(-0.24f, 0.1f), On(0.02f, 0.02f), On(0.27f, 0.12f)));
    }

    private void Tail(Paper p, Body body, Ribbon cloth, SKColor color)
    {
        SKPoint[] line = [.. cloth.Points.Select(q => body.At(Body.Heads(q)))];
        p.Fill(color, Shape.Ribbon(line, 0.2f * body.Head, 0.4f * body.Head, Team.Notch * body.Head * 0.16f));
    }
}
