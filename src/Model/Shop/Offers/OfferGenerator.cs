using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Generates offers, which are bundles sold at a special price. The <see cref="SpendingProfile"/> stores everything that later offers
/// depend on.
/// </summary>
public static class OfferGenerator
{
    /// <summary>Coin amounts in random offers are multiples of this number.</summary>
    private const int CoinStep = 10;

    private static InGameOfferManagerSettings Settings => SettingsProvider.GetInGameOfferManagerSettings();

    private static SpendingProfile Spending => ProfileManager.Profile.SpendingProfile;

    /// <summary>
    /// Creates the offer that follows the current one, or the first offer of the new spending tier if the player has moved to another
    /// <see cref="SpendingCascade"/>. Returns null if there is no current offer, if it hasn't ended, or if no offer follows it.
    /// </summary>
    public static OfferRuntimeData? GenerateBasicOffer()
    {
        if (Spending.currentBasicOffer is not { } previousOffer || previousOffer.State == OfferState.Alive)
        {
            GameLogger.LogError("Can't create the next basic offer, because the current one is missing or hasn't ended.", LogChannel.InGameOffers);
            return null;
        }

        string next = Spending.GetCurrentPlayerCascade().FirstOffer;
        if (Spending.generatorState == GeneratorState.UseCascades)
        {
            next = Spending.GetNextPlayerCascade().FirstOffer;
        }
        else if (Settings.GetOfferMetadata(previousOffer.metadataId) is { } metadata)
        {
            next = previousOffer.State == OfferState.Purchased
                ? metadata.IfBoughtNextAbstractOfferMetadata
                : metadata.IfNotBoughtNextAbstractOfferMetadata;
        }
        Spending.generatorState = GeneratorState.UseLinks;
        return Settings.GetOfferMetadata(next) is BasicOfferMetadata basic ? GenerateBasicOfferFromMetadata(basic) : null;
    }

    public static OfferRuntimeData GenerateBasicOfferFromMetadata(BasicOfferMetadata metadata)
    {
        var cascade = Settings.GetCascade(metadata.Cascade)!;
        var previousOffer = Spending.currentBasicOffer;
        var lot = SettingsProvider.GetShopSettings().FindOfferLot(cascade.PossiblePurchases.GetRandomElement()!)!;

        int multiplierPool = PickMultiplierPool(cascade, previousOffer);
        var durationPool = DurationPool.Short;
        var delayPool = DelayPool.Short;
        if (previousOffer is not null)
        {
            if (KeepsPool() == (previousOffer.durationPool == DurationPool.Long)) durationPool = DurationPool.Long;
            if (KeepsPool() == (previousOffer.delayPool == DelayPool.Long)) delayPool = DelayPool.Long;
        }

        var contents = DrawContents(cascade, lot.Price * cascade.AvailableMultiplierPools[multiplierPool].GetRandomElement());
        return new()
        {
            metadataId = metadata.Id,
            mainResource = contents[0],
            secondaryResources = contents[1..],
            created = TimeManager.UtcNow,
            duration = (durationPool == DurationPool.Long ? Settings.DurationsLong : Settings.DurationsShort).GetRandomElement(),
            durationPool = durationPool,
            delay = (delayPool == DelayPool.Long ? Settings.DelaysLong : Settings.DelaysShort).GetRandomElement(),
            delayPool = delayPool,
            productId = lot.Product,
            price = lot.Price,
            lastUsedMultiplierPool = multiplierPool,
            caption = TakeOfferCaption(),
        };
    }

    public static OfferRuntimeData CreateSpecialOffer(SpecialOfferMetadata metadata) => new()
    {
        metadataId = metadata.Id,
        mainResource = OfferResourceData.Of(metadata.MainResource),
        secondaryResources = [.. metadata.SecondaryResources.Select(static resource => OfferResourceData.Of(resource))],
        bows = [.. metadata.Bows],
        hatsNew = [.. metadata.Hats],
        glasses = [.. metadata.Glasses],
        beards = [.. metadata.Beards],
        stickers = [.. metadata.Stickers],
        created = TimeManager.UtcNow,
        endless = metadata.Endless,
        duration = metadata.Duration,
        durationPool = DurationPool.Short,
        delay = metadata.Delay,
        delayPool = DelayPool.Short,
        productId = metadata.PurchaseData,
        price = SettingsProvider.GetShopSettings().FindOfferLot(metadata.PurchaseData)!.Price,
        caption = metadata.OfferCaption,
    };

