using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Progression;

/// <summary>One thing of the player's that can be improved: what its next level costs, and the one place where that is bought.</summary>
/// <param name="Arrow">Which, if it is an arrow.</param>
public readonly record struct Upgrade(UpgradeItemType Item, ArrowheadType Arrow = ArrowheadType.None)
{
    /// <summary>All kinds of arrows, in the order in which pages show them.</summary>
    public static IEnumerable<Upgrade> Arrows => ConfigProvider.GetCloudArrowConfig().ArrowTypes.Select(static arrow => new Upgrade(UpgradeItemType.Arrows, arrow.ArrowType));

    /// <summary>What a card improves; null for what is no card, or one that nothing asks for.</summary>
    public static Upgrade? Find(ResourceType card) => SettingsProvider.GetArrowTypeOfResourceType(card) is not ArrowheadType.None and var arrow ? new(UpgradeItemType.Arrows, arrow)
        : SettingsProvider.GetUpgradeItemTypeOfResourceType(card) is { } item ? new(item) : null;

    /// <summary>The player can use a card: it is for something that he has and that isn't at its last level. Nothing else is sold or given.</summary>
    public static bool IsWanted(ResourceType card) => Find(card) is { Next: not null };

    /// <summary>What the player gets where so many of something are given: for cards of what is at its last level, their price in the shop, in coins.</summary>
    public static (ResourceType Kind, int Amount) GetUseful(ResourceType kind, int amount) =>
        Find(kind) is { Level: > 0, Next: null } ? (ResourceType.Coins, SettingsProvider.GetInGameCurrencyConverterSettings().ResourceToCoins(kind, amount)) : (kind, amount);

    /// <summary>There is something that the player could improve now.</summary>
    public static bool IsAnyAffordable =>
        SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Any(static gear => new Upgrade(gear.Type).IsAffordable) || Arrows.Any(static arrow => arrow.IsAffordable);

    /// <summary>0 for an arrow that the player doesn't have.</summary>
    public int Level => ProfileManager.GetUpgradeItemLevel(Item, Arrow);

    public int MaxLevel => Costs.Levels.Count;

    /// <summary>What the next level costs; null if there is none, or nothing to improve yet.</summary>
    public UpgradeLevel? Next => Level > 0 ? Costs.GetLevel(Level + 1) : null;

    /// <summary>The card that it takes.</summary>
    public ResourceType Material => Type?.UpgradeResource ?? Settings.Resources[0];

    public RarityType Rarity => Costs.Rarity;

    public IReadOnlyList<StatsUpgradeSettings> Stats => Type?.GetStatsUpgradeSettings() ?? Settings.Stats;

    public bool HasMaterial => Next is { } next && ProfileManager.GetResource(Material) >= next.CorrespondingResourceCost;

    public bool HasCoins => Next is { } next && ProfileManager.GetResource(ResourceType.Coins) >= next.CoinsCost;

    public bool IsAffordable => HasMaterial && HasCoins;

    /// <summary>How much stronger the next level makes the player.</summary>
    public int StrengthGain => Next is null ? 0 : ProfileManager.PreviewStrength(Item, Level + 1, Arrow) - ProfileManager.Profile.PlayerStrength;

    private CloudArrowType? Type => Item == UpgradeItemType.Arrows ? ConfigProvider.GetCloudArrowConfig().GetArrowType(Arrow) : null;

    private UpgradeDataSettings Settings => SettingsProvider.GetUpgradeDataSettings(Item);

    private RarityUpgradeLevels Costs =>
        (Type is { } arrow ? arrow.GetUpgradeLevels() : Settings.GetUpgradeLevels()) ?? throw new InvalidOperationException($"Nothing says what {this} costs.");

    /// <summary>The next level comes in one step with what it costs, and is saved. Whoever has too little keeps it.</summary>
    public bool TryBuy()
    {
        if (!IsAffordable || Next is not { } next) return false;
        int level = Level + 1;
        var place = new UpgradeSpendPlace(Item == UpgradeItemType.Arrows ? $"{Arrow}" : $"{Item}", level);
        ProfileManager.SetUpgradeItemLevel(Item, level, Arrow);
        ProfileManager.SpendResource(ResourceType.Coins, next.CoinsCost, place);
        ProfileManager.SpendResource(Material, next.CorrespondingResourceCost, place);
        ProfileManager.AskForSave(withCloud: true);
        AnalyticsAggregator.LogItemUpgraded(this, next);
        return true;
    }

    /// <summary>What one of its <see cref="Stats"/> is on a level.</summary>
    public decimal GetStat(StatsUpgradeType stat, int level)
    {
        var arrow = Type?.GetLevel(Math.Max(1, level))?.ArrowheadParams;
        return (stat, arrow?.Other) switch
        {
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
