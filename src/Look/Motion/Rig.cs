using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>The flat skeleton: turns a pose into joints, and joints back into a pose.</summary>
public static class Rig
{
    // A head is 100. Standing, he is 3.1 heads high, and the tip of the head 0.45 more.
    public const float HipHeight = 120, Thigh = 60, Shin = 60, Ankle = 12, Foot = 20, HipWidth = 8;
    public const float Lumbar = 30, Ribs = 36, Collar = 18, Skull = 58, HeadSize = 50;
    public const float Shoulders = 11, UpperArm = 56, Forearm = 56, ArmLength = UpperArm + Forearm;
    public const float BowHalf = 116, BowTip = 18, Brace = 28, Draw = 84;

    private const float Deg = PI / 180;
    public static Vector2 Dir(float degrees) => new(Cos(degrees * Deg), Sin(degrees * Deg));
    public static float Angle(Vector2 v) => Atan2(v.Y, v.X) / Deg;

    /// <param name="sore">The part that the Touch numbers lead the hands to.</param>
    public static Joints Solve(Pose p, BodyRegion sore = BodyRegion.Head)
    {
        Joints j = default;
        j.LAnkle = new(p.LFoot, Ankle + Max(p.LLift, 0));
        j.RAnkle = new(p.RFoot, Ankle + Max(p.RLift, 0));
        float x = p.X, y = Max(20, Min(HipHeight + p.Y, Min(Highest(x + HipWidth, j.LAnkle), Highest(x - HipWidth, j.RAnkle))));

        float chest = p.Lean + p.Bend;
        j.Hips = new(x, y);
        j.Waist = j.Hips + Dir(90 - p.Lean) * Lumbar;
        j.Chest = j.Waist + Dir(90 - p.Lean - p.Bend * .6f) * Ribs;
        j.Neck = j.Chest + Dir(90 - chest) * Collar;
        j.Head = j.Neck + Dir(90 - chest - p.Nod) * Skull;
        j.Head.Y = Max(j.Head.Y, HeadSize);
        j.HeadTilt = -chest - p.Nod;
        j.Gaze = p.Face + 24 + p.Turn;

        // A turned body is the same flat figure seen narrower, then from behind. The feet stay planted and pivot.
        float flat = Cos(p.Turn * Deg);
        j.LHip = j.Hips + Dir(-p.Lean) * HipWidth * flat;
        j.RHip = j.Hips - Dir(-p.Lean) * HipWidth * flat;
        j.LKnee = Bend(j.LHip, ref j.LAnkle, Thigh, Shin, flat);
        j.RKnee = Bend(j.RHip, ref j.RAnkle, Thigh, Shin, flat);
        j.LToe = j.LAnkle + Dir(p.LToe) * new Vector2(flat, 1) * Foot;
        j.RToe = j.RAnkle + Dir(p.RToe) * new Vector2(flat, 1) * Foot;

        var ahead = Dir(-chest);
        j.LShoulder = j.Chest + ahead * Shoulders;
        j.RShoulder = j.Chest - ahead * Shoulders;
        var hurt = sore switch
        {
            BodyRegion.Leg => Vector2.Lerp(j.LKnee, j.LHip, .3f) + ahead * 16,
            BodyRegion.Belly => j.Waist + ahead * 16,
            BodyRegion.Chest => Vector2.Lerp(j.Waist, j.Chest, .6f) + ahead * 16,
            _ => j.Head + ahead * 30,
        };

        j.LHand = Carry(j.LShoulder, j.LShoulder + Dir(p.LArm - 90 - chest) * p.LReach * ArmLength, hurt, p.LTouch, chest);
        j.LElbow = Bend(j.LShoulder, ref j.LHand, UpperArm, Forearm, -p.LElbow);
        j.BowAngle = LayBow(p.LArm - 90 - chest + p.LWrist, j.LHand.Y);

        j.RHand = Carry(j.RShoulder, j.RShoulder + Dir(p.RArm - 90 - chest) * p.RReach * ArmLength, hurt, p.RTouch, chest);
        j.RHand = Carry(j.RShoulder, j.RHand, j.LHand - Dir(j.BowAngle) * (Brace + Draw * p.Pull), p.String, chest);
        j.RElbow = Bend(j.RShoulder, ref j.RHand, UpperArm, Forearm, -p.RElbow);
        j.ArrowAngle = p.RArm - 90 - chest + p.RWrist;
        j.ArrowAngle += IEEERemainder(j.BowAngle - j.ArrowAngle, 360) * p.String;

        foreach (ref var point in j.Points[..11])
            point.X = x + (point.X - x) * flat;
        if (p.Roll != 0)
        {
            foreach (ref var point in j.Points)
                point = j.Hips + Dir(-p.Roll) * (point.X - x) + Dir(90 - p.Roll) * (point.Y - y);
            (j.HeadTilt, j.BowAngle, j.ArrowAngle) = (j.HeadTilt - p.Roll, j.BowAngle - p.Roll, j.ArrowAngle - p.Roll);
        }
        foreach (ref var point in j.Points)
            point.Y = Max(point.Y, 9);           // nothing sinks into the ground
        return j;
    }

