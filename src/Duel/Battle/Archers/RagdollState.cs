namespace Kelthorn.Battle;

public enum RagdollState
{
    Animated = 0,

    /// <summary>The archer is falling or lying on the ground.</summary>
    Ragdolled = 1,

    /// <summary>The archer is getting up again.</summary>
    BlendToAnim = 2,
}
