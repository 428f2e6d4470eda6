using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Current and previous shop items, as saved in the profile. A section that has never been restocked is due for a restock immediately.
/// </summary>
public sealed class ShopData
{
    /// <summary>Whether <see cref="SetDefaultData"/> has been called.</summary>
    public bool IsInited { get; set; }

    /// <summary>Upgrade cards that are currently for sale.</summary>
    public List<ResourceLotData> SavedResourceShopLots { get; set; } = [];

    /// <summary>
    /// Upgrade cards that have already been for sale, by rarity. They return once all others of their rarity have been for sale.
    /// </summary>
    public Dictionary<RarityType, List<ResourceType>> ShownResourceShopLots { get; set; } = [];

    /// <summary>Index of the current entry in <see cref="ResourceLotsBlockSeq"/>, or -1 before the first one.</summary>
    public int ResourceSectionBlockIndex { get; set; } = -1;

    /// <summary>Shuffled indices of the <see cref="ResourcesSectionSettings.Blocks"/>. Each restock uses the next one.</summary>
    public List<int> ResourceLotsBlockSeq { get; set; } = [];

    public DateTime ResourceSectionLastReset { get; set; }

    /// <summary>
    /// Legacy list of the customisation items on sale for gems, from the first version of the profile. Replaced by
    /// <see cref="ShownGemsShopSkins"/>.
    /// </summary>
    public List<CustomizationLotData> SavedCustomGemsShopLots { get; set; } = [];

    /// <summary>
    /// Legacy list of the customisation items that had already been on sale for gems, from the first version of the profile. Replaced by
    /// <see cref="CustomizationItemState.WasShownInPreviousGemsShops"/>.
    /// </summary>
    public Dictionary<RarityType, List<SkinObject>> ShownCustomGemsShopLots { get; set; } = [];

    /// <summary>Customisation items that the player can currently buy with gems.</summary>
    public List<SkinObject> ShownGemsShopSkins { get; set; } = [];

    /// <summary>Index of the current entry in <see cref="CustomGemsLotsBlockSeq"/>, or -1 before the first one.</summary>
    public int CustomGemsSectionBlockIndex { get; set; } = -1;

    /// <summary>Shuffled indices of the <see cref="CustomizationGemsSectionSettings.Blocks"/>. Each restock uses the next one.</summary>
    public List<int> CustomGemsLotsBlockSeq { get; set; } = [];

    public DateTime CustomizationGemsLastReset { get; set; }

    /// <summary>
    /// Legacy list of the customisation items on sale for dust, from the first version of the profile. Replaced by
    /// <see cref="ShownDustShopSkins"/>.
    /// </summary>
    public List<CustomizationLotData> SavedCustomDustShopLots { get; set; } = [];

    /// <summary>
    /// Legacy list of the customisation items that had already been on sale for dust, from the first version of the profile. Replaced by
    /// <see cref="CustomizationItemState.WasShownInPreviousDustShops"/>.
    /// </summary>
    public Dictionary<RarityType, List<SkinObject>> ShownCustomDustShopLots { get; set; } = [];

    /// <summary>Customisation items that the player can currently buy with dust.</summary>
    public List<SkinObject> ShownDustShopSkins { get; set; } = [];

    /// <summary>Index of the current entry in <see cref="CustomDustLotsBlockSeq"/>, or -1 before the first one.</summary>
    public int CustomDustSectionBlockIndex { get; set; } = -1;

    /// <summary>Shuffled indices of the <see cref="CustomizationDustSectionSettings.Blocks"/>. Each restock uses the next one.</summary>
    public List<int> CustomDustLotsBlockSeq { get; set; } = [];

    public DateTime CustomizationDustLastReset { get; set; }

    public List<FreeLotData> SavedFreeShopLots { get; set; } = [];

    /// <summary>Amount of each free reward offered so far, by reward type. Cleared when the quotas of all types are used up.</summary>
    public Dictionary<string, int> ShownFreeLots { get; set; } = [];

    /// <summary>
    /// Upgrade cards that have already been offered for free, by rarity. Cleared together with <see cref="ShownFreeLots"/>.
    /// </summary>
    public Dictionary<RarityType, List<ResourceType>> ShownResourceFreeLots { get; set; } = [];

    public DateTime FreeSectionLastReset { get; set; }

    /// <summary>
    /// Whether the player has looked at each section since it was last restocked, by section name. Null if nothing has been recorded yet.
    /// </summary>
    public Dictionary<string, bool>? SeenSections { get; set; }

