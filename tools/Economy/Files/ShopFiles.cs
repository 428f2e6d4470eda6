namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the shop settings.</summary>
internal static class ShopFiles
{
    private const string Folder = "Shop/Sections";

    private static readonly int[] levels = [.. Enumerable.Range(1, Tuning.MaxLevel)];

    /// <summary>A section of the shop.</summary>
    /// <param name="Name">Name of the section's folder.</param>
    /// <param name="Label">Suffix of the text key for the section's title.</param>
    /// <param name="Type">
    /// "Coins" or "Gems" for a section that sells only this currency, "Free" if everything is free, otherwise "Any".
    /// </param>
    /// <param name="Settings">Name of the file with the rules for restocking the section, or null if its items never change.</param>
    /// <param name="Size">Card size: 0 for two rows of small cards, 1 for one row of tall cards.</param>
    private sealed record Section(string Name, string Label, string Type, string? Settings = null, int Size = 0);

    /// <summary>All shop sections, in display order.</summary>
    private static readonly Section[] sections =
    [
        new("Free", "free", "Free", "FreeSectionSettings"),
        new("Resources", "materials", "Any", "ResourcesSectionSettings"),
        new("Chests", "chests", "Any", "ChestSectionSettings", Size: 1),
        new("Dust", "dust", "Any", "CustomizationDustSectionSettings"),
        new("Looks", "gems", "Any", "CustomizationGemsSectionSettings"),
        new("Coins", "coins", "Coins"),
        new("Gems", "gemlots", "Gems"),
    ];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Shop/ShopSettings", new { sections = sections.Select(s => $"{Folder}/{s.Name}/Section"), offersIAPItems = OfferFiles.Lots }),
        .. sections.Select(s => ($"{Folder}/{s.Name}/Section", Describe(s))),
        ($"{Folder}/Free/FreeSectionSettings", Free()),
        .. Arena.All.Select(a => ($"{Folder}/Free/ArenaMultipliers/{a.Number}", Multipliers(a))),
        ($"{Folder}/Resources/ResourcesSectionSettings", Cards()),
        ($"{Folder}/Dust/CustomizationDustSectionSettings", CustomizationItems(ShopSections.DustBlocks)),
        ($"{Folder}/Looks/CustomizationGemsSectionSettings", CustomizationItems(ShopSections.GemsBlocks)),
        ($"{Folder}/Chests/ChestSectionSettings", new
        {
            _Timer = ShopSections.ChestHours,
            NumOfLotsInSection = 2,
            _Chests = ShopSections.Chests.Select(c => new { ChestSettings = $"Meta/Chests/{c}", AmountForRandom = 2 }),
        }),
        ("Shop/ShopSprites", new
        {
            resourceSprites = new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust }.Select(r => new { Resource = r, Image = $"Resources/{r}" }),
        }),
    ];

    private static object Describe(Section section)
    {
        string type = section.Settings == null ? "StaticShopSection" : "DynamicShopSection";
        return Json.WithType(type, new
        {
            section.Size,
            SectionType = section.Type,
            SectionName = $"lbl_section_{section.Label}",
            settings = section.Settings == null ? null : $"{Folder}/{section.Name}/{section.Settings}",
            Lots = section.Name switch
            {
                "Coins" => Lots(ResourceType.Coins, ShopSections.CoinPacks, ResourceType.Gems),
                "Gems" => Lots(ResourceType.Gems, ShopSections.GemPacks, ResourceType.Coins),
                _ => null,
            },
        });
    }

    private static IEnumerable<object> Lots(ResourceType resource, Pack[] packs, ResourceType currency) => packs.Select((pack, i) => new
    {
        id = $"{resource}{i + 1}",
        DisplayName = $"resName_{resource}",
        LotContent = resource,
        Currency = currency,
        Amount = pack.Amount.ToString(),
        Price = pack.Price.ToString(),
        ItemImage = $"Shop/{resource}{i + 1}",
    });

    /// <summary>Creates the rules for restocking the free section.</summary>
    private static object Free() => new
    {
        _Timer = ShopSections.FreeHours,
        itemsBlock = new { Items = ShopSections.FreeItems.Select(f => new { f.Type, Amount = f.MaxPerCycle }) },
        lotConfig = ShopSections.FreeItems.Where(f => !f.Type.EndsWith("Res")).Select(f => new { f.Type, Amount = f.LotAmount }),
        resourceLotConfig = Amounts(ShopSections.CardsPerFreeLot),
        resourceSettings = "Meta/Resources",
        lotsInSection = ShopSections.FreeLotCount,
        shopSprites = "Shop/ShopSprites",
        priceTextLocalizationKey = "lbl_free",
    };

    /// <summary>Creates the settings with an arena's multipliers for the amounts in free shop items.</summary>
    private static object Multipliers(Arena arena) => new
    {
        _coinsMultiplier = Adverts.Multiplier(ResourceType.Coins, arena.Number),
        _gemsMultiplier = Adverts.Multiplier(ResourceType.Gems, arena.Number),
        _dustMultiplier = Adverts.Multiplier(ResourceType.Dust, arena.Number),
    };

    /// <summary>Creates the rules for restocking the section that sells upgrade cards.</summary>
    private static object Cards() => new
    {
        _Timer = ShopSections.CardHours,
        resourceSettings = "Meta/Resources",
        resourceLotConfig = Amounts(ShopSections.CardsPerLot),
        prices = UpgradeCosts.Rarities.Select(r => new
        {
            Rarity = r,
            ShopSections.LotPrice(r, 1).Currency,
            Prices = levels.Select(l => ShopSections.LotPrice(r, l).Price),
        }),
        blocks = Blocks(ShopSections.CardBlocks),
    };

    /// <summary>Creates the rules for restocking a section that sells customisation items.</summary>
    private static object CustomizationItems(RarityType[][] blocks) =>
        new { _Timer = ShopSections.CustomizationHours, blocks = Blocks(blocks), rarityLocalizationKey = "lbl_" };

    /// <summary>Creates the settings for the number of upgrade cards in a shop item, by rarity and level.</summary>
    private static object Amounts(Func<RarityType, int, int> amount) =>
        new { config = UpgradeCosts.Rarities.Select(r => new { Rarity = r, Amount = levels.Select(l => amount(r, l)) }) };

    private static object Blocks(RarityType[][] blocks) => blocks.Select(b => new { Block = b });
}
