using Kelthorn.Progression;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// The shop section that sells upgrade cards. A card only returns after all other cards of its rarity that the player can use have been for
/// sale.
/// </summary>
internal sealed class CardStall(DynamicShopSection section, ResourcesSectionSettings settings) : TimedStall(section)
{
    public override bool HasAnyLots => Data.SavedResourceShopLots.Count > 0;

    protected override DateTime LastReset { get => Data.ResourceSectionLastReset; set => Data.ResourceSectionLastReset = value; }

    private ResourceSettings Resources => settings.ResourceSettings.Record;

    public override IReadOnlyList<ShopLot> GetLots() => [.. Data.SavedResourceShopLots.Select(Make)];

    private protected override void DrawLots()
    {
        (Data.ResourceSectionBlockIndex, Data.ResourceLotsBlockSeq) =
            FindNextBlock(Data.ResourceSectionBlockIndex, Data.ResourceLotsBlockSeq, settings.Blocks.Count);

        List<ResourceLotData> lots = [];
        foreach (var rarity in settings.Blocks[Data.ResourceLotsBlockSeq[Data.ResourceSectionBlockIndex]].Block)
        {
            if (!Data.ShownResourceShopLots.TryGetValue(rarity, out var shown))
                Data.ShownResourceShopLots[rarity] = shown = [];

            List<ResourceType> free = [.. Cards.Find(Resources, rarity).Except(lots.Select(static lot => lot.Resource))];
            List<ResourceType> cards = [.. free.Except(shown)];
            if (free.Count == 0) continue;
            if (cards.Count == 0)
            {
                shown.Clear();
                cards = free;
            }

            var card = cards.GetRandomElement();
            shown.Add(card);
            lots.Add(new() { Resource = card, Rarity = rarity });
        }

        lots.Shuffle();
        Data.SavedResourceShopLots = lots;
    }

    private ShopLot Make(ResourceLotData saved)
    {
        var price = settings.Prices.First(price => price.Rarity == saved.Rarity);
        return Cards.Make(saved.Resource, Resources, settings.ResourceLotConfig) with
        {
            Currency = price.Currency,
            Price = $"{Cards.AtLevel(price.Prices, Cards.GetLevel(saved.Resource))}",
            Sale = new LotSale(saved),
        };
    }

    private sealed record LotSale(ResourceLotData Saved) : ILotSale
    {
        public bool IsOpen => !Saved.IsBought && Data.SavedResourceShopLots.Contains(Saved) && Upgrade.IsWanted(Saved.Resource);

        public void Take() => Saved.IsBought = true;
    }
}
