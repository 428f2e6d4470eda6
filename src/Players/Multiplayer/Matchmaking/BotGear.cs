using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>What a bot brings: the player's own things, some a little better and some a little worse, so that all together lies in a range of strength.</summary>
/// <param name="player">Whose things they are at first.</param>
/// <param name="range">Of the strength.</param>
internal sealed class BotGear(PlayerStartSyncData player, (int Min, int Max) range) : IMatchmakingLogger
{
    private const int Tries = 10;

    /// <summary>Levels of the player for which he may already have got an arrow.</summary>
    private const int LevelsAhead = 5;

    private readonly Dictionary<ArrowheadType, int> arrowLevels =
        ConfigProvider.GetCloudArrowConfig().ArrowTypes.ToDictionary(static arrow => arrow.ArrowType, static arrow => ProfileManager.GetArrowLevel(arrow.ArrowType));

    private readonly List<ArrowheadType> owned = [];

    public int Bow { get; private set; } = player.BowLevel;

    public int Shield { get; private set; } = player.ShieldLevel;

    public int Heart { get; private set; } = player.Heart;

    public int Strength => ProfileManager.CalculateStrength(new(Heart, Shield, Bow, arrowLevels));

    public void FitToRange()
    {
        AdjustArrowLevels(mayAdd: false);
        for (int i = 0; i < Tries && (i == 0 || Strength < range.Min); i++)
        {
            this.LogMatchmaking("BOW STRENGTH");
            AdjustStat(Bow, UpgradeItemType.Bow, level => Bow = level);
            this.LogMatchmaking("SHIELD STRENGTH");
            AdjustStat(Shield, UpgradeItemType.Shield, level => Shield = level);
            this.LogMatchmaking("HEART STRENGTH");
            AdjustStat(Heart, UpgradeItemType.Heart, level => Heart = level);
            if (Strength < range.Min) AdjustArrowLevels(mayAdd: HasArrowAhead());
        }
    }

    /// <summary>The plain arrow, the best of each rarity for which there is a place, and any others for the places that take all.</summary>
    public (QuiverEntry[] Arrowheads, QuiverEntry[] Random) FillQuiver(int quiverLevel)
    {
        var quiver = ConfigProvider.GetQuiverParams(quiverLevel);
        List<QuiverEntry> chosen = [new(ArrowheadType.Empty, arrowLevels[ArrowheadType.Empty], Amount: -1)], drawn = [];
        owned.Remove(ArrowheadType.Empty);
        foreach (var rarity in (QuiverSlotType[])[QuiverSlotType.Normal, QuiverSlotType.Rare, QuiverSlotType.Epic])
            for (int slot = 0; slot < quiver.Slots[(int)rarity] && FindBest(rarity) is { } best; slot++) chosen.Add(Take(best));
        for (int slot = 0; slot < quiver.Slots[(int)QuiverSlotType.Random] && owned.Count > 0; slot++) drawn.Add(Take(owned.GetRandomElement()));
        return ([.. chosen], [.. drawn]);

        QuiverEntry Take(ArrowheadType arrow)
        {
            owned.Remove(arrow);
            return new(arrow, arrowLevels[arrow], quiver.Capacity[(int)RarityOf(arrow) - 1]);
        }
    }

    private static QuiverSlotType RarityOf(ArrowheadType arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)!.ArrowRarity;

    /// <summary>The next levels of the player bring an arrow.</summary>
    private bool HasArrowAhead() => SettingsProvider.GetLevelProgressSettings().Levels
        .Take(Math.Min(player.CharLevel + LevelsAhead, ConfigProvider.GetLevelExp().Count)).Any(static level => level.RewardType == LevelProgressRewarType.Arrow);

    private ArrowheadType? FindBest(QuiverSlotType rarity)
    {
        ArrowheadType? best = null;
        foreach (var arrow in owned.Where(arrow => RarityOf(arrow) == rarity))
        {
            int ahead = best is { } other ? arrowLevels[arrow] - arrowLevels[other] : 1;
            if (ahead > 0 || (ahead == 0 && Rnd.Random(0, 2) == 0)) best = arrow;
        }
        return best;
    }

    private void AdjustArrowLevels(bool mayAdd)
    {
        int lower = -1, upper = 2;
        foreach (var (arrow, level) in arrowLevels.ToArray())
        {
            if (level <= 0 && !mayAdd) continue;
            int before = Strength;
            if (before < range.Min) lower = 0;
            if (before > range.Max) upper = 1;
            int most = ConfigProvider.GetCloudArrowConfig().GetArrowTypeMaxLevel(arrow);
            Adjust(level, most, lower, upper, before, changed => arrowLevels[arrow] = changed, $"{arrow} ");
            if (arrowLevels[arrow] >= 1 && !owned.Contains(arrow)) owned.Add(arrow);
        }
    }

    private void AdjustStat(int level, UpgradeItemType item, Action<int> set)
    {
        int before = Strength, most = SettingsProvider.GetUpgradeDataSettings(item).GetUpgradeLevels()!.Levels.Count;
        Adjust(level, most, before < range.Min ? 0 : -1, before > range.Max ? 1 : 2, before, set);
    }

    /// <summary>Moves a level at random, but never further away from the range.</summary>
    private void Adjust(int level, int most, int lower, int upper, int before, Action<int> set, string name = "")
    {
        set(Math.Clamp(level + Rnd.Random(lower, upper), 1, most));
        int after = Strength;
        this.LogMatchmaking($"TRY STRENGTH {name}{after}");
        if ((after > range.Max && after > before) || (after < range.Min && after < before)) set(level);
    }
}
