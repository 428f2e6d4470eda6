using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>2D skeleton of an archer. Converts poses to joint positions and back.</summary>
public static class Rig
{
    /// <summary>Height of the hips above the ground when the archer stands upright, in hundredths of a head height.</summary>
    public const float HipHeight = 120;

    /// <summary>Lengths of the leg and foot bones, in hundredths of a head height.</summary>
    public const float Thigh = 60, Shin = 60, FootLength = 20;

    /// <summary>Height of the ankle above the ground, in hundredths of a head height.</summary>
    public const float AnkleHeight = 12;

    /// <summary>Distance from the centre of the hips to each hip joint, in hundredths of a head height.</summary>
    public const float HipOffset = 8;

    /// <summary>Distance from the hips to the waist, in hundredths of a head height.</summary>
    public const float HipsToWaist = 30;

    /// <summary>Distance from the waist to the chest, in hundredths of a head height.</summary>
    public const float WaistToChest = 36;

    /// <summary>Distance from the chest to the neck, in hundredths of a head height.</summary>
    public const float ChestToNeck = 18;

    /// <summary>Distance from the neck to the centre of the head, in hundredths of a head height.</summary>
    public const float NeckToHead = 58;

    /// <summary>Radius of the head, in hundredths of a head height.</summary>
    public const float HeadRadius = 50;

    /// <summary>Distance from the chest to each shoulder, in hundredths of a head height.</summary>
    public const float ShoulderOffset = 11;

    /// <summary>Lengths of the arm bones, in hundredths of a head height.</summary>
    public const float UpperArm = 56, Forearm = 56;

    /// <summary>Length of an outstretched arm, in hundredths of a head height.</summary>
    public const float ArmLength = UpperArm + Forearm;

    /// <summary>Distance from the bow's grip to each nock, where the string is attached, in hundredths of a head height.</summary>
    public const float GripToNock = 116;

    /// <summary>Distance from each string nock to the nearest tip of the bow, in hundredths of a head height.</summary>
    public const float NockToTip = 18;

    /// <summary>
    /// Height of the grip above which the bow can point in any direction without reaching into the ground, in hundredths of a head height.
    /// </summary>
    public const float FreeBowHeight = GripToNock + NockToTip + BowClearance;

    /// <summary>Distance from the bow's grip to the undrawn string, in hundredths of a head height.</summary>
    public const float GripToString = 28;

    /// <summary>How far the string is pulled back at full draw, in hundredths of a head height.</summary>
    public const float DrawLength = 84;

    /// <summary>Minimum height of the bow's lower end above the ground, in hundredths of a head height.</summary>
    private const float BowClearance = 14;

    private const float RadiansPerDegree = PI / 180;

    /// <summary>Returns the unit vector for an angle in degrees: 0 points ahead of the archer and 90 points up.</summary>
    public static Vector2 Dir(float degrees) => new(Cos(degrees * RadiansPerDegree), Sin(degrees * RadiansPerDegree));

    /// <summary>Returns the angle of a vector in degrees: 0 points ahead of the archer and 90 points up.</summary>
    public static float Angle(Vector2 v) => Atan2(v.Y, v.X) / RadiansPerDegree;

