using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Equipment of a bot. Starts as a copy of the player's own, and is then changed at random to bring the total strength into a given range.
/// </summary>
/// <param name="player">The bot's opponent.</param>
/// <param name="range">Minimum and maximum strength of the bot.</param>
internal sealed class BotGear(PlayerStartSyncData player, (int Min, int Max) range) : IMatchmakingLogger
{
    /// <summary>Maximum number of attempts to make the bot strong enough.</summary>
    private const int MaxAttempts = 10;

    /// <summary>How many levels above the player's level <see cref="MayHaveNewArrows"/> looks for arrow rewards.</summary>
    private const int LevelsAhead = 5;

    /// <summary>The bot's level for each arrow type. 0 means that the bot doesn't have the arrow.</summary>
    private readonly Dictionary<ArrowheadType, int> arrowLevels =
        ConfigProvider.GetCloudArrowConfig().ArrowTypes
            .ToDictionary(static arrow => arrow.ArrowType, static arrow => ProfileManager.GetArrowLevel(arrow.ArrowType));

    /// <summary>Arrows that the bot has but hasn't put in its quiver yet.</summary>
    private readonly List<ArrowheadType> availableArrows = [];

    public int Bow { get; private set; } = player.BowLevel;

    public int Shield { get; private set; } = player.ShieldLevel;

    public int Heart { get; private set; } = player.Heart;

    public int Strength => ProfileManager.CalculateStrength(new(Heart, Shield, Bow, arrowLevels));

    /// <summary>Randomly changes the levels to bring the strength into the range. Gives up after <see cref="MaxAttempts"/>.</summary>
    public void FitToRange()
    {
        AdjustArrowLevels(mayAdd: false);
        for (int i = 0; i < MaxAttempts && (i == 0 || Strength < range.Min); i++)
        {
            this.LogMatchmaking("BOW STRENGTH");
            AdjustStat(Bow, UpgradeItemType.Bow, level => Bow = level);
            this.LogMatchmaking("SHIELD STRENGTH");
            AdjustStat(Shield, UpgradeItemType.Shield, level => Shield = level);
            this.LogMatchmaking("HEART STRENGTH");
            AdjustStat(Heart, UpgradeItemType.Heart, level => Heart = level);
            if (Strength < range.Min) AdjustArrowLevels(mayAdd: MayHaveNewArrows());
        }
    }

    /// <summary>
    /// Chooses the arrows for the bot's quiver: the plain arrow, the best arrows of each rarity, and random ones for the slots that accept
    /// any arrow.
    /// </summary>
    public (QuiverEntry[] Arrowheads, QuiverEntry[] Random) FillQuiver(int quiverLevel)
    {
        var quiver = ConfigProvider.GetQuiverParams(quiverLevel);
        List<QuiverEntry> chosen = [new(ArrowheadType.Empty, arrowLevels[ArrowheadType.Empty], Amount: -1)];
        List<QuiverEntry> drawn = [];
        availableArrows.Remove(ArrowheadType.Empty);

        foreach (var rarity in (QuiverSlotType[])[QuiverSlotType.Normal, QuiverSlotType.Rare, QuiverSlotType.Epic])
        {
            for (int slot = 0; slot < quiver.Slots[(int)rarity] && FindBest(rarity) is { } best; slot++)
                chosen.Add(Take(best));
        }

        for (int slot = 0; slot < quiver.Slots[(int)QuiverSlotType.Random] && availableArrows.Count > 0; slot++)
            drawn.Add(Take(availableArrows.GetRandomElement()));
        return ([.. chosen], [.. drawn]);

        QuiverEntry Take(ArrowheadType arrow)
        {
            availableArrows.Remove(arrow);
            return new(arrow, arrowLevels[arrow], quiver.Capacity[(int)GetRarity(arrow) - 1]);
        }
    }

    private static QuiverSlotType GetRarity(ArrowheadType arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)!.ArrowRarity;

    /// <summary>
    /// Whether the bot may have arrows that the player doesn't have. True if any level up to <see cref="LevelsAhead"/> above the player's
    /// has an arrow as its reward.
    /// </summary>
    private bool MayHaveNewArrows() => SettingsProvider.GetLevelProgressSettings().Levels
        .Take(Math.Min(player.CharLevel + LevelsAhead, ConfigProvider.GetLevelExp().Count))
        .Any(static level => level.RewardType == LevelProgressRewarType.Arrow);

    /// <summary>Returns the highest-level available arrow of a rarity, or null if there is none left. Ties are broken at random.</summary>
    private ArrowheadType? FindBest(QuiverSlotType rarity)
    {
        ArrowheadType? best = null;
        foreach (var arrow in availableArrows.Where(arrow => GetRarity(arrow) == rarity))
        {
            int levelDifference = best is { } other ? arrowLevels[arrow] - arrowLevels[other] : 1;
            if (levelDifference > 0 || (levelDifference == 0 && Rnd.Random(0, 2) == 0)) best = arrow;
        }
        return best;
    }

    /// <summary>Randomly changes the bot's arrow levels, and adds its arrows to <see cref="availableArrows"/>.</summary>
    /// <param name="mayAdd">Whether the bot can get arrows that the player doesn't have.</param>
    private void AdjustArrowLevels(bool mayAdd)
    {
        int minChange = -1;
        int changeEnd = 2;
        foreach (var (arrow, level) in arrowLevels.ToArray())
        {
            if (level <= 0 && !mayAdd) continue;

            int strengthBefore = Strength;
            if (strengthBefore < range.Min) minChange = 0;
            if (strengthBefore > range.Max) changeEnd = 1;
            int maxLevel = ConfigProvider.GetCloudArrowConfig().GetArrowTypeMaxLevel(arrow);
            Adjust(level, maxLevel, minChange, changeEnd, strengthBefore, changed => arrowLevels[arrow] = changed, $"{arrow} ");
            if (arrowLevels[arrow] >= 1 && !availableArrows.Contains(arrow)) availableArrows.Add(arrow);
        }
    }

    private void AdjustStat(int level, UpgradeItemType item, Action<int> setLevel)
    {
        int strengthBefore = Strength;
        int maxLevel = SettingsProvider.GetUpgradeDataSettings(item).GetUpgradeLevels()!.Levels.Count;
        int minChange = strengthBefore < range.Min ? 0 : -1;
        int changeEnd = strengthBefore > range.Max ? 1 : 2;
        Adjust(level, maxLevel, minChange, changeEnd, strengthBefore, setLevel);
    }

    /// <summary>Changes a level by a random amount. Reverts the change if it moves the strength further away from the range.</summary>
    /// <param name="level">Current level of the item.</param>
    /// <param name="maxLevel">Maximum level of the item.</param>
    /// <param name="minChange">Minimum level change, inclusive.</param>
    /// <param name="changeEnd">Maximum level change, exclusive.</param>
    /// <param name="strengthBefore">Current strength of the bot.</param>
    /// <param name="setLevel">Sets the level of the item.</param>
    /// <param name="name">Name of the item for the log, followed by a space.</param>
    private void Adjust(int level, int maxLevel, int minChange, int changeEnd, int strengthBefore, Action<int> setLevel, string name = "")
    {
        setLevel(Math.Clamp(level + Rnd.Random(minChange, changeEnd), 1, maxLevel));
        int strengthAfter = Strength;
        this.LogMatchmaking($"TRY STRENGTH {name}{strengthAfter}");
        if ((strengthAfter > range.Max && strengthAfter > strengthBefore) || (strengthAfter < range.Min && strengthAfter < strengthBefore))
            setLevel(level);
    }
}
