using Kind = Kelthorn.Progression.LevelProgressRewarType;

namespace Kelthorn.Tools.Economy.Model;

/// <summary>Player levels, with the experience needed to reach them and their rewards.</summary>
internal static class PlayerLevels
{
    /// <summary>Number of zones on the level map.</summary>
    public const int ZoneCount = 17;

    /// <summary>Number of levels in each zone of the level map.</summary>
    public const int LevelsPerZone = 4;

    /// <summary>Number of player levels.</summary>
    public const int Count = ZoneCount * LevelsPerZone;

    /// <summary>
    /// Rewards for all levels, with one line per zone of the level map. <c>Name</c> is the name of an arrow, world, chest or gift, an arena
    /// number, or an amount. Each arena must come after its world.
    /// </summary>
    private static readonly (Kind Kind, string Name)[] rewards =
    [
        (Kind.None, ""), (Kind.Chest, "Chest_tutor_lvlUP"), (Kind.Map, "Castle"), (Kind.Arena, "2"),
        (Kind.Arrow, "Fire"), (Kind.Arrow, "Ice"), (Kind.Gem, "20"), (Kind.Map, "Ice"),
        (Kind.Arena, "3"), (Kind.Arrow, "Sword"), (Kind.Arrow, "Bomb"), (Kind.Chest, "Chest1"),
        (Kind.Gold, "1000"), (Kind.Arrow, "Tesla"), (Kind.Map, "Jungle"), (Kind.Arena, "4"),
        (Kind.Gift, "Gift3"), (Kind.Arrow, "Arc"), (Kind.Gem, "25"), (Kind.Chest, "Chest2"),
        (Kind.Gold, "1700"), (Kind.Arrow, "Cluster"), (Kind.Map, "Vulcan"), (Kind.Arena, "5"),
        (Kind.Gift, "Gift3"), (Kind.Gem, "30"), (Kind.Arrow, "Ghost"), (Kind.Chest, "Chest2"),
        (Kind.Gold, "2450"), (Kind.Gift, "Gift3"), (Kind.Arrow, "Acid"), (Kind.Gem, "35"),
        (Kind.Arena, "6"), (Kind.Chest, "Chest2"), (Kind.Gold, "3000"), (Kind.Arrow, "Dispel"),
        (Kind.Gift, "Gift4"), (Kind.Gem, "35"), (Kind.Chest, "Chest2"), (Kind.Arrow, "Vampire"),
        (Kind.Gold, "3550"), (Kind.Arena, "7"), (Kind.Gift, "Gift4"), (Kind.Gem, "40"),
        (Kind.Chest, "Chest3"), (Kind.Gold, "4050"), (Kind.Gift, "Gift4"), (Kind.Gem, "40"),
        (Kind.Chest, "Chest3"), (Kind.Arena, "8"), (Kind.Gold, "4550"), (Kind.Gift, "Gift4"),
        (Kind.Gem, "45"), (Kind.Chest, "Chest3"), (Kind.Gold, "4950"), (Kind.Gift, "Gift4"),
        (Kind.Gem, "45"), (Kind.Chest, "Chest3"), (Kind.Gold, "5300"), (Kind.Gift, "Gift4"),
        (Kind.Gem, "50"), (Kind.Chest, "Chest3"), (Kind.Gold, "5700"), (Kind.Gift, "Gift4"),
        (Kind.Gem, "50"), (Kind.Chest, "Chest3"), (Kind.Gold, "6100"), (Kind.Gift, "Gift4"),
    ];

    /// <summary>Returns the reward for reaching a level.</summary>
    public static (Kind Kind, string Name) Reward(int level) => rewards[level - 1];

    /// <summary>
    /// Returns the experience needed to get from the previous level to the given one. A single victory is enough for level 2.
    /// </summary>
    public static int Exp(int level) => level switch
    {
        1 => 0,
        2 => Tuning.ExpPerWin,
        _ => UpgradeCosts.RoundToReadable(14 * MathF.Pow(level - 1, 1.25f)),
    };

    /// <summary>Returns the multiplier that a flag of the given level applies to experience from duels.</summary>
    public static float FlagBonus(int level) => MathF.Round(1 + 0.05f * (level - 1), 2);
}
