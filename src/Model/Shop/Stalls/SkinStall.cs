using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// A shop section that sells customisation items that the player doesn't own. An item doesn't return until all others of its rarity have
/// been for sale.
/// </summary>
internal abstract class SkinStall(DynamicShopSection section, IReadOnlyList<RarityContainer> blocks, string rarityKey) : TimedStall(section)
{
    private static readonly CustomizeItemType[] kinds =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker];

    public override bool HasAnyLots => ItemsForSale.Count > 0;

    /// <summary>Items currently for sale in this section.</summary>
    protected abstract List<SkinObject> ItemsForSale { get; }

    /// <summary>Items for sale in the other customisation section. One of the two sections takes dust, and the other takes gems.</summary>
    protected abstract List<SkinObject> ItemsForSaleElsewhere { get; }

    /// <summary>Index of the current rarity combination, and the shuffled order that the index refers to.</summary>
    protected abstract (int Index, List<int> Order) Block { get; set; }

    protected abstract ResourceType Currency { get; }

    public override IReadOnlyList<ShopLot> GetLots() => [.. ItemsForSale.Select(CreateLot)];

    protected abstract int GetPrice(CustomizationItemSettings kind, RarityType rarity);

    /// <summary>Whether an item has already been for sale in this section. Reset once all items of its rarity have been for sale.</summary>
    protected abstract bool WasForSale(CustomizationItemState item);

    protected abstract void SetWasForSale(CustomizationItemState item, bool wasForSale);

    private protected override void PickLots()
    {
        Block = FindNextBlock(Block.Index, Block.Order, blocks.Count);
        var forSale = kinds.SelectMany(static kind => CustomizationItemSettings.Of(kind).GetItems())
            .Where(static item => item is { LockedCode: "", BaseState.Unlocked: false })
            .GroupBy(static item => item.Rarity, static item => item.BaseState!)
            .ToDictionary(static rarity => rarity.Key, static rarity => rarity.ToList());

        ItemsForSale.Clear();
        foreach (var rarity in blocks[Block.Order[Block.Index]].Block)
        {
            if (!forSale.TryGetValue(rarity, out var items)) continue;
            if (items.TrueForAll(WasForSale))
            {
                foreach (var item in items) SetWasForSale(item, false);
            }

            // Skip items that have the same number as an item in the other section, even if they are of a different kind.
            var candidates = items.FindAll(item =>
                !WasForSale(item)
                && !ItemsForSale.Contains(new(item.CustomizationItemType, item.Type))
                && !ItemsForSaleElsewhere.Exists(shown => shown.SkinNum == item.Type));

            if (candidates.GetRandomElement() is not { } next) continue;
            SetWasForSale(next, true);
            ItemsForSale.Add(new(next.CustomizationItemType, next.Type));
        }

        ItemsForSale.Shuffle();
    }

    private ShopLot CreateLot(SkinObject skin)
    {
        var item = skin.GetData();
        return new()
        {
            Id = item.Name,
            DisplayName = item.LocalizationKey,
            LotContent = item.Name,
            Currency = $"{Currency}",
            Amount = "",
            Price = $"{GetPrice(CustomizationItemSettings.Of(skin.SkinType), item.Rarity)}",
            ItemImage = item.Sprite,
            AdditionalText = $"{rarityKey}{item.Rarity}_{item.CustomizationItemType}",
            Skin = skin,
            Sale = new LotSale(this, skin),
        };
    }

    private sealed record LotSale(SkinStall Stall, SkinObject Skin) : ILotSale
    {
        public bool IsOpen => Skin.GetCustomizationItemState(ProfileManager.Profile) is { Unlocked: false } && Stall.ItemsForSale.Contains(Skin);

        public void Take() => Skin.GetCustomizationItemState(ProfileManager.Profile)!.Bought = true;
    }
}

/// <summary>The shop section that sells customisation items for dust.</summary>
internal sealed class DustStall(DynamicShopSection section, CustomizationDustSectionSettings settings)
    : SkinStall(section, settings.Blocks, settings.RarityLocalizationKey)
{
    protected override DateTime LastReset { get => Data.CustomizationDustLastReset; set => Data.CustomizationDustLastReset = value; }

    protected override List<SkinObject> ItemsForSale => Data.ShownDustShopSkins;

    protected override List<SkinObject> ItemsForSaleElsewhere => Data.ShownGemsShopSkins;

    protected override (int Index, List<int> Order) Block
    {
        get => (Data.CustomDustSectionBlockIndex, Data.CustomDustLotsBlockSeq);
        set => (Data.CustomDustSectionBlockIndex, Data.CustomDustLotsBlockSeq) = value;
    }

    protected override ResourceType Currency => ResourceType.Dust;

    protected override int GetPrice(CustomizationItemSettings kind, RarityType rarity) => kind.DustPricesBuy[(int)rarity];

    protected override bool WasForSale(CustomizationItemState item) => item.WasShownInPreviousDustShops;

    protected override void SetWasForSale(CustomizationItemState item, bool wasForSale) => item.WasShownInPreviousDustShops = wasForSale;
}

/// <summary>The shop section that sells customisation items for gems.</summary>
internal sealed class GemsStall(DynamicShopSection section, CustomizationGemsSectionSettings settings)
    : SkinStall(section, settings.Blocks, settings.RarityLocalizationKey)
{
    protected override DateTime LastReset { get => Data.CustomizationGemsLastReset; set => Data.CustomizationGemsLastReset = value; }

    protected override List<SkinObject> ItemsForSale => Data.ShownGemsShopSkins;

    protected override List<SkinObject> ItemsForSaleElsewhere => Data.ShownDustShopSkins;

    protected override (int Index, List<int> Order) Block
    {
        get => (Data.CustomGemsSectionBlockIndex, Data.CustomGemsLotsBlockSeq);
        set => (Data.CustomGemsSectionBlockIndex, Data.CustomGemsLotsBlockSeq) = value;
    }

    protected override ResourceType Currency => ResourceType.Gems;

    protected override int GetPrice(CustomizationItemSettings kind, RarityType rarity) => kind.GemsPricesBuy[(int)rarity];

    protected override bool WasForSale(CustomizationItemState item) => item.WasShownInPreviousGemsShops;

    protected override void SetWasForSale(CustomizationItemState item, bool wasForSale) => item.WasShownInPreviousGemsShops = wasForSale;
}
