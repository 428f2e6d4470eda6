namespace Kelthorn.Tools.Economy.Files;

internal static class ShopFiles
{
    private const string Folder = "Shop/Sections";

    private static readonly Rarity[] rarities = Enum.GetValues<Rarity>();
    private static readonly int[] levels = [.. Enumerable.Range(1, Dials.Levels)];

    /// <param name="Size">0: two rows of small lots, 1: one row of tall ones.</param>
    /// <param name="Settings">The file that says how lots are drawn, or null if they are always the same.</param>
    private sealed record Section(string Name, string Label, string Color, string Type, string? Settings = null, int Size = 0);

    /// <summary>In the order in which they stand.</summary>
    private static readonly Section[] sections =
    [
        new("Free", "free", "#F6C445", "Free", "FreeSectionSettings"),
        new("Resources", "materials", "#A5805C", "Any", "ResourcesSectionSettings"),
        new("Chests", "chests", "#C85263", "Any", "ChestSectionSettings", Size: 1),
        new("Dust", "dust", "#9B6BDB", "Any", "CustomizationDustSectionSettings"),
        new("Looks", "gems", "#3478B8", "Any", "CustomizationGemsSectionSettings"),
        new("Coins", "coins", "#F28A1E", "Coins"),
        new("Gems", "gemlots", "#63A6DA", "Gems"),
    ];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Shop/ShopSettings", new { sections = sections.Select(s => $"{Folder}/{s.Name}/Section"), offersIAPItems = OfferFiles.Lots }),
        .. sections.Select(s => ($"{Folder}/{s.Name}/Section", Describe(s))),
        ($"{Folder}/Free/FreeSectionSettings", Free()),
        .. Arena.All.Select(a => ($"{Folder}/Free/ArenaMultipliers/{a.Number}", Multipliers(a))),
        ($"{Folder}/Resources/ResourcesSectionSettings", Cards()),
        ($"{Folder}/Dust/CustomizationDustSectionSettings", Looks(Shop.DustBlocks)),
        ($"{Folder}/Looks/CustomizationGemsSectionSettings", Looks(Shop.GemsBlocks)),
        ($"{Folder}/Chests/ChestSectionSettings", new
        {
            _Timer = Shop.ChestHours,
            NumOfLotsInSection = 2,
            _Chests = Shop.Chests.Select(c => new { ChestSettings = $"Meta/Chests/{c}", AmountForRandom = 2 }),
            _ShopLotDefault = "Shop/ChestLot",
        }),
        ("Shop/ShopSprites", new
        {
            upgradeSprites = new[] { "Bow", "Arrows", "Quiver", "Shield", "Flag", "Force", "Heart" }
                .Select(i => new { Item = i, Image = $"Upgrades/{i}" }),
            resourceSprites = new[] { Resource.Coins, Resource.Gems, Resource.Dust }.Select(r => new { Resource = r, Image = $"Resources/{r}" }),
        }),
    ];

    private static object Describe(Section section) => Json.Typed(section.Settings == null ? "StaticShopSection" : "DynamicShopSection", new
    {
        section.Size,
        SectionType = section.Type,
        SectionName = $"lbl_section_{section.Label}",
        SectionColor = section.Color,
        FirstLotBackColor = section.Color,
        SecondLotBackColor = section.Color,
        Border = 28,
        settings = section.Settings == null ? null : $"{Folder}/{section.Name}/{section.Settings}",
        Lots = section.Name switch
        {
            "Coins" => Lots(Resource.Coins, Shop.Coins, Resource.Gems),
            "Gems" => Lots(Resource.Gems, Shop.Gems, Resource.Coins),
            _ => null,
        },
    });

    private static IEnumerable<object> Lots(Resource what, Pack[] packs, Resource currency) => packs.Select((pack, i) => new
    {
        id = $"{what}{i + 1}",
        DisplayName = $"resName_{what}",
        LotContent = what,
        Type = what == Resource.Coins ? "Coins" : "Resource",
        Currency = currency,
        Amount = pack.Amount.ToString(),
        Price = pack.Price.ToString(),
        ItemBackground = "Shop/Lot",
        ItemImage = $"Shop/{what}{i + 1}",
    });

    private static object Free() => new
    {
        _Timer = Shop.FreeHours,
        itemsBlock = new { Items = Shop.Free.Select(f => new { f.Type, Amount = f.Quota }) },
        lotConfig = Shop.Free.Where(f => !f.Type.EndsWith("Res")).Select(f => new { f.Type, Amount = f.Lot }),
        resourceLotConfig = Amounts(Shop.FreeCards),
        resourceSettings = "Meta/Resources",
        lotsInSection = Shop.FreeLots,
        shopSprites = "Shop/ShopSprites",
        backImage = "Shop/Lot",
        priceBackColor = "#F6C445",
        priceTextLocalizationKey = "lbl_free",
    };

    private static object Multipliers(Arena arena) => new
    {
        _coinsMultiplier = Adverts.Multiplier(Resource.Coins, arena.Number),
        _gemsMultiplier = Adverts.Multiplier(Resource.Gems, arena.Number),
        _expMultiplier = 1,
        _dustMultiplier = Adverts.Multiplier(Resource.Dust, arena.Number),
        _giftMultiplier = 1,
        _chestMultiplier = 1,
    };

    private static object Cards() => new
    {
        _Timer = Shop.CardHours,
        resourceSettings = "Meta/Resources",
        resourceLotConfig = Amounts(Shop.LotCards),
        backImage = "Shop/Lot",
        shopSprites = "Shop/ShopSprites",
        prices = rarities.Select(r => new { Rarity = r, Shop.LotPrice(r, 1).Currency, Prices = levels.Select(l => Shop.LotPrice(r, l).Price) }),
        blocks = Blocks(Shop.CardBlocks),
    };

    private static object Looks(Rarity[][] blocks) =>
        new { _Timer = Shop.LookHours, blocks = Blocks(blocks), backImage = "Shop/Lot", rarityLocalizationKey = "lbl_" };

    private static object Amounts(Func<Rarity, int, int> amount) =>
        new { config = rarities.Select(r => new { Rarity = r, Amount = levels.Select(l => amount(r, l)) }) };

    private static object Blocks(Rarity[][] blocks) => blocks.Select(b => new { Block = b });
}
