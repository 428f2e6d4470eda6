namespace Kelthorn.Battle;

public enum RagdollState
{
    Animated = 0,

    /// <summary>He falls and lies as the blow has left him.</summary>
    Ragdolled = 1,

    /// <summary>He comes back to his feet.</summary>
    BlendToAnim = 2,
}
