namespace Kelthorn.Battle;

public enum RagdollState
{
    Animated = 0,

    /// <summary>Physics controls the archer, who is falling or lying on the ground.</summary>
    Ragdolled = 1,

    /// <summary>The archer is getting up, blending from the ragdoll pose back to the animation.</summary>
    BlendToAnim = 2,
}
