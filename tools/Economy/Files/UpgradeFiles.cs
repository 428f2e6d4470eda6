namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for resources, upgrades and a new player's profile.</summary>
internal static class UpgradeFiles
{
    public static IEnumerable<(string, object)> All() =>
    [
        ("Meta/Resources", new { _Resources = Enum.GetValues<ResourceType>().Where(r => r != ResourceType.Tire).Select(Describe) }),
        ("Meta/Upgrades/UpgradeSettings", new { nonArrowUpgrades = new[] { "Bow", "Shield", "Flag", "Heart" }.Select(n => $"Meta/Upgrades/{n}") }),
        Upgrade("Bow", ResourceType.YewStave, RarityType.Epic, "BaseDamage", "Aim"),
        Upgrade("Quiver", ResourceType.Strap, RarityType.Rare, "Slots", "Capacity1", "Capacity2", "Capacity3"),
        Upgrade("Shield", ResourceType.SteelPlate, RarityType.Rare, "ShieldValue"),
        Upgrade("Flag", ResourceType.BannerSilk, RarityType.Normal, "FlagExpBonus"),
        Upgrade("Force", ResourceType.IronRing, RarityType.Rare, "BowForce"),
        Upgrade("Heart", ResourceType.RedMoss, RarityType.Legendary, "Health"),
        .. Enum.GetNames<Progression.StatsUpgradeType>().Select(s => ($"Meta/Upgrades/Stats/{s}", (object)new { _Sprite = $"Stats/{s}", _Type = s })),
        ("StartProfileSettings", new
        {
            resources = StartingInventory.Resources.Select(r => new { Resource = r.Kind, Value = r.Amount }),
            maps = new[] { World.Swamp },
            arrows = StartingInventory.Arrows,
            hats = StartItems(CustomizeItemType.Hat),
            glasses = StartItems(CustomizeItemType.Glasses),
            beards = StartItems(CustomizeItemType.Beard),
            stickers = StartItems(CustomizeItemType.Sticker),
            emoji = StartItems(CustomizeItemType.Emoji),
            phrases = StartItems(CustomizeItemType.Phrase),
        }),
        ("NewVersionRewardSettings", new
        {
            _IsRewardPopup = true,
            _Rewards = new[] { new { Type = ResourceType.Coins, Amount = 100 }, new { Type = ResourceType.Gems, Amount = 10 } },
        }),
    ];

    private static object Describe(ResourceType resource)
    {
        var upgradable = Upgradable.Of(resource);
        string description = upgradable is null ? "" : "resDescr_Material"; // a few old materials no longer upgrade anything
        return new
        {
            Resource = resource,
            Sprite = $"Resources/{resource}",
            Rarity = upgradable?.Rarity.ToString() ?? "NoType",
            DescriptionLocalizationId = resource is <= ResourceType.Dust or ResourceType.TokenBP ? $"resDescr_{resource}" : description,
        };
    }

    /// <summary>Creates the upgrade settings for an item other than an arrow.</summary>
    /// <param name="name">Name of the item.</param>
    /// <param name="card">Upgrade card needed to upgrade the item.</param>
    /// <param name="rarity">Rarity of the item, which determines its upgrade costs.</param>
    /// <param name="stats">Names of the stats shown on the upgrade page.</param>
    private static (string, object) Upgrade(string name, ResourceType card, RarityType rarity, params string[] stats) => ($"Meta/Upgrades/{name}", new
    {
        Type = name,
        _resources = new[] { card },
        _rarity = rarity,
        _Stats = stats.Select(s => $"Meta/Upgrades/Stats/{s}"),
        analyticsEventName = name is "Quiver" or "Force" ? "None" : $"{name}ResourcesCollected",
    });

    /// <summary>Returns the names of a new player's customisation items of the given kind.</summary>
    private static IEnumerable<string> StartItems(CustomizeItemType kind) => StartingInventory.Items.Where(n => CustomizationItem.Of(n).Kind == kind);
}
