using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>Which offers there are, and what new ones are put together from. Prices are in what the <see cref="IStore"/> takes: gems.</summary>
public sealed record InGameOfferManagerSettings : SettingsRecord, IValidatable
{
    /// <summary>From those who spend little to those who spend most.</summary>
    [MinLength(1)] public required IReadOnlyList<SpendingCascade> Cascades { get; init; }

    /// <summary>Every player's first offer is one of these.</summary>
    [MinLength(1)] public required IReadOnlyList<SpecialOfferMetadata> FirstPayAbilityCheckOffers { get; init; }

    public required IReadOnlyList<BasicOfferMetadata> BasicOffers { get; init; }

    /// <summary>Beside the others, each once.</summary>
    public required IReadOnlyList<SpecialOfferMetadata> SpecialOffers { get; init; }

    /// <summary>How many things there can be beside the main one.</summary>
    [MinLength(1)] public required IReadOnlyList<int> SecondaryPlaces { get; init; }

    /// <summary>Hours that an offer stays.</summary>
    [MinLength(1)] public required IReadOnlyList<float> DurationsShort { get; init; }

    [MinLength(1)] public required IReadOnlyList<float> DurationsLong { get; init; }

    /// <summary>Hours without one after it.</summary>
    [MinLength(1)] public required IReadOnlyList<float> DelaysShort { get; init; }

    [MinLength(1)] public required IReadOnlyList<float> DelaysLong { get; init; }

    /// <summary>That the next offer's duration, or delay, is short or long as this one's.</summary>
    [Range(0.0, 1.0)] public required float ChanceOfSamePool { get; init; }

    /// <summary>Days of play after which more spending counts.</summary>
    [Range(1, 365)] public required int UpgradeCheckPeriodDays { get; init; }

    /// <summary>Days of play over which spending is added up.</summary>
    [Range(1, 365)] public required int DowngradeCheckPeriodDays { get; init; }

    /// <summary>Titles that fit whatever is inside.</summary>
    [TextKey, MinLength(1)] public required IReadOnlyList<string> OfferCaptions { get; init; }

    private IEnumerable<AbstractOfferMetadata> All => [.. BasicOffers, .. SpecialOffers, .. FirstPayAbilityCheckOffers];

    /// <summary>Of whoever has spent so much within the period.</summary>
    public SpendingCascade GetCascade(float spent) => Cascades.FirstOrDefault(cascade => spent <= cascade.MaxAmount) ?? Cascades[^1];

    public SpendingCascade? GetCascade(string id) => Cascades.FirstOrDefault(cascade => cascade.Id == id);

    /// <summary>Null for what a saved game knows and this version doesn't.</summary>
    public AbstractOfferMetadata? GetOfferMetadata(string id) => All.FirstOrDefault(offer => offer.Id == id);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Cascades.Zip(Cascades.Skip(1)).All(static pair => pair.First.MaxAmount < (pair.Second.MaxAmount ?? float.MaxValue))) yield return (nameof(Cascades), "must ascend");
        if (All.GroupBy(static offer => offer.Id).FirstOrDefault(static same => same.Count() > 1) is { } twice) yield return (nameof(BasicOffers), $"{twice.Key} is there twice");
        foreach (var offer in All)
        {
            foreach (string next in new[] { offer.IfBoughtNextAbstractOfferMetadata, offer.IfNotBoughtNextAbstractOfferMetadata })
                if (next != "" && GetOfferMetadata(next) is null) yield return (ListOf(offer), $"{offer.Id} leads to {next}, which doesn't exist");
        }
        foreach (var offer in BasicOffers)
        {
            if (GetCascade(offer.Cascade) is null) yield return (nameof(BasicOffers), $"{offer.Id} belongs to {offer.Cascade}, which doesn't exist");
            if (GetOfferMetadata(offer.IfBoughtNextAbstractOfferMetadata) is not BasicOfferMetadata || GetOfferMetadata(offer.IfNotBoughtNextAbstractOfferMetadata) is not BasicOfferMetadata)
                yield return (nameof(BasicOffers), $"nothing follows {offer.Id}");
        }
        foreach (var cascade in Cascades)
        {
            if (GetOfferMetadata(cascade.FirstOffer) is not BasicOfferMetadata) yield return (nameof(Cascades), $"{cascade.Id} begins with {cascade.FirstOffer}, which is no basic offer");
            foreach (string product in cascade.PossiblePurchases.Where(IsUnknown)) yield return (nameof(Cascades), $"the shop has no lot {product}");
            foreach (string problem in cascade.AvailableResources.SelectMany(ProblemsOf)) yield return (nameof(Cascades), problem);
            if (cascade.AvailableResources.Count <= SecondaryPlaces.Max()) yield return (nameof(Cascades), $"{cascade.Id} has too few things for all places");
        }
        foreach (var offer in SpecialOffers.Concat(FirstPayAbilityCheckOffers))
        {
            if (IsUnknown(offer.PurchaseData)) yield return (ListOf(offer), $"the shop has no lot {offer.PurchaseData}");
            foreach (string problem in offer.Resources.SelectMany(static thing => ProblemsOf(thing.ResType))) yield return (ListOf(offer), problem);
            if (!offer.Resources.Any() && !offer.Skins.Any()) yield return (ListOf(offer), $"{offer.Id} is empty");
        }

        static bool IsUnknown(string product) => SettingsProvider.GetShopSettings().FindOfferLot(product) is null;
    }

    /// <summary>A gift would give nothing, gems would be changed for gems, and nothing takes keys.</summary>
    private static IEnumerable<string> ProblemsOf(OfferResourceType type)
    {
        if (type is OfferResourceType.Gems or OfferResourceType.Keys || !(type.AsResource() is not null || (type.AsChest() is { } chest && SettingsProvider.GetChestSettings(chest) is not null)))
            yield return $"no offer may hold {type}";
        else if (SettingsProvider.GetInGameCurrencyConverterSettings().GetCosts(type) is null) yield return $"nothing says what {type} is worth";
    }

    private string ListOf(AbstractOfferMetadata offer) =>
        offer is BasicOfferMetadata ? nameof(BasicOffers) : SpecialOffers.Contains(offer) ? nameof(SpecialOffers) : nameof(FirstPayAbilityCheckOffers);
}
