using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

public static partial class ProfileManager
{
    /// <summary>
    /// Returns the level of an arrow, or 0 if the player doesn't own it. Adds a level 0 entry to the profile if there is none.
    /// </summary>
    public static int GetArrowLevel(ArrowheadType type)
    {
        Profile.ArrowLevels.TryAdd(type, 0);
        return Profile.ArrowLevels[type];
    }

    public static void SetArrowLevel(ArrowheadType type, int level)
    {
        Profile.ArrowLevels[type] = level;
        ReportStrength();
    }

    public static List<ArrowheadType> GetOwnedArrowTypes(bool excludeEmpty) =>
        [.. Profile.ArrowLevels.Where(arrow => arrow.Value > 0 && !(excludeEmpty && arrow.Key == ArrowheadType.Empty)).Select(arrow => arrow.Key)];

    /// <summary>Returns one stack for each arrow type that the player owns, in the same order as in the menus.</summary>
    /// <param name="amount">Number of arrows in each stack. Pass a negative number for unlimited arrows.</param>
    public static ArrowTypeLevel[] GetOwnedArrowStacks(int amount) =>
        [.. ConfigProvider.GetCloudArrowConfig().ArrowTypes
            .Select(arrow => new ArrowTypeLevel(arrow.ArrowType, GetArrowLevel(arrow.ArrowType), amount))
            .Where(stack => stack.GetLevel() > 0)];

    public static int GetUpgradeItemLevel(UpgradeItemType item, ArrowheadType arrow = ArrowheadType.None) => item switch
    {
        UpgradeItemType.Bow => Profile.BowLevel,
        UpgradeItemType.Arrows => GetArrowLevel(arrow),
        UpgradeItemType.Quiver => Profile.QuiverLevel,
        UpgradeItemType.Shield => Profile.ShieldLevel,
        UpgradeItemType.Flag => Profile.FlagLevel,
        UpgradeItemType.Force => Profile.ForceLevel,
        UpgradeItemType.Heart => Profile.HeartLevel,
        _ => 0,
    };

    /// <summary>
    /// Returns the number of upgrade cards needed for an item's next level. Returns 0 if the item is fully upgraded or the resource isn't
    /// an upgrade card.
    /// </summary>
    /// <param name="material">Type of upgrade card, which also determines the item.</param>
    public static int GetNextUpgradeCost(ResourceType material)
    {
        var arrow = SettingsProvider.GetArrowTypeOfResourceType(material);
        if (ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow) is { } type)
            return GetCost(type.GetUpgradeLevels(), GetArrowLevel(arrow));
        if (SettingsProvider.GetUpgradeItemTypeOfResourceType(material) is { } item)
            return GetCost(SettingsProvider.GetUpgradeDataSettings(item).GetUpgradeLevels(), GetUpgradeItemLevel(item));
        return 0;

