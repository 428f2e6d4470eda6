using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>The same joints let loose: points that keep their distances, fall, and lie on the ground.</summary>
public sealed class Ragdoll
{
    private const float Tick = 1 / 240f, Gravity = 1500;
    // Bones and braces by the order of Joints; a joint may come nearer than a bone's length only where a minimum is given.
    private static readonly (int A, int B, float Min)[] Sticks =
    [
        (0, 1, 1), (1, 2, 1), (2, 3, 1), (3, 4, 1), (0, 2, .85f), (1, 3, .85f), (2, 4, .85f),     // spine and head
        (5, 2, 1), (8, 2, 1), (5, 3, 1), (8, 3, 1), (5, 6, 1), (6, 7, 1), (8, 9, 1), (9, 10, 1), (5, 7, .35f), (8, 10, .35f),
        (11, 0, 1), (15, 0, 1), (11, 1, 1), (15, 1, 1), (11, 12, 1), (12, 13, 1), (13, 14, 1), (15, 16, 1), (16, 17, 1), (17, 18, 1),
        (11, 13, .5f), (15, 17, .5f), (12, 14, .8f), (16, 18, .8f), (12, 2, .45f), (16, 2, .45f),
    ];
    private Joints now, last;
    private readonly float[] length = new float[Sticks.Length];
    private float owed;

    /// <param name="speed">Units per second that the blow gives to the chest; the rest of the body follows.</param>
    public Ragdoll(in Joints start, in Joints before, Vector2 speed, float dt = 1 / 60f)
    {
        now = last = start;
        var shape = Rig.Solve(new Pose { LReach = 1, RReach = 1, LFoot = 8, RFoot = -8 });        // stretched: the true lengths
        for (int i = 0; i < length.Length; i++)
            length[i] = (shape.Points[Sticks[i].A] - shape.Points[Sticks[i].B]).Length();
        Joints was = before;
        for (int i = 0; i < 19; i++)
        {
            var v = (now.Points[i] - was.Points[i]) / dt + speed * (i is >= 1 and <= 4 ? 1 : .55f);
            last.Points[i] = now.Points[i] - v * Tick;
        }
    }

    /// <summary>Holds the neck somewhere, to carry the body back to its stand.</summary>
    public Vector2? Grab;

    public Joints Step(float dt)
    {
        for (owed += dt; owed > 0; owed -= Tick)
        {
            for (int i = 0; i < 19; i++)
            {
                float floor = i == 4 ? Rig.HeadSize : i < 4 ? 19 : 12;
                ref var p = ref now.Points[i];
                var move = (p - last.Points[i]) * (Grab == null ? .9985f : .97f);
                last.Points[i] = p;
                p += move + new Vector2(0, -Gravity * Tick * Tick);
                if (p.Y < floor)
                {
                    p.Y = floor;
                    last.Points[i] = p - new Vector2(move.X * .9f, -move.Y * .25f);
                }
            }
            if (Grab is { } at)
                now.Neck = at;
            for (int round = 0; round < 6; round++)
            {
                for (int i = 0; i < Sticks.Length; i++)
                    Keep(ref now.Points[Sticks[i].A], ref now.Points[Sticks[i].B], length[i], Sticks[i].Min);
                Forward(now.LHip, ref now.LKnee, now.LAnkle, 1);
                Forward(now.RHip, ref now.RKnee, now.RAnkle, 1);
                Forward(now.LShoulder, ref now.LElbow, now.LHand, -1);
                Forward(now.RShoulder, ref now.RElbow, now.RHand, -1);
            }
        }
        now.HeadTilt = Rig.Angle(now.Head - now.Neck) - 90;
        now.BowAngle = Rig.LayBow(Rig.Angle(now.LHand - now.LElbow), now.LHand.Y);
        now.Gaze = 24;
        return now;
    }

    private static void Keep(ref Vector2 a, ref Vector2 b, float length, float min)
    {
        var d = b - a;
        float far = Max(d.Length(), .01f), want = min >= 1 ? length : Math.Clamp(far, length * min, length);
        d *= (far - want) / far / 2;
        a += d;
        b -= d;
    }

    /// <summary>Knees and elbows bend one way only.</summary>
    private static void Forward(Vector2 root, ref Vector2 joint, Vector2 end, float side)
    {
        Vector2 d = end - root, n = new Vector2(-d.Y, d.X) * side / Max(d.Length(), .01f);
        float off = Vector2.Dot(joint - root, n);
        if (off < 0)
            joint -= n * off * .5f;
    }
}
