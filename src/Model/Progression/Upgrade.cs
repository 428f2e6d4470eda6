using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Texts;

namespace Kelthorn.Progression;

/// <summary>
/// An item that the player can upgrade, such as the bow or a type of arrow. Provides the upgrade costs and buys the next level.
/// </summary>
/// <param name="Item">Kind of item.</param>
/// <param name="Arrow">Type of arrow, if the item is an arrow.</param>
public readonly record struct Upgrade(UpgradeItemType Item, ArrowheadType Arrow = ArrowheadType.None)
{
    /// <summary>The upgrades of all arrow types, in display order.</summary>
    public static IEnumerable<Upgrade> Arrows =>
        ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static arrow => new Upgrade(UpgradeItemType.Arrows, arrow.ArrowType));

    /// <summary>Returns the item that an upgrade card is for, or null if the resource isn't an upgrade card.</summary>
    public static Upgrade? Find(ResourceType card)
    {
        var arrow = SettingsProvider.GetArrowTypeOfResourceType(card);
        if (arrow != ArrowheadType.None) return new Upgrade(UpgradeItemType.Arrows, arrow);
        if (SettingsProvider.GetUpgradeItemTypeOfResourceType(card) is { } item) return new Upgrade(item);
        return null;
    }

    /// <summary>
    /// Whether an upgrade card is useful to the player: they own the item it is for, and the item isn't at its maximum level.
    /// </summary>
    public static bool IsUsable(ResourceType card) => Find(card) is { NextLevel: not null };

    /// <summary>
    /// Converts upgrade cards for an item at its maximum level into coins of equal value. Returns other resources unchanged.
    /// </summary>
    public static (ResourceType Kind, int Amount) ConvertIfMaxed(ResourceType kind, int amount)
    {
        if (Find(kind) is not { Level: > 0, NextLevel: null }) return (kind, amount);
        return (ResourceType.Coins, SettingsProvider.GetInGameCurrencyConverterSettings().ResourceToCoins(kind, amount));
    }

    /// <summary>Whether the player can currently afford at least one upgrade.</summary>
    public static bool IsAnyAffordable =>
        SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Any(static gear => new Upgrade(gear.Type).IsAffordable)
        || Arrows.Any(static arrow => arrow.IsAffordable);

    /// <summary>Localised name of the item, such as "Fire arrow" or "Bow".</summary>
    public string Name => Localization.Get(Item == UpgradeItemType.Arrows ? $"arrow_{Arrow}" : $"lbl_{Item}");

    /// <summary>Current level of the item, or 0 for an arrow that the player doesn't own.</summary>
    public int Level => ProfileManager.GetUpgradeItemLevel(Item, Arrow);

    public int MaxLevel => Costs.Levels.Count;

    /// <summary>Cost of the next level, or null if the item is at its maximum level or the player doesn't own it.</summary>
    public UpgradeLevel? NextLevel => Level > 0 ? Costs.GetLevel(Level + 1) : null;

    /// <summary>Type of upgrade card needed to upgrade this item.</summary>
    public ResourceType Card => ArrowSettings?.UpgradeResource ?? Settings.Resources[0];

    public RarityType Rarity => Costs.Rarity;

    /// <summary>Stats that improve when this item is upgraded.</summary>
    public IReadOnlyList<StatsUpgradeSettings> Stats => ArrowSettings?.GetStatsUpgradeSettings() ?? Settings.Stats;

    public bool HasCards => NextLevel is { } next && ProfileManager.GetResource(Card) >= next.CorrespondingResourceCost;

    public bool HasCoins => NextLevel is { } next && ProfileManager.GetResource(ResourceType.Coins) >= next.CoinsCost;

    public bool IsAffordable => HasCards && HasCoins;

    /// <summary>Player strength gained by upgrading to the next level, or 0 if there is no next level.</summary>
    public int StrengthGain => NextLevel is null ? 0 : ProfileManager.PreviewStrength(Item, Level + 1, Arrow) - ProfileManager.Profile.PlayerStrength;

    private CloudArrowType? ArrowSettings => Item == UpgradeItemType.Arrows ? ConfigProvider.GetCloudArrowConfig().GetArrowType(Arrow) : null;

    private UpgradeDataSettings Settings => SettingsProvider.GetUpgradeDataSettings(Item);

    private RarityUpgradeLevels Costs =>
        (ArrowSettings is { } arrow ? arrow.GetUpgradeLevels() : Settings.GetUpgradeLevels())
        ?? throw new InvalidOperationException($"No upgrade costs found for {this}.");

    /// <summary>Buys the next level if the player can afford it. The payment and the new level are saved together.</summary>
    public bool TryBuy()
    {
        if (!IsAffordable || NextLevel is not { } next) return false;

        int level = Level + 1;
        var spendPlace = new UpgradeSpendPlace(Item == UpgradeItemType.Arrows ? $"{Arrow}" : $"{Item}", level);

        ProfileManager.SetUpgradeItemLevel(Item, level, Arrow);
        ProfileManager.SpendResource(ResourceType.Coins, next.CoinsCost, spendPlace);
        ProfileManager.SpendResource(Card, next.CorrespondingResourceCost, spendPlace);

        ProfileManager.AskForSave(withCloud: true);
        AnalyticsAggregator.LogItemUpgraded(this, next);
        return true;
    }

    /// <summary>Returns the value of one of the item's <see cref="Stats"/> at the given level, as shown to the player.</summary>
    public decimal GetStat(StatsUpgradeType stat, int level)
    {
        var arrow = ArrowSettings?.GetLevel(Math.Max(1, level))?.ArrowheadParams;

        return (stat, arrow?.Other) switch
        {
            // Items other than arrows
            (StatsUpgradeType.BaseDamage, _) => (decimal)ConfigProvider.GetBowParams(level).Damage,
            (StatsUpgradeType.BowForce, _) => (decimal)ConfigProvider.GetBowParams(level).Force,
            (StatsUpgradeType.Aim, _) => (decimal)ConfigProvider.GetBowParams(level).Aim,
            (StatsUpgradeType.ShieldValue, _) => (decimal)ConfigProvider.GetShieldParams(level).ShieldValue,
            (StatsUpgradeType.ShieldIgnore, _) => 100,
            (StatsUpgradeType.Health, _) => (decimal)ConfigProvider.GetCharParams(level).Health,
            (StatsUpgradeType.FlagExpBonus, _) => Math.Round((decimal)ConfigProvider.GetFlagParams(level).ExpBonus * 100),
            (StatsUpgradeType.Slots, _) => ConfigProvider.GetQuiverParams(level).TotalSlots,
            (StatsUpgradeType.Capacity1 or StatsUpgradeType.Capacity2 or StatsUpgradeType.Capacity3, _) =>
                ConfigProvider.GetQuiverParams(level).Capacity[stat - StatsUpgradeType.Capacity1],

            // Arrows
            (StatsUpgradeType.ShiftDamage, not null) => (decimal)arrow!.ArrowDamage,
            (StatsUpgradeType.FlyFactor, not null) => (decimal)((arrow!.AeroShift.FlyFactor + 1) * 10),
            (StatsUpgradeType.WindFactor, not null) => (decimal)((arrow!.AeroShift.WindFactor + 1) * 10),
            (StatsUpgradeType.Sword or StatsUpgradeType.WindResist, not null) => (decimal)arrow!.AeroShift.DirectWindFactor,
            (StatsUpgradeType.Acid, Acid acid) => acid.AcidClotsCount,
            (StatsUpgradeType.Acid2, Acid acid) => (decimal)acid.AcidClotFlightDuration,
            (StatsUpgradeType.Acid3, Acid acid) => (decimal)acid.AcidClotArcherDamage,
            (StatsUpgradeType.BombRadius, Bomb bomb) => (decimal)bomb.Radius,
            (StatsUpgradeType.BombDamage, Bomb bomb) => (decimal)bomb.DamageRate,
            (StatsUpgradeType.SubArrows, Cluster cluster) => cluster.SubArrows,
            (StatsUpgradeType.TeslaDistance, Tesla tesla) => (decimal)tesla.Distance,
            (StatsUpgradeType.Fire1, Fire fire) => (decimal)fire.PostDamageRate,
            (StatsUpgradeType.FireSpreads, Fire fire) => fire.Spreads,
            (StatsUpgradeType.IceSpreads, Ice ice) => ice.Spreads,
            (StatsUpgradeType.Turns, Ice ice) => ice.PostDur,
            (StatsUpgradeType.Turns, Tesla tesla) => tesla.PostDur,
            (StatsUpgradeType.LaserRadius, Laser laser) => (decimal)laser.Radius,
            (StatsUpgradeType.Shards, Shard shard) => shard.Shards,
            (StatsUpgradeType.ShardDamage, Shard shard) => (decimal)shard.DmgMultiply,
            (StatsUpgradeType.ArcDamage, Arc arc) => (decimal)arc.DamageInc,
            _ => 0,
        };
    }
}