        static int GetCost(RarityUpgradeLevels? levels, int level) =>
            levels?.GetLevel(Math.Max(1, level) + 1)?.CorrespondingResourceCost ?? 0;
    }

    public static void SetUpgradeItemLevel(UpgradeItemType item, int level, ArrowheadType arrow = ArrowheadType.None)
    {
        switch (item)
        {
            case UpgradeItemType.Bow:
                Profile.BowLevel = level;
                Report(AnalyticsUserProperty.BowInfo, Profile.BowDamage);
                break;
            case UpgradeItemType.Arrows:
                Profile.ArrowLevels[arrow] = level;
                break;
            case UpgradeItemType.Quiver:
                Profile.QuiverLevel = level;
                FitRandomSlots(ConfigProvider.GetQuiverParams(level).Slots[(int)QuiverSlotType.Random]);
                break;
            case UpgradeItemType.Shield:
                Profile.ShieldLevel = level;
                Report(AnalyticsUserProperty.ShieldInfo, Profile.ShieldPoints);
                break;
            case UpgradeItemType.Flag:
                Profile.FlagLevel = level;
                Report(AnalyticsUserProperty.FlagInfo, Profile.FlagExpBonus);
                break;
            case UpgradeItemType.Force:
                Profile.ForceLevel = level;
                break;
            case UpgradeItemType.Heart:
                Profile.HeartLevel = level;
                Report(AnalyticsUserProperty.HpInfo, Profile.HealthPoints);
                break;
        }

        ResourcesOrLevelsChanged.Raise();
        ReportStrength();
    }

    /// <summary>Returns the strength that the player would have if an item had the given level.</summary>
    public static int PreviewStrength(UpgradeItemType item, int level, ArrowheadType arrow = ArrowheadType.None)
    {
        var now = Profile.StrengthInput;
        return CalculateStrength(item switch
        {
            UpgradeItemType.Bow => now with { BowLevel = level },
            UpgradeItemType.Shield => now with { ShieldLevel = level },
            UpgradeItemType.Heart => now with { HeartLevel = level },
            UpgradeItemType.Arrows => now with { ArrowLevels = new Dictionary<ArrowheadType, int>(now.ArrowLevels) { [arrow] = level } },
            _ => now,
        });
    }

    /// <summary>
    /// Returns a player's overall strength: the total strength of the heart, the shield, the bow, the plain arrow, and the strongest other
    /// arrows that fit into a level 1 quiver.
    /// </summary>
    public static int CalculateStrength(StrengthInput player)
    {
        var slots = ConfigProvider.GetQuiverParams(1).Slots;
        var arrows = ConfigProvider.GetCloudArrowConfig().ArrowTypes.ToLookup(arrow => arrow.ArrowType == ArrowheadType.Empty);
        int StrengthOf(CloudArrowType arrow) => arrow.GetLevel(player.ArrowLevels.GetValueOrDefault(arrow.ArrowType))?.ArrowheadParams?.Strength ?? 0;

        return ConfigProvider.GetCharParams(player.HeartLevel).Strength
            + ConfigProvider.GetShieldParams(player.ShieldLevel).Strength
            + ConfigProvider.GetBowParams(player.BowLevel).Strength
            + arrows[true].Sum(StrengthOf)
            + arrows[false].GroupBy(arrow => arrow.ArrowRarity, StrengthOf)
                .Sum(rarity => rarity.OrderDescending().Take(slots[(int)rarity.Key]).Sum());
    }

    /// <summary>Empties the quiver and puts a single arrow type into it.</summary>
    /// <param name="arrow">Arrow type to put into the quiver.</param>
    /// <param name="p">The profile to change, or null for the current one.</param>
    public static void ResetQuiverSlots(ArrowheadType arrow, ProfileData? p = null)
    {
        var rarity = ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.ArrowRarity ?? throw new UnsupportedValueException(arrow);
        (p ?? Profile).QuiverSlots = [new(arrow, rarity)];
    }

    /// <summary>Sets the arrows that the player takes into battles, and saves the profile.</summary>
    public static void SetQuiver(IReadOnlyList<QuiverSlotsData> slots)
    {
        if (Profile.QuiverSlots.SequenceEqual(slots)) return;
        Profile.QuiverSlots = [.. slots];
        AskForSave(withCloud: true);
    }

    /// <summary>Sets the number of quiver slots that hold a random arrow.</summary>
    private static void FitRandomSlots(int count)
    {
        if (Profile.QuiverSlots.Count(slot => slot.SlotType == QuiverSlotType.Random) == count) return;
        Profile.QuiverSlots.RemoveAll(slot => slot.SlotType == QuiverSlotType.Random);
        Profile.QuiverSlots.AddRange(Enumerable.Repeat(new QuiverSlotsData(ArrowheadType.Empty, QuiverSlotType.Random), count));
    }

    private static void ReportStrength() => Report(AnalyticsUserProperty.StrengthNumber, Profile.PlayerStrength);

    private static void Report(AnalyticsUserProperty property, float value) =>
        AnalyticsAggregator.SetUserProperty(property, value.ToString(CultureInfo.InvariantCulture));
}
