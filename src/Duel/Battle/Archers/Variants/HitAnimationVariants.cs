namespace Kelthorn.Battle;

/// <summary>
/// Chooses between the variants of an animation, so that the same variant doesn't play twice in a row. Variants from <see
/// cref="NextRolled"/> are the same in both players' games. Those from <see cref="NextCycled"/> can differ.
/// </summary>
public static class HitAnimationVariants
{
    /// <summary>Number of variants for each animation that <see cref="NextCycled"/> handles.</summary>
    private static readonly (HitKind Kind, int Count)[] cycleSizes =
    [
        (HitKind.DefDmg, 7), (HitKind.ShieldDmg, 5), (HitKind.LegDeath, 3), (HitKind.StomDeath, 5), (HitKind.ChestDeath, 3), (HitKind.HeadDeath, 3),
        (HitKind.WinMove, 17),
    ];

    /// <summary>Number of normal and rare variants for each animation that <see cref="NextRolled"/> handles.</summary>
    private static readonly (HitKind Kind, int Normal, int Special)[] rollSizes =
    [
        (HitKind.FireDmg, 2, 0), (HitKind.IceDmg, 1, 0), (HitKind.TeslaDmg, 2, 0), (HitKind.LaserDmg, 2, 0), (HitKind.BirdDmg, 1, 0),
        (HitKind.LegDmg, 9, 0), (HitKind.StomDmg, 6, 0), (HitKind.ChestDmg, 7, 0), (HitKind.HeadDmg, 11, 0), (HitKind.DefDmg, 7, 0),
    ];

    private static Dictionary<HitKind, VariantCycle> cycles = [];
    private static Dictionary<HitKind, VariantRoll> rolls = [];

    /// <summary>Shuffles the variants for <see cref="NextCycled"/>. Called once when the game starts.</summary>
    public static void InitCycles() => cycles = cycleSizes.ToDictionary(static it => it.Kind, static it => new VariantCycle(it.Count));

    /// <summary>
    /// Draws new variants for <see cref="NextRolled"/> from the round's random generator. In an online battle, both games must do this
    /// before they draw anything else.
    /// </summary>
    public static void InitRolls() => InitRolls(RoundController.I.Random);

    internal static void InitRolls(Random random) => rolls = rollSizes.ToDictionary(static it => it.Kind, it => new VariantRoll(random, it.Normal, it.Special));

    /// <summary>
    /// Returns the next variant of an animation that can look different in the other player's game. Variants are numbered from 1.
    /// </summary>
    public static int NextCycled(HitKind kind) => cycles[kind].Next();

    /// <summary>
    /// Returns the next variant of an animation that must look the same in both players' games. Variants are numbered from 1.
    /// </summary>
    public static int NextRolled(HitKind kind) => rolls[kind].Next();
}
