namespace Kelthorn.Battle;

/// <summary>
/// Which of its ways a body takes next, so that it doesn't do the same twice running. Hits are drawn alike in both players' games; how one dies or wins is
/// left to each.
/// </summary>
public static class HitAnimationVariants
{
    private static readonly (HitKind Kind, int Count)[] cycled =
    [
        (HitKind.DefDmg, 7), (HitKind.ShieldDmg, 5), (HitKind.LegDeath, 3), (HitKind.StomDeath, 5), (HitKind.ChestDeath, 3), (HitKind.HeadDeath, 3), (HitKind.WinMove, 17),
    ];

    private static readonly (HitKind Kind, int Normal, int Special)[] rolled =
    [
        (HitKind.FireDmg, 2, 0), (HitKind.IceDmg, 1, 0), (HitKind.TeslaDmg, 2, 0), (HitKind.LaserDmg, 2, 0), (HitKind.BirdDmg, 1, 0),
        (HitKind.LegDmg, 9, 0), (HitKind.StomDmg, 6, 0), (HitKind.ChestDmg, 7, 0), (HitKind.HeadDmg, 11, 0), (HitKind.DefDmg, 7, 0),
    ];

    private static Dictionary<HitKind, VariantCycle> cycles = [];
    private static Dictionary<HitKind, VariantRoll> rolls = [];

    /// <summary>Once, when the program starts.</summary>
    public static void InitCycles() => cycles = cycled.ToDictionary(static it => it.Kind, static it => new VariantCycle(it.Count));

    /// <summary>Draws anew from the round's generator, before anything else does.</summary>
    public static void InitRolls() => InitRolls(RoundController.I.Random);

    internal static void InitRolls(Random random) => rolls = rolled.ToDictionary(static it => it.Kind, it => new VariantRoll(random, it.Normal, it.Special));

    /// <summary>From 1.</summary>
    public static int NextCycled(HitKind kind) => cycles[kind].Next();

    /// <inheritdoc cref="NextCycled"/>
    public static int NextRolled(HitKind kind) => rolls[kind].Next();
}
