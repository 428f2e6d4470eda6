namespace Kelthorn.Tools.Economy.Model;

/// <summary>The player's levels: what they take and what they give.</summary>
internal static class Way
{
    public const int Zones = 17, PerZone = 4, Count = Zones * PerZone;

    private static readonly Dictionary<int, (LevelProgressRewarType, string)> fixedPrizes = new()
    {
        [2] = (LevelProgressRewarType.Chest, "Chest_tutor_lvlUP"),
        [3] = (LevelProgressRewarType.Arrow, "Fire"),
        [6] = (LevelProgressRewarType.Arrow, "Ice"),
        [8] = (LevelProgressRewarType.Arrow, "Sword"),
        [11] = (LevelProgressRewarType.Arrow, "Bomb"),
        [14] = (LevelProgressRewarType.Arrow, "Tesla"),
        [18] = (LevelProgressRewarType.Arrow, "Arc"),
        [22] = (LevelProgressRewarType.Arrow, "Cluster"),
        [27] = (LevelProgressRewarType.Arrow, "Ghost"),
        [31] = (LevelProgressRewarType.Arrow, "Acid"),
        [36] = (LevelProgressRewarType.Arrow, "Dispel"),
        [40] = (LevelProgressRewarType.Arrow, "Vampire"),
        // Each right after the first arena in that world
        [5] = (LevelProgressRewarType.Map, "Castle"),
        [10] = (LevelProgressRewarType.Map, "Ice"),
        [17] = (LevelProgressRewarType.Map, "Jungle"),
        [25] = (LevelProgressRewarType.Map, "Vulcan"),
    };

    /// <summary>Name: of an arrow, a world, a chest, a gift; the number of an arena; or an amount.</summary>
    public static (LevelProgressRewarType Kind, string Name) Reward(int level)
    {
        if (level == 1) return (LevelProgressRewarType.None, "");
        if (ArenaAt(level) is { } arena) return (LevelProgressRewarType.Arena, arena.Number.ToString());
        if (fixedPrizes.TryGetValue(level, out var prize)) return prize;
        int othersBefore = Enumerable.Range(2, level - 2).Count(l => !fixedPrizes.ContainsKey(l) && ArenaAt(l) == null);
        return (othersBefore % 4) switch
        {
            0 => (LevelProgressRewarType.Gem, $"{20 + 5 * (level / 10)}"),
            1 => (LevelProgressRewarType.Chest, $"{(level < 20 ? ChestType.Chest1 : level < 45 ? ChestType.Chest2 : ChestType.Chest3)}"),
            2 => (LevelProgressRewarType.Gold, $"{Costs.Nice(60 * MathF.Pow(level, 1.1f))}"),
            _ => (LevelProgressRewarType.Gift, $"{(level < 15 ? GiftType.Gift2 : level < 35 ? GiftType.Gift3 : GiftType.Gift4)}"),
        };
    }

    private static Arena? ArenaAt(int level) => Arena.All.FirstOrDefault(a => a.OpensAt == level);

    /// <summary>Experience from the level before. The first win brings the second level.</summary>
    public static int Exp(int level) => level switch
    {
        1 => 0,
        2 => Dials.ExpPerWin,
        _ => Costs.Nice(14 * MathF.Pow(level - 1, 1.25f)),
    };

    /// <summary>A flag is for show, and for experience.</summary>
    public static float FlagBonus(int level) => MathF.Round(1 + 0.05f * (level - 1), 2);
}
