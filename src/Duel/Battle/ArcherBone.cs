namespace Kelthorn.Battle;

/// <summary>Bones of an archer's ragdoll, in the order of <see cref="Engine.Ragdoll.Bones"/>. The left hand holds the bow.</summary>
public enum ArcherBone
{
    Pelvis, Spine, Chest, Head,
    LeftUpperArm, LeftForearm, RightUpperArm, RightForearm,
    LeftThigh, LeftShin, LeftFoot, RightThigh, RightShin, RightFoot,
}