    /// <summary>
    /// Returns the index in <see cref="SpendingCascade.AvailableMultiplierPools"/> for the next offer. This is the first pool after a
    /// purchase or in a new spending tier. Otherwise, it is the same pool as for the previous offer, or the one after it.
    /// </summary>
    private static int PickMultiplierPool(SpendingCascade cascade, OfferRuntimeData? previousOffer)
    {
        if (previousOffer is null || previousOffer.State == OfferState.Purchased) return 0;
        if (Settings.GetOfferMetadata(previousOffer.metadataId) is not BasicOfferMetadata last || last.Cascade != cascade.Id)
            return 0;
        int next = previousOffer.lastUsedMultiplierPool + (Rnd.Chance(cascade.ChanceOfSameMultiplierPool) ? 0 : 1);
        return Math.Min(next, cascade.AvailableMultiplierPools.Count - 1);
    }

    private static bool KeepsPool() => Rnd.Chance(Settings.ChanceOfSamePool);

    /// <summary>
    /// Picks random contents for an offer: a main item, followed by secondary items. Excludes items whose smallest possible amount is worth
    /// more than their share of the total value.
    /// </summary>
    /// <param name="cascade">Spending tier that defines the possible contents.</param>
    /// <param name="totalValue">Total value of the contents, in gems.</param>
    private static List<OfferResourceData> DrawContents(SpendingCascade cascade, float totalValue)
    {
        var converter = SettingsProvider.GetInGameCurrencyConverterSettings();
        var shares = cascade.RewardDistributionPools.GetRandomElement();
        List<OfferResourceType> available = [.. cascade.AvailableResources.Where(static type => type.IsUseful())];
        var main = available.FindAll(type => GetStepValue(type) <= totalValue * shares.MainRewardRatio).GetRandomElement();
        available.Remove(main);

        int secondaryCount = Settings.SecondaryPlaces.GetRandomElement();
        available.RemoveAll(type => GetStepValue(type) > totalValue * shares.SecondaryRewardsRatio / secondaryCount);
        available.Shuffle();

        // Items with the largest steps come first, so that the others can compensate for their rounding errors.
        OfferResourceType[] others = [.. available.Take(secondaryCount).OrderByDescending(GetStepValue)];
        List<OfferResourceData> contents = [];
        float remainingValue = totalValue;
        AddItem(main, others.Length == 0 ? totalValue : totalValue * shares.MainRewardRatio);
        for (int i = 0; i < others.Length; i++) AddItem(others[i], remainingValue / (others.Length - i));
        return contents;

        // Returns the value of the smallest possible amount, in gems.
        float GetStepValue(OfferResourceType type) => converter.ResourceToGems(type, type == OfferResourceType.Coins ? CoinStep : 1);

        void AddItem(OfferResourceType type, float share)
        {
            int step = type == OfferResourceType.Coins ? CoinStep : 1;
            int count = step * Math.Max(1, (int)MathF.Round(share / GetStepValue(type)));
            contents.Add(new() { resType = type, count = count });
            remainingValue -= converter.ResourceToGems(type, count);
        }
    }

    /// <summary>Picks a random offer title. A title isn't reused until all others have been used.</summary>
    private static string TakeOfferCaption()
    {
        if (Spending.unusedOfferCaptions.Count == 0) Spending.unusedOfferCaptions.AddRange(Settings.OfferCaptions);
        string caption = Spending.unusedOfferCaptions.GetRandomElement()!;
        Spending.unusedOfferCaptions.Remove(caption);
        return caption;
    }
}
