using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>Settings of all offers in the game, and the parameters for generating random ones.</summary>
public sealed record InGameOfferManagerSettings : SettingsRecord, IValidatable
{
    /// <summary>
    /// Spending tiers, from the lowest to the highest. Each defines the basic offers for players who spend similar amounts.
    /// </summary>
    [MinLength(1)] public required IReadOnlyList<SpendingCascade> Cascades { get; init; }

    /// <summary>Candidates for a new player's first offer.</summary>
    [MinLength(1)] public required IReadOnlyList<SpecialOfferMetadata> FirstPayAbilityCheckOffers { get; init; }

    /// <summary>Regular offers with random contents. Only one is available at a time.</summary>
    public required IReadOnlyList<BasicOfferMetadata> BasicOffers { get; init; }

    /// <summary>Offers that run alongside the basic offers. Each can be bought only once.</summary>
    public required IReadOnlyList<SpecialOfferMetadata> SpecialOffers { get; init; }

    /// <summary>Possible numbers of secondary rewards in a basic offer, one of which is picked at random.</summary>
    [MinLength(1)] public required IReadOnlyList<int> SecondaryPlaces { get; init; }

    /// <summary>Possible durations of a short basic offer, in hours.</summary>
    [MinLength(1)] public required IReadOnlyList<float> DurationsShort { get; init; }

    /// <summary>Possible durations of a long basic offer, in hours.</summary>
    [MinLength(1)] public required IReadOnlyList<float> DurationsLong { get; init; }

    /// <summary>Possible short pauses between two basic offers, in hours.</summary>
    [MinLength(1)] public required IReadOnlyList<float> DelaysShort { get; init; }

    /// <summary>Possible long pauses between two basic offers, in hours.</summary>
    [MinLength(1)] public required IReadOnlyList<float> DelaysLong { get; init; }

    /// <summary>
    /// Probability, from 0 to 1, that the next basic offer uses the same duration list (short or long) as the previous one. The same
    /// probability applies separately to the pauses between offers.
    /// </summary>
    [Range(0.0, 1.0)] public required float ChanceOfSamePool { get; init; }

    /// <summary>
    /// Interval between checks for moving the player up to a higher <see cref="SpendingCascade"/> (spending tier), in days played.
    /// </summary>
    [Range(1, 365)] public required int UpgradeCheckPeriodDays { get; init; }

    /// <summary>
    /// Interval between checks for moving the player down to a lower <see cref="SpendingCascade"/> (spending tier), in days played. Each
    /// check also resets the amount spent to 0.
    /// </summary>
    [Range(1, 365)] public required int DowngradeCheckPeriodDays { get; init; }

    /// <summary>Text keys of the titles for basic offers. Titles are assigned at random, so each must suit any contents.</summary>
    [TextKey, MinLength(1)] public required IReadOnlyList<string> OfferCaptions { get; init; }

    private IEnumerable<AbstractOfferMetadata> AllOffers => [.. BasicOffers, .. SpecialOffers, .. FirstPayAbilityCheckOffers];

    /// <summary>
    /// Returns the spending tier for a player's recent spending on offers, in gems (see <see cref="SpendingProfile.spentLastPeriod"/>).
    /// </summary>
    public SpendingCascade GetCascade(float spent) => Cascades.FirstOrDefault(cascade => spent <= cascade.MaxAmount) ?? Cascades[^1];

    public SpendingCascade? GetCascade(string id) => Cascades.FirstOrDefault(cascade => cascade.Id == id);

    /// <summary>
    /// Returns the settings of the offer with the given ID, or null if this version of the game doesn't have it. Saved games can still
    /// contain such offers.
    /// </summary>
    public AbstractOfferMetadata? GetOfferMetadata(string id) => AllOffers.FirstOrDefault(offer => offer.Id == id);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (!Cascades.Zip(Cascades.Skip(1)).All(static pair => pair.First.MaxAmount < (pair.Second.MaxAmount ?? float.MaxValue)))
            yield return (nameof(Cascades), "must be in ascending order of MaxAmount");
        if (AllOffers.GroupBy(static offer => offer.Id).FirstOrDefault(static same => same.Count() > 1) is { } duplicates)
            yield return (nameof(BasicOffers), $"several offers have the ID {duplicates.Key}");

        foreach (var offer in AllOffers)
        {
            foreach (string next in new[] { offer.IfBoughtNextAbstractOfferMetadata, offer.IfNotBoughtNextAbstractOfferMetadata })
            {
                if (next != "" && GetOfferMetadata(next) is null)
                    yield return (GetListName(offer), $"{offer.Id} leads to {next}, which doesn't exist");
            }
        }

        foreach (var offer in BasicOffers)
        {
            if (GetCascade(offer.Cascade) is null)
                yield return (nameof(BasicOffers), $"{offer.Id} belongs to {offer.Cascade}, which doesn't exist");
            bool hasNext = GetOfferMetadata(offer.IfBoughtNextAbstractOfferMetadata) is BasicOfferMetadata
                && GetOfferMetadata(offer.IfNotBoughtNextAbstractOfferMetadata) is BasicOfferMetadata;
            if (!hasNext)
                yield return (nameof(BasicOffers), $"{offer.Id} must always be followed by another basic offer");
        }

        foreach (var cascade in Cascades)
        {
            if (GetOfferMetadata(cascade.FirstOffer) is not BasicOfferMetadata)
                yield return (nameof(Cascades), $"{cascade.Id} begins with {cascade.FirstOffer}, which isn't a basic offer");
            foreach (string product in cascade.PossiblePurchases.Where(IsUnknown)) yield return (nameof(Cascades), $"the shop has no lot {product}");
            foreach (string problem in cascade.AvailableResources.SelectMany(FindProblems)) yield return (nameof(Cascades), problem);
            if (cascade.AvailableResources.Count <= SecondaryPlaces.Max())
                yield return (nameof(Cascades), $"{cascade.Id} has too few resources to fill an offer");
        }

        foreach (var offer in SpecialOffers.Concat(FirstPayAbilityCheckOffers))
        {
            if (IsUnknown(offer.PurchaseData))
                yield return (GetListName(offer), $"the shop has no lot {offer.PurchaseData}");
            foreach (string problem in offer.Resources.SelectMany(static thing => FindProblems(thing.ResType))) yield return (GetListName(offer), problem);
            if (!offer.Resources.Any() && !offer.Skins.Any()) yield return (GetListName(offer), $"{offer.Id} is empty");
        }

        static bool IsUnknown(string product) => SettingsProvider.GetShopSettings().FindOfferLot(product) is null;
    }

    /// <summary>
    /// Returns the reasons why an offer can't contain the given resource or chest, or nothing if it can. Offers can't grant gifts, buying
    /// gems with gems is pointless, and keys have no use.
    /// </summary>
    private static IEnumerable<string> FindProblems(OfferResourceType type)
    {
        bool isAllowed = type is not (OfferResourceType.Gems or OfferResourceType.Keys)
            && (type.AsResource() is not null || (type.AsChest() is { } chest && SettingsProvider.GetChestSettings(chest) is not null));
        if (!isAllowed)
        {
            yield return $"offers can't contain {type}";
        }
        else if (SettingsProvider.GetInGameCurrencyConverterSettings().GetCosts(type) is null)
        {
            yield return $"{type} has no value in gems";
        }
    }

    private string GetListName(AbstractOfferMetadata offer)
    {
        if (offer is BasicOfferMetadata) return nameof(BasicOffers);
        return SpecialOffers.Contains(offer) ? nameof(SpecialOffers) : nameof(FirstPayAbilityCheckOffers);
    }
}
