namespace Kelthorn.Tools.Economy.Model;

/// <summary>The player's levels: what they take and what they give.</summary>
internal static class Way
{
    public const int Zones = 17, PerZone = 4, Count = Zones * PerZone;

    private static readonly Dictionary<int, (Prize, string)> fixedPrizes = new()
    {
        [2] = (Prize.Chest, "Chest_tutor_lvlUP"),
        [3] = (Prize.Arrow, "Fire"),
        [6] = (Prize.Arrow, "Ice"),
        [8] = (Prize.Arrow, "Sword"),
        [11] = (Prize.Arrow, "Bomb"),
        [14] = (Prize.Arrow, "Tesla"),
        [18] = (Prize.Arrow, "Arc"),
        [22] = (Prize.Arrow, "Cluster"),
        [27] = (Prize.Arrow, "Ghost"),
        [31] = (Prize.Arrow, "Acid"),
        [36] = (Prize.Arrow, "Dispel"),
        [40] = (Prize.Arrow, "Vampire"),
        // Each right after the first arena in that world
        [5] = (Prize.Map, "Castle"),
        [10] = (Prize.Map, "Ice"),
        [17] = (Prize.Map, "Jungle"),
        [25] = (Prize.Map, "Vulcan"),
    };

    /// <summary>Name: of an arrow, a world, a chest, a gift; the number of an arena; or an amount.</summary>
    public static (Prize Kind, string Name) Reward(int level)
    {
        if (level == 1) return (Prize.None, "");
        if (ArenaAt(level) is { } arena) return (Prize.Arena, arena.Number.ToString());
        if (fixedPrizes.TryGetValue(level, out var prize)) return prize;
        int othersBefore = Enumerable.Range(2, level - 2).Count(l => !fixedPrizes.ContainsKey(l) && ArenaAt(l) == null);
        return (othersBefore % 4) switch
        {
            0 => (Prize.Gem, $"{20 + 5 * (level / 10)}"),
            1 => (Prize.Chest, $"{(level < 20 ? ChestKind.Chest1 : level < 45 ? ChestKind.Chest2 : ChestKind.Chest3)}"),
            2 => (Prize.Gold, $"{Costs.Nice(60 * MathF.Pow(level, 1.1f))}"),
            _ => (Prize.Gift, $"{(level < 15 ? GiftKind.Gift2 : level < 35 ? GiftKind.Gift3 : GiftKind.Gift4)}"),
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
