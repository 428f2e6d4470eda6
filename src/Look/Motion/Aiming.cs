using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>The aiming archer as a pose, for every aim and pull. No springs: the arrow always points where the aim does.</summary>
public static class Aiming
{
    public static Pose At(float aim, float pull)
    {
        float up = aim * 180 - 90, tilt = -up * .48f;
        Pose p = new()
        {
            X = 5 + up * .22f,
            Y = -6 - Abs(up) * .05f,
            Lean = tilt * .5f,
            Bend = tilt * .5f - 4 * pull,
            Nod = 2 - up * .16f,
            LFoot = 54,
            RFoot = -52,
            LElbow = .7f,
            RElbow = -.3f - .6f * pull,
            String = 1,
            Pull = pull,
            Lids = 1 - .25f * pull,
            Brow = .2f + .5f * pull,
        };
        var j = Rig.Solve(p);
        Vector2 ahead = Rig.Dir(up), chin = j.RShoulder + ahead * (8 + .12f * Max(up, 0)) + Rig.Dir(up + 90) * (22 - .14f * Max(up, 0));
        // full draw ends at the chin, so the bow stands this far off
        var grip = chin + ahead * (Rig.Brace + Rig.Draw);
        (p.LArm, p.LReach) = Rig.Arm(grip - j.LShoulder, p);
        // where the string is, for when it is let go
        (p.RArm, p.RReach) = Rig.Arm(grip - ahead * (Rig.Brace + Rig.Draw * pull) - j.RShoulder, p);
        p.LWrist = up - Rig.Angle(grip - j.LShoulder);
        return p;
    }

    /// <summary>Where the middle of the arrow lies at full draw, from the ground below him: the start of its flight.</summary>
    public static Vector2 Origin(float aim) => Rig.Solve(At(aim, 1)).RHand + Rig.Dir(aim * 180 - 90) * Wispling.HandToArrow;
}
