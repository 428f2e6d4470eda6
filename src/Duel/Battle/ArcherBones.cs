using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Creates an archer's ragdoll and reads its joint positions.</summary>
public static class ArcherBones
{
    /// <summary>A hundredth of the height of an archer's head, in world units. This is the unit of the joint positions.</summary>
    private const float Unit = Wispling.HeadHeight / 100 / Style.WorldUnit;

    // Indices in Joints.Points. The remaining joints of an arm or leg follow its shoulder or hip.
    private const int Hips = 0, Waist = 1, Chest = 2, Neck = 3, Head = 4, LeftShoulder = 5, RightShoulder = 8, LeftHip = 11, RightHip = 15;

    private static readonly RagdollBone[] boneDefinitions =
    [
        Bone(ArcherBone.Pelvis, null, Hips, Waist, 18, 10),
        Bone(ArcherBone.Spine, ArcherBone.Pelvis, Waist, Chest, 18, 8, -35, 15),
        Bone(ArcherBone.Chest, ArcherBone.Spine, Chest, Neck, 20, 12, -30, 12),
        Bone(ArcherBone.Head, ArcherBone.Chest, Neck, Head, 48, 5, -45, 35) with { IsRound = true },
        Bone(ArcherBone.LeftUpperArm, ArcherBone.Chest, LeftShoulder, LeftShoulder + 1, 12, 2.2f, -110, 170),
        Bone(ArcherBone.LeftForearm, ArcherBone.LeftUpperArm, LeftShoulder + 1, LeftShoulder + 2, 10, 2.4f, 0, 165),
        Bone(ArcherBone.RightUpperArm, ArcherBone.Chest, RightShoulder, RightShoulder + 1, 12, 2.2f, -110, 170),
        Bone(ArcherBone.RightForearm, ArcherBone.RightUpperArm, RightShoulder + 1, RightShoulder + 2, 10, 2.4f, 0, 165),
        Bone(ArcherBone.LeftThigh, ArcherBone.Pelvis, LeftHip, LeftHip + 1, 15, 6, -30, 110),
        Bone(ArcherBone.LeftShin, ArcherBone.LeftThigh, LeftHip + 1, LeftHip + 2, 12, 3.5f, -135, 0),
        Bone(ArcherBone.LeftFoot, ArcherBone.LeftShin, LeftHip + 2, LeftHip + 3, 10, 1.2f, -35, 20),
        Bone(ArcherBone.RightThigh, ArcherBone.Pelvis, RightHip, RightHip + 1, 15, 6, -30, 110),
        Bone(ArcherBone.RightShin, ArcherBone.RightThigh, RightHip + 1, RightHip + 2, 12, 3.5f, -135, 0),
        Bone(ArcherBone.RightFoot, ArcherBone.RightShin, RightHip + 2, RightHip + 3, 10, 1.2f, -35, 20),
    ];

    /// <summary>
    /// Creates an archer's ragdoll. Add it to the archer's root object, which is at ground level and rotates with the archer.
    /// </summary>
    /// <param name="layer">Collision layer of the bones.</param>
    public static Ragdoll CreateRagdoll(int layer)
    {
        var straight = Rig.Solve(new Pose { LReach = 1, RReach = 1, LFoot = Rig.HipOffset, RFoot = -Rig.HipOffset });
        return new Ragdoll(boneDefinitions, straight.Points.ToArray(), Unit) { BoneLayer = layer, HeldBone = (int)ArcherBone.Head };
    }

    public static Body Bone(this Ragdoll ragdoll, ArcherBone bone) => ragdoll.Bones[(int)bone];

    /// <summary>Returns the ragdoll's current joint positions, used to draw a fallen archer.</summary>
    public static Joints Joints(this Ragdoll ragdoll)
    {
        Joints joints = default;
        ragdoll.GetPoints(joints.Points);
        joints.HeadTilt = Rig.Angle(joints.Head - joints.Neck) - 90;
        joints.BowAngle = Rig.KeepBowAboveGround(Rig.Angle(joints.LHand - joints.LElbow), joints.LHand.Y);
        joints.Gaze = 24;
        return joints;
    }

    private static RagdollBone Bone(ArcherBone bone, ArcherBone? parent, int from, int to, float radius, float mass, float min = 0, float max = 0) =>
        new(bone.ToString(), (int?)parent ?? -1, from, to, radius, mass, min, max);
}