    /// <summary>Calculates an archer's joint positions from a pose.</summary>
    /// <param name="p">The pose.</param>
    /// <param name="soreRegion">
    /// Injured body region, towards which <see cref="Pose.LTouch"/> and <see cref="Pose.RTouch"/> move the hands.
    /// </param>
    public static Joints Solve(Pose p, BodyRegion soreRegion = BodyRegion.Head)
    {
        Joints j = default;
        j.LAnkle = new(p.LFoot, AnkleHeight + Max(p.LLift, 0));
        j.RAnkle = new(p.RFoot, AnkleHeight + Max(p.RLift, 0));

        // The hips can't be higher than the planted feet allow.
        float x = p.X;
        float maxHeight = Min(GetMaxHipHeight(x + HipOffset, j.LAnkle), GetMaxHipHeight(x - HipOffset, j.RAnkle));
        float y = Max(20, Min(HipHeight + p.Y, maxHeight));

        float chest = p.Lean + p.Bend;
        j.Hips = new(x, y);
        j.Waist = j.Hips + Dir(90 - p.Lean) * HipsToWaist;
        j.Chest = j.Waist + Dir(90 - p.Lean - p.Bend * .6f) * WaistToChest;
        j.Neck = j.Chest + Dir(90 - chest) * ChestToNeck;
        j.Head = j.Neck + Dir(90 - chest - p.Nod) * NeckToHead;
        j.Head.Y = Max(j.Head.Y, HeadRadius);
        j.HeadTilt = -chest - p.Nod;
        j.Gaze = p.Face + Eyes.DefaultGaze + p.Turn;

        // A turning body is drawn as the same flat figure, which becomes narrower and is then mirrored. The feet pivot in place.
        float widthFactor = Cos(p.Turn * RadiansPerDegree);
        j.LHip = j.Hips + Dir(-p.Lean) * HipOffset * widthFactor;
        j.RHip = j.Hips - Dir(-p.Lean) * HipOffset * widthFactor;
        j.LKnee = BendLimb(j.LHip, ref j.LAnkle, Thigh, Shin, widthFactor);
        j.RKnee = BendLimb(j.RHip, ref j.RAnkle, Thigh, Shin, widthFactor);
        j.LToe = j.LAnkle + Dir(p.LToe) * new Vector2(widthFactor, 1) * FootLength;
        j.RToe = j.RAnkle + Dir(p.RToe) * new Vector2(widthFactor, 1) * FootLength;

        var ahead = Dir(-chest);
        j.LShoulder = j.Chest + ahead * ShoulderOffset;
        j.RShoulder = j.Chest - ahead * ShoulderOffset;

        var sorePoint = soreRegion switch
        {
            BodyRegion.Leg => Vector2.Lerp(j.LKnee, j.LHip, .3f) + ahead * 16,
            BodyRegion.Belly => j.Waist + ahead * 16,
            BodyRegion.Chest => Vector2.Lerp(j.Waist, j.Chest, .6f) + ahead * 16,
            _ => j.Head + ahead * 30,
        };

        j.LHand = SwingHand(j.LShoulder, j.LShoulder + Dir(p.LArm - 90 - chest) * p.LReach * ArmLength, sorePoint, p.LTouch, chest);
        j.LElbow = BendLimb(j.LShoulder, ref j.LHand, UpperArm, Forearm, -p.LElbow);
        j.BowAngle = KeepBowAboveGround(p.LArm - 90 - chest + p.LWrist, j.LHand.Y);

        j.RHand = SwingHand(j.RShoulder, j.RShoulder + Dir(p.RArm - 90 - chest) * p.RReach * ArmLength, sorePoint, p.RTouch, chest);
        j.RHand = SwingHand(j.RShoulder, j.RHand, j.LHand - Dir(j.BowAngle) * (GripToString + DrawLength * p.Pull), p.String, chest);
        j.RElbow = BendLimb(j.RShoulder, ref j.RHand, UpperArm, Forearm, -p.RElbow);
        j.ArrowAngle = p.RArm - 90 - chest + p.RWrist;
        j.ArrowAngle += IEEERemainder(j.BowAngle - j.ArrowAngle, 360) * p.String;

        // Only the upper body, because the legs are already narrowed.
        foreach (ref var point in j.Points[..11])
            point.X = x + (point.X - x) * widthFactor;
        if (p.Roll != 0)
        {
            foreach (ref var point in j.Points)
                point = j.Hips + Dir(-p.Roll) * (point.X - x) + Dir(90 - p.Roll) * (point.Y - y);
            j.HeadTilt -= p.Roll;
            j.BowAngle -= p.Roll;
            j.ArrowAngle -= p.Roll;
        }

        const float minHeight = 9;                          // keeps all joints above the ground
        foreach (ref var point in j.Points)
            point.Y = Max(point.Y, minHeight);
        return j;
    }

    /// <summary>Returns the pose that best matches the joints of a ragdoll.</summary>
    /// <param name="j">Joints of the ragdoll.</param>
    /// <param name="next">
    /// Pose to blend to afterwards. It provides the values that can't be derived from the joints. The arm angles are chosen for the
    /// shortest rotation to this pose.
    /// </param>
    public static Pose ReadPose(in Joints j, Pose next)
    {
        float Near(float angle, float goal) => goal + IEEERemainder(angle - goal, 360);
        float Tilt(Vector2 from, Vector2 to) => 90 - Angle(to - from);

        var p = next with { X = j.Hips.X, Y = j.Hips.Y - HipHeight, Roll = 0, Turn = 0, String = 0, Pull = 0, LTouch = 0, RTouch = 0 };
        p.Lean = Near(Tilt(j.Hips, j.Waist), 0);
        p.Bend = Near(Tilt(j.Chest, j.Neck) - p.Lean, 0);
        p.Nod = Near(Tilt(j.Neck, j.Head) - p.Lean - p.Bend, 0);
        (p.LArm, p.LReach) = SolveArm(j.LHand - j.LShoulder, p);
        (p.RArm, p.RReach) = SolveArm(j.RHand - j.RShoulder, p);
        p.LArm = Near(p.LArm, next.LArm);
        p.RArm = Near(p.RArm, next.RArm);

        p.LFoot = j.LAnkle.X;
        p.LLift = j.LAnkle.Y - AnkleHeight;
        p.RFoot = j.RAnkle.X;
        p.RLift = j.RAnkle.Y - AnkleHeight;
        return p;
    }

