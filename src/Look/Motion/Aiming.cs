using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>
/// Calculates an archer's pose while aiming. There is no easing, so the arrow always points exactly in the aiming direction.
/// </summary>
public static class Aiming
{
    /// <summary>Returns an archer's pose for an aiming direction and a draw length.</summary>
    /// <param name="aim">Direction of the arrow, from 0 (straight down) to 1 (straight up). 0.5 is straight ahead.</param>
    /// <param name="pull">How far the string is drawn, from 0 (not at all) to 1 (full draw).</param>
    public static Pose GetPose(float aim, float pull)
    {
        float angle = aim * 180 - 90;                       // degrees
        float tilt = -angle * .48f;
        Pose p = new()
        {
            X = 5 + angle * .22f,
            Y = -6 - Abs(angle) * .05f,
            Lean = tilt * .5f,
            Bend = tilt * .5f - 4 * pull,
            Nod = 2 - angle * .16f,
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
        var ahead = Rig.Dir(angle);
        var chin = j.RShoulder + ahead * (8 + .12f * Max(angle, 0)) + Rig.Dir(angle + 90) * (22 - .14f * Max(angle, 0));

        // At full draw the string hand reaches the chin. The bow is a full draw length ahead of it.
        var grip = chin + ahead * (Rig.GripToString + Rig.DrawLength);
        (p.LArm, p.LReach) = Rig.SolveArm(grip - j.LShoulder, p);
        p.LWrist = angle - Rig.Angle(grip - j.LShoulder);

        // The string arm's own angles already match the string, so the hand doesn't jump when it lets go.
        (p.RArm, p.RReach) = Rig.SolveArm(grip - ahead * (Rig.GripToString + Rig.DrawLength * pull) - j.RShoulder, p);
        return p;
    }

    /// <summary>
    /// Returns the position of the arrow's centre at full draw, where its flight starts. Measured from the ground below the archer, in
    /// hundredths of a head height.
    /// </summary>
    /// <param name="aim">Direction of the arrow, from 0 (straight down) to 1 (straight up). 0.5 is straight ahead.</param>
    public static Vector2 GetArrowStart(float aim) => Rig.Solve(GetPose(aim, 1)).RHand + Rig.Dir(aim * 180 - 90) * Wispling.HandToArrow;
}
