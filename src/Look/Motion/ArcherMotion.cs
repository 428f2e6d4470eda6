using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>
/// One living archer. He plays moves, aims, and never stands quite still. Every move that was played reports once how it went:
/// <see cref="Ended"/>, or <see cref="Replaced"/> by another one. Nothing that waits for him waits for ever.
/// </summary>
public sealed class ArcherMotion
{
    private const float FadeTime = .3f;                  // of what a pose cannot say, after a fall

    private readonly MoveBook book;
    private MoveSetting setting;
    private Move move;
    private Pose pose, speed;                            // as the move has it, without the life on top
    private Joints loose;
    private (float Aim, float Pull) aimed = (float.NaN, 0);
    private float time, clock, calm, look, gaze, slack;
    private bool middle, ended;

    public ArcherMotion(MoveBook book, string stance)
    {
        (this.book, move) = (book, book["idle"][0]);
        setting.Stand = setting.From = pose = book.Stance(stance);
        Step(0);
    }

    /// <summary>The moment in a move that matters: an arrow leaves, a hand has taken hold.</summary>
    public event Action<Move>? MiddleReached;

    /// <summary>A move has run its whole length. Those that are held report it at once and stay as they are.</summary>
    public event Action<Move>? Ended;

    /// <summary>Another move began before this one had ended. Raised before the new one starts.</summary>
    public event Action<Move>? Replaced;

    /// <summary>Where the bow points: 0 down, 0.5 ahead, 1 up.</summary>
    public float Aim { get; set; } = .6f;

    /// <summary>How far the string is drawn, from 0 to 1.</summary>
    public float Pull { get; set; }

    /// <summary>From -1 to 1; above 0 it blows the way he faces.</summary>
    public float Wind { get; set; }

    /// <summary>1 is life's usual speed, 0 is frozen.</summary>
    public float Tempo { get; set; } = 1;

    /// <summary>What his eyes follow, in hundredths of a head from the ground below him, x ahead.</summary>
    public Vector2? Watch { get; set; }

    /// <summary>The last move that was played.</summary>
    public Move Move => move;

    public Joints Joints { get; private set; }
    public Pose Pose { get; private set; }

    /// <summary>The pose that moves come back to from now on.</summary>
    public void Stand(string stance) => setting.Stand = book.Stance(stance);

    /// <summary>Starts a move from whatever the body is doing.</summary>
    /// <param name="force">That of a blow: 0.6 to 1.4, below 0 from behind.</param>
    public void Play(string kind, int variant = 1, float force = 1)
    {
        Move next = book[kind][variant - 1];
        while (!ended)                                   // who hears of it may have played another
        {
            ended = true;
            Replaced?.Invoke(move);
        }
        (move, time, middle, ended) = (next, 0, false, false);
        (setting.From, setting.Speed, setting.Force) = (pose, speed, force);
    }

    /// <summary>Takes the body over from the ragdoll. What a pose cannot say fades out; play "rise" next.</summary>
    public void TakeOver(Joints fallen)
    {
        (pose, speed, loose, slack) = (Rig.Read(fallen, setting.Stand), default, fallen, 1);
        Joints read = Rig.Solve(pose);
        for (int i = 0; i < read.Points.Length; i++)
            loose.Points[i] -= read.Points[i];
    }

    public void Step(float dt)
    {
        time += dt * Tempo;
        clock += dt * Tempo;
        if (aimed != (Aim, Pull)) setting.Aim = Aiming.At(Aim, Pull);
        aimed = (Aim, Pull);
        move.Sample(time, setting, out pose, out speed);
        Pose = Live(pose, dt);
        Joints joints = Rig.Solve(Pose, move.Lead);
        slack = Max(0, slack - dt / FadeTime);
        for (int i = 0; slack > 0 && i < joints.Points.Length; i++)
            joints.Points[i] += loose.Points[i] * slack * slack;
        Joints = joints;
        Report();
    }

    /// <summary>Who listens may play the next move at once; then the rest of this report is no longer about the move that runs.</summary>
    private void Report()
    {
        Move reported = move;
        if (!middle && time >= move.Middle)
        {
            middle = true;
            MiddleReached?.Invoke(reported);
        }
        if (!ended && move == reported && time >= move.Length)
        {
            ended = true;
            Ended?.Invoke(reported);
        }
    }

    /// <summary>Breath, weight, balance against the wind, eyes: on top of any pose, less of it while a move is at work.</summary>
    private Pose Live(Pose p, float dt)
    {
        calm += ((time > move.Length ? 1 : .25f) - calm) * (1 - Exp(-8 * dt));
        float alive = Math.Clamp(1 + p.Lids, 0, 1);
        float still = 1 - .8f * Math.Clamp(p.Pull, 0, 1);        // at full draw he holds his breath
        float life = calm * alive * still, chest = p.Lean + p.Bend;
        float breath = Sin(clock * 2.1f) * life, sway = (Sin(clock * .7f) + .5f * Sin(clock * 1.13f + 1)) * life;
        p.X += sway * 3.5f;
        p.Y += breath * .8f - life;
        p.Lean += sway * .7f - Wind * alive * still * (7 + .8f * Sin(clock * 7) + Sin(clock * 3.1f)) + p.Shiver * 1.6f * Sin(clock * 71);
        p.Bend += breath * 1.3f + p.Shiver * 2.5f * Sin(clock * 83);
        p.LArm += p.String * (p.Lean + p.Bend - chest) + p.Shiver * 5 * Sin(clock * 77);        // the arrow stays on its aim
        p.RArm -= (breath + sway) * 2 - p.Shiver * 5 * Sin(clock * 91);

        Vector2 d = Watch is { } target ? target - Joints.Head : Vector2.UnitX;
        float up = Math.Clamp(Rig.Angle(new(Abs(d.X), d.Y)), -35, 50), soon = 1 - Exp(-9 * dt);
        look += (up - look) * soon;
        gaze += ((d.X < 0 ? -60 : 0) - gaze) * soon;
        p.Nod -= look * .55f * (1 + gaze / 30) * life;          // looking back, the chin rises the other way
        p.Face += gaze * life;
        if (p.Lids > 0)                                          // the dead don't blink
            p.Lids *= Math.Clamp(Abs(clock % 3.7f - .07f) / .07f, 0, 1);
        return p;
    }
}
