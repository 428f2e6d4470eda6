namespace Kelthorn.Tools.Economy.Files;

/// <summary>Resources, what they improve, and what a new player owns.</summary>
internal static class UpgradeFiles
{
    private static readonly string[] stats =
    [
        "ShiftDamage", "Acid", "Acid2", "Acid3", "FlyFactor", "Aim", "BombRadius", "BombDamage", "BowForce", "SubArrows", "Electric1",
        "TeslaDistance", "Fire1", "FireSpreads", "FlagExpBonus", "IceSpreads", "LaserRadius", "Capacity1", "Capacity2", "Capacity3", "Slots",
        "Shards", "ShardDamage", "ShieldValue", "ShieldIgnore", "Sword", "BaseDamage", "ArcDamage", "WindResist", "WindFactor", "Health",
    ];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Meta/Resources", new { _Resources = Enum.GetValues<Resource>().Select(Describe) }),
        ("Meta/Upgrades/UpgradeSettings", new { nonArrowUpgrades = new[] { "Bow", "Shield", "Flag", "Heart" }.Select(n => $"Meta/Upgrades/{n}") }),
        Upgrade("Bow", Resource.YewStave, Rarity.Epic, "BaseDamage", "Aim"),
        Upgrade("Quiver", Resource.Strap, Rarity.Rare, "Slots", "Capacity1", "Capacity2", "Capacity3"),
        Upgrade("Shield", Resource.SteelPlate, Rarity.Rare, "ShieldValue"),
        Upgrade("Flag", Resource.BannerSilk, Rarity.Normal, "FlagExpBonus"),
        Upgrade("Force", Resource.IronRing, Rarity.Rare, "BowForce"),
        Upgrade("Heart", Resource.RedMoss, Rarity.Legendary, "Health"),
        .. stats.Select(s => ($"Meta/Upgrades/Stats/{s}", (object)new { _Sprite = $"Stats/{s}", _Type = s })),
        ("StartProfileSettings", new
        {
            resources = Start.Resources.Select(r => new { Resource = r.Kind, Value = r.Amount }),
            maps = new[] { World.Swamp },
            arrows = Start.Arrows,
            hats = Own(ItemKind.Hat),
            glasses = Own(ItemKind.Glasses),
            beards = Own(ItemKind.Beard),
            stickers = Own(ItemKind.Sticker),
            emoji = Own(ItemKind.Emoji),
            phrases = Own(ItemKind.Phrase),
        }),
        ("NewVersionRewardSettings", new
        {
            _IsRewardPopup = true,
            _Rewards = new[] { new { Type = Resource.Coins, Amount = 100 }, new { Type = Resource.Gems, Amount = 10 } },
        }),
    ];

    private static object Describe(Resource resource) => new
    {
        Name = resource.ToString(),
        Resource = resource,
        Sprite = $"Resources/{resource}",
        Rarity = Thing.All.FirstOrDefault(t => t.Card == resource)?.Rarity.ToString() ?? "NoType",
        DescriptionLocalizationId = resource is <= Resource.Dust or Resource.TokenBP ? $"resDescr_{resource}" : "resDescr_Material",
    };

    private static (string, object) Upgrade(string name, Resource card, Rarity rarity, params string[] shown) => ($"Meta/Upgrades/{name}", new
    {
        Type = name,
        _resources = new[] { card },
        _rarity = rarity,
        _Stats = shown.Select(s => $"Meta/Upgrades/Stats/{s}"),
        analyticsEventName = name is "Quiver" or "Force" ? "None" : $"{name}ResourcesCollected",
    });

    private static IEnumerable<string> Own(ItemKind kind) => Start.Items.Where(n => Item.Of(n).Kind == kind);
}
