using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Picks animation variants for hits, deaths and victories while avoiding repetition. <see cref="NextRolled"/> picks the same variants on
/// both clients. <see cref="NextCycled"/> usually does, too, but they may get out of step during a duel.
/// </summary>
public static class HitAnimationVariants
{
    /// <summary>Variant count of each animation used with <see cref="NextCycled"/>.</summary>
    private static readonly (HitKind Kind, int Count)[] cycleSizes =
    [
        (HitKind.DefDmg, 7), (HitKind.ShieldDmg, 5), (HitKind.LegDeath, 3), (HitKind.StomDeath, 5), (HitKind.ChestDeath, 3), (HitKind.HeadDeath, 3),
        (HitKind.WinMove, 17),
    ];

    /// <summary>Normal and rare variant counts of each animation used with <see cref="NextRolled"/>.</summary>
    private static readonly (HitKind Kind, int Normal, int Special)[] rollSizes =
    [
        (HitKind.FireDmg, 2, 0), (HitKind.IceDmg, 1, 0), (HitKind.TeslaDmg, 2, 0), (HitKind.LaserDmg, 2, 0), (HitKind.BirdDmg, 1, 0),
        (HitKind.LegDmg, 9, 0), (HitKind.StomDmg, 6, 0), (HitKind.ChestDmg, 7, 0), (HitKind.HeadDmg, 11, 0), (HitKind.DefDmg, 7, 0),
    ];

    private static Dictionary<HitKind, VariantCycle> cycles = [];
    private static Dictionary<HitKind, VariantRoll> rolls = [];

    /// <summary>Shuffles the variants for <see cref="NextCycled"/>. Called once when the game starts.</summary>
    public static void InitCycles() => InitCycles(new Random(Rnd.Random(0, int.MaxValue)));

    /// <summary>
    /// Shuffles the variants for <see cref="NextCycled"/> again. In an online duel, both clients do this with the same random numbers, so that
    /// both players see the same death.
    /// </summary>
    public static void InitCycles(Random random) => cycles = cycleSizes.ToDictionary(static it => it.Kind, it => new VariantCycle(random, it.Count));

    /// <summary>
    /// Generates the variant sequences for <see cref="NextRolled"/> with the round's random generator. In an online battle, both clients
    /// must call this before they use the generator for anything else, or their sequences will differ.
    /// </summary>
    public static void InitRolls() => InitRolls(RoundController.I.Random);

    internal static void InitRolls(Random random) => rolls = rollSizes.ToDictionary(static it => it.Kind, it => new VariantRoll(random, it.Normal, it.Special));

    /// <summary>Returns the next variant's number, starting from 1. Used for animations that may differ between the two clients.</summary>
    public static int NextCycled(HitKind kind) => cycles[kind].Next();

    /// <summary>Returns the next variant's number, starting from 1. Used for animations that must look the same on both clients.</summary>
    public static int NextRolled(HitKind kind) => rolls[kind].Next();
}
