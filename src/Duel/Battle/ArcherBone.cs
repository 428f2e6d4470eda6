namespace Kelthorn.Battle;

/// <summary>The stiff pieces of an archer who has fallen, in the order of his ragdoll's bones. Left is the bow's side.</summary>
public enum ArcherBone
{
    Pelvis, Spine, Chest, Head,
    LeftUpperArm, LeftForearm, RightUpperArm, RightForearm,
    LeftThigh, LeftShin, LeftFoot, RightThigh, RightShin, RightFoot,
}