    /// <summary>
    /// Planned chests, with one array per restock. The array at the top of the stack contains the chests that are currently for sale.
    /// </summary>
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

        ResourceSectionBlockIndex = -1;
        ResourceLotsBlockSeq = [];
        CustomGemsSectionBlockIndex = -1;
        CustomGemsLotsBlockSeq = [];
        CustomDustSectionBlockIndex = -1;
        CustomDustLotsBlockSeq = [];

        ResourceSectionLastReset = CustomizationGemsLastReset = CustomizationDustLastReset = FreeSectionLastReset = DateTime.MinValue;
    }

    /// <summary>
    /// Removes items that this version of the game doesn't have, and resets the sequences of rarity combinations whose index is out of
    /// range.
    /// </summary>
    public void NormalizeData()
    {
        var cards = SettingsProvider.GetResourceSettings().ResourceMap;
        SavedResourceShopLots.RemoveAll(lot => !cards.ContainsKey(lot.Resource));
        ShownGemsShopSkins.RemoveAll(static skin => !skin.Exists);
        ShownDustShopSkins.RemoveAll(static skin => !skin.Exists);

        if (ResourceSectionBlockIndex >= ResourceLotsBlockSeq.Count)
        {
            ResourceSectionBlockIndex = -1;
            ResourceLotsBlockSeq = [];
        }
        if (CustomGemsSectionBlockIndex >= CustomGemsLotsBlockSeq.Count)
        {
            CustomGemsSectionBlockIndex = -1;
            CustomGemsLotsBlockSeq = [];
        }
        if (CustomDustSectionBlockIndex >= CustomDustLotsBlockSeq.Count)
        {
            CustomDustSectionBlockIndex = -1;
            CustomDustLotsBlockSeq = [];
        }
    }

    /// <summary>Moves the flags for bought and previously offered items from the shop to the items themselves.</summary>
    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        var shop = profile.ShopData;
        shop.ShownGemsShopSkins.AddRange(Migrate(shop.SavedCustomGemsShopLots, profile));
        UpdateItemStates(shop.ShownCustomGemsShopLots, profile, state => state.WasShownInPreviousGemsShops = true);
        shop.ShownDustShopSkins.AddRange(Migrate(shop.SavedCustomDustShopLots, profile));
        UpdateItemStates(shop.ShownCustomDustShopLots, profile, state => state.WasShownInPreviousDustShops = true);
    }

    /// <summary>Makes the section with free rewards due for a restock if it still contains keys, which are no longer given away.</summary>
    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        var shop = profile.ShopData;
        bool givesKeys = shop.SavedFreeShopLots.Exists(lot => lot.Type == nameof(ResourceType.Keys));
        if (givesKeys && !shop.FreeSectionLastReset.IsMinValue())
            shop.FreeSectionLastReset -= TimeSpan.FromHours(SettingsProvider.GetFreeSectionSettings().Timer + 1);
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

    private static void UpdateItemStates(Dictionary<RarityType, List<SkinObject>> shownItems, ProfileData profile, Action<CustomizationItemState> update)
    {
        foreach (var skin in shownItems.Values.SelectMany(skins => skins))
            if (skin.MigrateFrom_0_to_1().GetCustomizationItemState(profile) is { } state) update(state);
    }
}

/// <summary>An upgrade card for sale in the shop, as saved in the profile.</summary>
public sealed class ResourceLotData
{
    public ResourceType Resource { get; set; }

    public RarityType Rarity { get; set; }

    public bool IsBought { get; set; }
}

/// <summary>A customisation item for sale in the shop, as saved in the first version of the profile.</summary>
public sealed class CustomizationLotData
{
    public SkinObject? Customization { get; set; }

    public RarityType Rarity { get; set; }

    public bool IsBought { get; set; }
}

/// <summary>A free shop item, as saved in the profile. The player can claim it a second time by watching an advert.</summary>
public sealed class FreeLotData
{
    /// <summary>Reward type, as in <see cref="FreeItem.Type"/>: a resource, a chest, a gift, or a rarity of upgrade cards.</summary>
    public string Type { get; set; } = "";

    public bool IsClaimed { get; set; }

    /// <summary>Whether the player has claimed the item for free and now has to watch an advert to get it again.</summary>
    public bool IsADSReward { get; set; }

    /// <summary>Name of the resource, chest or gift that the player receives.</summary>
    public string LotContent { get; set; } = "";
}
