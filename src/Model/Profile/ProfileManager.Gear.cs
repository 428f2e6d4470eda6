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
    /// <summary>0 for an arrow that the player doesn't own. It gets its place among his arrows with the first question.</summary>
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

    /// <summary>So many of each arrow that the player owns, in the order in which pages show them; below 0 as many as he likes.</summary>
    public static ArrowTypeLevel[] GetOwnedArrowStacks(int amount) =>
        [.. ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(arrow => new ArrowTypeLevel(arrow.ArrowType, GetArrowLevel(arrow.ArrowType), amount))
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

    /// <summary>How many cards the next level asks for of the thing that they improve; 0 if there is no further level, or no such thing.</summary>
    public static int GetNextUpgradeCost(ResourceType material)
    {
        var arrow = SettingsProvider.GetArrowTypeOfResourceType(material);
        var (levels, level) = ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow) is { } type ? (type.GetUpgradeLevels(), GetArrowLevel(arrow))
            : SettingsProvider.GetUpgradeItemTypeOfResourceType(material) is { } item ? (SettingsProvider.GetUpgradeDataSettings(item).GetUpgradeLevels(), GetUpgradeItemLevel(item))
            : default;
        return levels?.GetLevel(Math.Max(1, level) + 1)?.CorrespondingResourceCost ?? 0;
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

    /// <summary>The strength that the player would have with that level.</summary>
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

    /// <summary>Heart, shield, bow and the plain arrow; of the other arrows only the strongest that find room in the quiver.</summary>
    public static int CalculateStrength(StrengthInput player)
    {
        var slots = ConfigProvider.GetQuiverParams(1).Slots;
        var arrows = ConfigProvider.GetCloudArrowConfig().ArrowTypes.ToLookup(arrow => arrow.ArrowType == ArrowheadType.Empty);
        int StrengthOf(CloudArrowType arrow) => arrow.GetLevel(player.ArrowLevels.GetValueOrDefault(arrow.ArrowType))?.ArrowheadParams?.Strength ?? 0;
        return ConfigProvider.GetCharParams(player.HeartLevel).Strength
            + ConfigProvider.GetShieldParams(player.ShieldLevel).Strength
            + ConfigProvider.GetBowParams(player.BowLevel).Strength
            + arrows[true].Sum(StrengthOf)
            + arrows[false].GroupBy(arrow => arrow.ArrowRarity, StrengthOf).Sum(rarity => rarity.OrderDescending().Take(slots[(int)rarity.Key]).Sum());
    }

    /// <summary>The quiver keeps one place, with this arrow.</summary>
    public static void ResetQuiverSlots(ArrowheadType arrow, ProfileData? p = null)
    {
        var rarity = ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.ArrowRarity ?? throw new UnsupportedValueException(arrow);
        (p ?? Profile).QuiverSlots = [new(arrow, rarity)];
    }

    /// <summary>What the player takes into battles from now on. It is saved at once.</summary>
    public static void SetQuiver(IReadOnlyList<QuiverSlotsData> slots)
    {
        if (Profile.QuiverSlots.SequenceEqual(slots)) return;
        Profile.QuiverSlots = [.. slots];
        AskForSave(withCloud: true);
    }

    private static void FitRandomSlots(int count)
    {
        if (Profile.QuiverSlots.Count(slot => slot.SlotType == QuiverSlotType.Random) == count) return;
        Profile.QuiverSlots.RemoveAll(slot => slot.SlotType == QuiverSlotType.Random);
        Profile.QuiverSlots.AddRange(Enumerable.Repeat(new QuiverSlotsData(ArrowheadType.Empty, QuiverSlotType.Random), count));
    }

    private static void ReportStrength() => Report(AnalyticsUserProperty.StrengthNumber, Profile.PlayerStrength);

    private static void Report(AnalyticsUserProperty property, float value) => AnalyticsAggregator.SetUserProperty(property, value.ToString(CultureInfo.InvariantCulture));
}