    /// <summary>
    /// Returns the arm angle and reach that place a hand at the given position. Works for both arms of a <see cref="Pose"/>.
    /// </summary>
    /// <param name="hand">Position of the hand relative to the shoulder, in hundredths of a head height.</param>
    /// <param name="p">Pose that provides the tilt of the upper body.</param>
    public static (float Angle, float Reach) SolveArm(Vector2 hand, in Pose p) =>
        (Angle(hand) + 90 + p.Lean + p.Bend, hand.Length() / ArmLength);

    /// <summary>Returns the given bow angle, limited so that the lower end of the bow stays above the ground.</summary>
    /// <param name="angle">Desired direction of the arrow, in degrees: 0 is straight ahead and 90 is up.</param>
    /// <param name="height">Height of the grip above the ground, in hundredths of a head height.</param>
    public static float KeepBowAboveGround(float angle, float height)
    {
        float maxCos = Max(0, height - BowClearance) / (GripToNock + NockToTip);
        var (sin, cos) = SinCos(angle * RadiansPerDegree);
        return Abs(cos) <= maxCos ? angle : Angle(new(CopySign(maxCos, cos), CopySign(Sqrt(1 - maxCos * maxCos), sin - .3f)));
    }

    /// <summary>Returns a hand position that is moved towards a target, in an arc in front of the body rather than through it.</summary>
    /// <param name="shoulder">Position of the shoulder.</param>
    /// <param name="hand">Position of the hand.</param>
    /// <param name="target">Target position of the hand.</param>
    /// <param name="amount">How far the hand moves, from 0 (not at all) to 1 (all the way).</param>
    /// <param name="chest">Forward tilt of the chest, in degrees.</param>
    private static Vector2 SwingHand(Vector2 shoulder, Vector2 hand, Vector2 target, float amount, float chest)
    {
        amount = Math.Clamp(amount, 0, 1);
        if (amount > 0)
        {
            float Front(Vector2 v) => IEEERemainder(Angle(v) + chest + 80, 360) - 80;
            var a = hand - shoulder;
            var b = target - shoulder;
            hand = shoulder + Dir(float.Lerp(Front(a), Front(b), amount) - chest) * float.Lerp(a.Length(), b.Length(), amount);
        }
        return hand with { Y = Max(hand.Y, 10) };
    }

    /// <summary>Returns the maximum height of a hip joint while its foot stays in place.</summary>
    /// <param name="hip">Horizontal position of the hip joint.</param>
    /// <param name="ankle">Position of the ankle.</param>
    private static float GetMaxHipHeight(float hip, Vector2 ankle)
    {
        const float leg = Thigh + Shin - .5f;
        float dx = Min(Abs(hip - ankle.X), leg * .95f);
        return ankle.Y + Sqrt(leg * leg - dx * dx);
    }

    /// <summary>Returns the position of a limb's elbow or knee, and clamps the position of the hand or ankle to the limb's reach.</summary>
    /// <param name="root">Position of the shoulder or hip.</param>
    /// <param name="end">Position of the hand or ankle.</param>
    /// <param name="upper">Length of the upper bone.</param>
    /// <param name="lower">Length of the lower bone.</param>
    /// <param name="side">
    /// Side that the limb bends to, looking from the shoulder or hip to the end: 1 is left and -1 is right. Values in between make the bend
    /// look smaller, as if the limb were turning.
    /// </param>
    private static Vector2 BendLimb(Vector2 root, ref Vector2 end, float upper, float lower, float side)
    {
        var d = end - root;
        float far = Max(d.Length(), .01f);
        float length = Math.Clamp(far, 18, upper + lower - .01f);
        d /= far;
        end = root + d * length;

        float along = (upper * upper - lower * lower + length * length) / (2 * length);
        return root + d * along + new Vector2(-d.Y, d.X) * side * Sqrt(Max(0, upper * upper - along * along));
    }
}
