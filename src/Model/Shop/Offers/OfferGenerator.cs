using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Puts offers together. What it has to remember is in the <see cref="SpendingProfile"/>.</summary>
public static class OfferGenerator
{
    /// <summary>Heaps of coins are round numbers.</summary>
    private const int CoinStep = 10;

    private static InGameOfferManagerSettings Settings => SettingsProvider.GetInGameOfferManagerSettings();

    private static SpendingProfile Spending => ProfileManager.Profile.SpendingProfile;

    /// <summary>The one that follows the present one, or begins the chain of another cascade. Null if the present one isn't over.</summary>
    public static OfferRuntimeData? GenerateBasicOffer()
    {
        if (Spending.currentBasicOffer is not { } former || former.State == OfferState.Alive)
        {
            GameLogger.LogError("There is no basic offer that another one could follow.", LogChannel.InGameOffers);
            return null;
        }
        string next = Spending.GetCurrentPlayerCascade().FirstOffer;
        if (Spending.generatorState == GeneratorState.UseCascades) next = Spending.GetNextPlayerCascade().FirstOffer;
        else if (Settings.GetOfferMetadata(former.metadataId) is { } metadata)
            next = former.State == OfferState.Purchased ? metadata.IfBoughtNextAbstractOfferMetadata : metadata.IfNotBoughtNextAbstractOfferMetadata;
        Spending.generatorState = GeneratorState.UseLinks;
        return Settings.GetOfferMetadata(next) is BasicOfferMetadata basic ? GenerateBasicOfferFromMetadata(basic) : null;
    }

    public static OfferRuntimeData GenerateBasicOfferFromMetadata(BasicOfferMetadata metadata)
    {
        var cascade = Settings.GetCascade(metadata.Cascade)!;
        var former = Spending.currentBasicOffer;
        var lot = SettingsProvider.GetShopSettings().FindOfferLot(cascade.PossiblePurchases.GetRandomElement()!)!;
        int multipliers = PickMultiplierPool(cascade, former);
        var (durations, delays) = (DurationPool.Short, DelayPool.Short);
        if (former is not null)
        {
            if (KeepsPool() == (former.durationPool == DurationPool.Long)) durations = DurationPool.Long;
            if (KeepsPool() == (former.delayPool == DelayPool.Long)) delays = DelayPool.Long;
        }
        var contents = Draw(cascade, lot.Price * cascade.AvailableMultiplierPools[multipliers].GetRandomElement());
        return new()
        {
            metadataId = metadata.Id,
            mainResource = contents[0],
            secondaryResources = contents[1..],
            created = TimeManager.UtcNow,
            duration = (durations == DurationPool.Long ? Settings.DurationsLong : Settings.DurationsShort).GetRandomElement(),
            durationPool = durations,
            delay = (delays == DelayPool.Long ? Settings.DelaysLong : Settings.DelaysShort).GetRandomElement(),
            delayPool = delays,
            productId = lot.Product,
            price = lot.Price,
            lastUsedMultiplierPool = multipliers,
            caption = TakeOfferCaption(),
        };
    }

    public static OfferRuntimeData CreateSpecialOffer(SpecialOfferMetadata metadata) => new()
    {
        metadataId = metadata.Id,
        mainResource = OfferResourceData.Of(metadata.MainResource),
        secondaryResources = [.. metadata.SecondaryResources.Select(static thing => OfferResourceData.Of(thing))],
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

    /// <summary>Who buys begins anew with the first pool, as who comes from another cascade.</summary>
    private static int PickMultiplierPool(SpendingCascade cascade, OfferRuntimeData? former)
    {
        if (former is null || former.State == OfferState.Purchased || Settings.GetOfferMetadata(former.metadataId) is not BasicOfferMetadata last || last.Cascade != cascade.Id) return 0;
        int next = former.lastUsedMultiplierPool + (Rnd.Chance(cascade.ChanceOfSameMultiplierPool) ? 0 : 1);
        return Math.Min(next, cascade.AvailableMultiplierPools.Count - 1);
    }

    private static bool KeepsPool() => Rnd.Chance(Settings.ChanceOfSamePool);

    /// <summary>The main thing and others that are together worth so many gems. Nothing is among them of which a single one would be worth more than its share.</summary>
    private static List<OfferResourceData> Draw(SpendingCascade cascade, float worth)
    {
        var converter = SettingsProvider.GetInGameCurrencyConverterSettings();
        var shares = cascade.RewardDistributionPools.GetRandomElement();
        List<OfferResourceType> available = [.. cascade.AvailableResources.Where(static type => type.IsWanted())];
        var main = available.FindAll(type => StepOf(type) <= worth * shares.MainRewardRatio).GetRandomElement();
        available.Remove(main);
        int places = Settings.SecondaryPlaces.GetRandomElement();
        available.RemoveAll(type => StepOf(type) > worth * shares.SecondaryRewardsRatio / places);
        available.Shuffle();
        // What can be divided least comes first, and the others make up for it.
        OfferResourceType[] others = [.. available.Take(places).OrderByDescending(StepOf)];
        List<OfferResourceData> contents = [];
        float left = worth;
        Put(main, others.Length == 0 ? worth : worth * shares.MainRewardRatio);
        for (int i = 0; i < others.Length; i++) Put(others[i], left / (others.Length - i));
        return contents;

        float StepOf(OfferResourceType type) => converter.ResourceToGems(type, type == OfferResourceType.Coins ? CoinStep : 1);

        void Put(OfferResourceType type, float share)
        {
            int step = type == OfferResourceType.Coins ? CoinStep : 1, count = step * Math.Max(1, (int)MathF.Round(share / StepOf(type)));
            contents.Add(new() { resType = type, count = count });
            left -= converter.ResourceToGems(type, count);
        }
    }

    /// <summary>None comes twice in a round.</summary>
    private static string TakeOfferCaption()
    {
        if (Spending.unusedOfferCaptions.Count == 0) Spending.unusedOfferCaptions.AddRange(Settings.OfferCaptions);
        string caption = Spending.unusedOfferCaptions.GetRandomElement()!;
        Spending.unusedOfferCaptions.Remove(caption);
        return caption;
    }
}
