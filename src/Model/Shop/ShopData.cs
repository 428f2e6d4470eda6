using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// What the shop offers at present and has offered before. A section that has never been reset is due at once. Sections that go through blocks of lots keep
/// their order and the place in it, -1 before the first.
/// </summary>
public sealed class ShopData
{
    /// <summary>False until <see cref="SetDefaultData"/>.</summary>
    public bool IsInited { get; set; }

    public List<ResourceLotData> SavedResourceShopLots { get; set; } = [];

    /// <summary>Cards that won't come again until all of their rarity have.</summary>
    public Dictionary<RarityType, List<ResourceType>> ShownResourceShopLots { get; set; } = [];

    public int ResourceSectionBlockIndex { get; set; } = -1;

    public List<int> ResourceLotsBlockSeq { get; set; } = [];

    public DateTime ResourceSectionLastReset { get; set; }

    /// <summary>Only in the first profiles, as <see cref="ShownCustomGemsShopLots"/>.</summary>
    public List<CustomizationLotData> SavedCustomGemsShopLots { get; set; } = [];

    public Dictionary<RarityType, List<SkinObject>> ShownCustomGemsShopLots { get; set; } = [];

    public List<SkinObject> ShownGemsShopSkins { get; set; } = [];

    public int CustomGemsSectionBlockIndex { get; set; } = -1;

    public List<int> CustomGemsLotsBlockSeq { get; set; } = [];

    public DateTime CustomizationGemsLastReset { get; set; }

    /// <summary>Only in the first profiles, as <see cref="ShownCustomDustShopLots"/>.</summary>
    public List<CustomizationLotData> SavedCustomDustShopLots { get; set; } = [];

    public Dictionary<RarityType, List<SkinObject>> ShownCustomDustShopLots { get; set; } = [];

    public List<SkinObject> ShownDustShopSkins { get; set; } = [];

    public int CustomDustSectionBlockIndex { get; set; } = -1;

    public List<int> CustomDustLotsBlockSeq { get; set; } = [];

    public DateTime CustomizationDustLastReset { get; set; }

    public List<FreeLotData> SavedFreeShopLots { get; set; } = [];

    /// <summary>By the kind of free lot, how much of its quota is used.</summary>
    public Dictionary<string, int> ShownFreeLots { get; set; } = [];

    public Dictionary<RarityType, List<ResourceType>> ShownResourceFreeLots { get; set; } = [];

    public DateTime FreeSectionLastReset { get; set; }

    /// <summary>Whether the player has looked at a section since its last reset. Nothing before he first could.</summary>
    public Dictionary<string, bool>? SeenSections { get; set; }

    /// <summary>One set of chests for each period, the present one on top.</summary>
    public Stack<ChestType[]> ChestSectionsStack { get; set; } = [];

    public DateTime ChestSectionLastReset { get; set; }

    public void SetDefaultData()
    {
        IsInited = true;
        SavedResourceShopLots = [];
        ShownResourceShopLots = [];
        SavedCustomGemsShopLots = [];
        ShownCustomGemsShopLots = [];
        ShownGemsShopSkins = [];
        SavedCustomDustShopLots = [];
        ShownCustomDustShopLots = [];
        ShownDustShopSkins = [];
        SavedFreeShopLots = [];
        ShownFreeLots = [];
        ShownResourceFreeLots = [];
        ChestSectionsStack = [];
        (ResourceSectionBlockIndex, ResourceLotsBlockSeq) = (-1, []);
        (CustomGemsSectionBlockIndex, CustomGemsLotsBlockSeq) = (-1, []);
        (CustomDustSectionBlockIndex, CustomDustLotsBlockSeq) = (-1, []);
        ResourceSectionLastReset = CustomizationGemsLastReset = CustomizationDustLastReset = FreeSectionLastReset = DateTime.MinValue;
    }

    /// <summary>Nobody sells what the game doesn't have. An order that ended before its place begins anew.</summary>
    public void NormalizeData()
    {
        var cards = SettingsProvider.GetResourceSettings().ResourceMap;
        SavedResourceShopLots.RemoveAll(lot => !cards.ContainsKey(lot.Resource));
        ShownGemsShopSkins.RemoveAll(static skin => !skin.Exists);
        ShownDustShopSkins.RemoveAll(static skin => !skin.Exists);
        if (ResourceSectionBlockIndex >= ResourceLotsBlockSeq.Count) (ResourceSectionBlockIndex, ResourceLotsBlockSeq) = (-1, []);
        if (CustomGemsSectionBlockIndex >= CustomGemsLotsBlockSeq.Count) (CustomGemsSectionBlockIndex, CustomGemsLotsBlockSeq) = (-1, []);
        if (CustomDustSectionBlockIndex >= CustomDustLotsBlockSeq.Count) (CustomDustSectionBlockIndex, CustomDustLotsBlockSeq) = (-1, []);
    }

    /// <summary>What was bought and shown is now remembered with each item.</summary>
    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        var shop = profile.ShopData;
        shop.ShownGemsShopSkins.AddRange(Migrate(shop.SavedCustomGemsShopLots, profile));
        Mark(shop.ShownCustomGemsShopLots, profile, state => state.WasShownInPreviousGemsShops = true);
        shop.ShownDustShopSkins.AddRange(Migrate(shop.SavedCustomDustShopLots, profile));
        Mark(shop.ShownCustomDustShopLots, profile, state => state.WasShownInPreviousDustShops = true);
    }

    /// <summary>Keys are no longer given away: a section that still does is made due.</summary>
    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        var shop = profile.ShopData;
        bool givesKeys = shop.SavedFreeShopLots.Exists(lot => lot.Type == nameof(ResourceType.Keys));
        if (givesKeys && !shop.FreeSectionLastReset.IsMinValue()) shop.FreeSectionLastReset -= TimeSpan.FromHours(SettingsProvider.GetFreeSectionSettings().Timer + 1);
    }

    private static SkinObject[] Migrate(List<CustomizationLotData> lots, ProfileData profile)
    {
        List<SkinObject> skins = [];
        foreach (var lot in lots)
        {
            if (lot.Customization?.MigrateFrom_0_to_1() is not { } skin) continue;
            skins.Add(skin);
            if (lot.IsBought && skin.GetCustomizationItemState(profile) is { } state) state.Bought = true;
        }
        return [.. skins];
    }

    private static void Mark(Dictionary<RarityType, List<SkinObject>> shown, ProfileData profile, Action<CustomizationItemState> mark)
    {
        foreach (var skin in shown.Values.SelectMany(skins => skins))
            if (skin.MigrateFrom_0_to_1().GetCustomizationItemState(profile) is { } state) mark(state);
    }
}

public sealed class ResourceLotData
{
    public ResourceType Resource { get; set; }

    public RarityType Rarity { get; set; }

    public bool IsBought { get; set; }
}

/// <summary>Only in the first profiles.</summary>
public sealed class CustomizationLotData
{
    public SkinObject? Customization { get; set; }

    public RarityType Rarity { get; set; }

    public bool IsBought { get; set; }
}

public sealed class FreeLotData
{
    public string Type { get; set; } = "";

    public bool IsClaimed { get; set; }

    /// <summary>Taken for free once; now an advert gives it again.</summary>
    public bool IsADSReward { get; set; }

    /// <summary>What it brings.</summary>
    public string LotContent { get; set; } = "";
}