    /// <summary>The pose that comes nearest to the joints of a ragdoll; angles are taken the short way round to the next pose.</summary>
    public static Pose Read(in Joints j, Pose next)
    {
        float Near(float angle, float goal) => goal + IEEERemainder(angle - goal, 360);
        float Tilt(Vector2 from, Vector2 to) => 90 - Angle(to - from);
        var p = next with { X = j.Hips.X, Y = j.Hips.Y - HipHeight, Roll = 0, Turn = 0, String = 0, Pull = 0, LTouch = 0, RTouch = 0 };
        p.Lean = Near(Tilt(j.Hips, j.Waist), 0);
        p.Bend = Near(Tilt(j.Chest, j.Neck) - p.Lean, 0);
        p.Nod = Near(Tilt(j.Neck, j.Head) - p.Lean - p.Bend, 0);
        (p.LArm, p.LReach) = Arm(j.LHand - j.LShoulder, p);
        (p.RArm, p.RReach) = Arm(j.RHand - j.RShoulder, p);
        (p.LArm, p.RArm) = (Near(p.LArm, next.LArm), Near(p.RArm, next.RArm));
        (p.LFoot, p.LLift, p.RFoot, p.RLift) = (j.LAnkle.X, j.LAnkle.Y - Ankle, j.RAnkle.X, j.RAnkle.Y - Ankle);
        return p;
    }

    /// <summary>The arm's angle and stretch that put a hand this far from its shoulder.</summary>
    public static (float Angle, float Reach) Arm(Vector2 hand, in Pose p) =>
        (Angle(hand) + 90 + p.Lean + p.Bend, hand.Length() / ArmLength);

    /// <summary>Near the ground the bow lies down instead of sinking in.</summary>
    public static float LayBow(float angle, float height)
    {
        float room = Max(0, height - 14) / (BowHalf + BowTip);
        var (sin, cos) = SinCos(angle * Deg);
        return Abs(cos) <= room ? angle : Angle(new(CopySign(room, cos), CopySign(Sqrt(1 - room * room), sin - .3f)));
    }

    /// <summary>Leads a hand to another place in an arc round the front of the shoulder, never through it.</summary>
    private static Vector2 Carry(Vector2 shoulder, Vector2 hand, Vector2 goal, float amount, float chest)
    {
        amount = Math.Clamp(amount, 0, 1);
        if (amount > 0)
        {
            float Front(Vector2 v) => IEEERemainder(Angle(v) + chest + 80, 360) - 80;
            Vector2 a = hand - shoulder, b = goal - shoulder;
            hand = shoulder + Dir(float.Lerp(Front(a), Front(b), amount) - chest) * float.Lerp(a.Length(), b.Length(), amount);
        }
        return hand with { Y = Max(hand.Y, 10) };
    }

    /// <summary>How high a planted foot lets the hip be.</summary>
    private static float Highest(float hip, Vector2 ankle)
    {
        const float leg = Thigh + Shin - .5f;
        float dx = Min(Abs(hip - ankle.X), leg * .95f);
        return ankle.Y + Sqrt(leg * leg - dx * dx);
    }

    /// <summary>Two-bone reach: brings the end within reach and returns the joint between. Side -1..1 swings that joint
    /// round the limb, seen from here, so that a bend can change sides without a jump.</summary>
    private static Vector2 Bend(Vector2 root, ref Vector2 end, float upper, float lower, float side)
    {
        var d = end - root;
        float far = Max(d.Length(), .01f), length = Math.Clamp(far, 18, upper + lower - .01f);
        d /= far;
        end = root + d * length;
        float along = (upper * upper - lower * lower + length * length) / (2 * length);
        return root + d * along + new Vector2(-d.Y, d.X) * side * Sqrt(Max(0, upper * upper - along * along));
    }
}
