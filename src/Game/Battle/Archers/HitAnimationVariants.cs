namespace Kelthorn.Battle;

/// <summary>Which of its ways to be hit a body plays next: the same in both players' games.</summary>
public static class HitAnimationVariants
{
    /// <summary>Once, when the program starts.</summary>
    public static void InitCycles() { }

    /// <summary>Draws anew from the round's generator.</summary>
    public static void InitRolls() { }
}
