/*
 * Sells one upgrade card for each rarity in the current block. A restock reaches PickLots through
 * TimedStall.UpdateLots and stores only card and rarity in the shared shop data. GetLots rebuilds
 * the shop items from those entries on each call, so amount and price follow the equipment's
 * current level.
 */
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// The shop section that sells upgrade cards. A card doesn't return until all other usable cards of its rarity have been for sale.
/// </summary>
internal sealed class CardStall(DynamicShopSection section, ResourcesSectionSettings settings) : TimedStall(section)
{
    /// <summary>
    /// Bought cards still count, because a purchase only flags the saved entry and leaves it in the
    /// list.
    /// </summary>
    public override bool HasAnyLots => Data.SavedResourceShopLots.Count > 0;

    protected override DateTime LastReset { get => Data.ResourceSectionLastReset; set => Data.ResourceSectionLastReset = value; }

    private ResourceSettings Resources => settings.ResourceSettings.Record;

    public override IReadOnlyList<ShopLot> GetLots() => [.. Data.SavedResourceShopLots.Select(CreateLot)];

    private protected override void PickLots()
    {
        (Data.ResourceSectionBlockIndex, Data.ResourceLotsBlockSeq) =
            FindNextBlock(Data.ResourceSectionBlockIndex, Data.ResourceLotsBlockSeq, settings.Blocks.Count);

        List<ResourceLotData> lots = [];
        foreach (var rarity in settings.Blocks[Data.ResourceLotsBlockSeq[Data.ResourceSectionBlockIndex]].Block)
        {
            if (!Data.ShownResourceShopLots.TryGetValue(rarity, out var shownCards))
                Data.ShownResourceShopLots[rarity] = shownCards = [];

            // Leaving out cards already picked in this restock keeps a block that lists a rarity
            // twice from selling the same card twice.
            List<ResourceType> usableCards = [.. Cards.FindUsable(Resources, rarity).Except(lots.Select(static lot => lot.Resource))];
            List<ResourceType> candidates = [.. usableCards.Except(shownCards)];
            // Without a usable card the slot is dropped, so the section can end up smaller or
            // empty. Checking this before the reset below keeps the rarity's history.
            if (usableCards.Count == 0) continue;
            if (candidates.Count == 0)
            {
                // This also forgets cards picked moments ago. With A and B usable and A shown, the
                // first slot takes B, then the second clears the history and takes A, so B may
                // return at the next restock.
                shownCards.Clear();
                candidates = usableCards;
            }

            var card = candidates.GetRandomElement();
            shownCards.Add(card);
            lots.Add(new() { Resource = card, Rarity = rarity });
        }

        lots.Shuffle();
        Data.SavedResourceShopLots = lots;
    }

    private ShopLot CreateLot(ResourceLotData saved)
    {
        // First throws if the settings have no price for the saved rarity.
        var price = settings.Prices.First(price => price.Rarity == saved.Rarity);
        return Cards.CreateLot(saved.Resource, Resources, settings.ResourceLotConfig) with
        {
            Currency = price.Currency,
            Price = $"{Cards.AtLevel(price.Prices, Cards.GetLevel(saved.Resource))}",
            Sale = new LotSale(saved),
        };
    }

    private sealed record LotSale(ResourceLotData Saved) : ILotSale
    {
        /// <summary>
        /// A lot held since before a restock closes once its entry has left the list, and a card
        /// closes when its equipment reaches the maximum level.
        /// </summary>
        public bool IsOpen => !Saved.IsBought && Data.SavedResourceShopLots.Contains(Saved) && Upgrade.IsUsable(Saved.Resource);

        public void Take() => Saved.IsBought = true;
    }
}
