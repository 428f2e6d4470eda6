using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>
/// The player's offers, and how much they have spent on them. A play day is the number of days on which the player has played so far, or -1
/// for never.
/// </summary>
public sealed class SpendingProfile
{
    /// <summary>Total number of gems that the player has spent on offers.</summary>
    public float overallSpent { get; set; }

    /// <summary>Number of gems spent on offers since <see cref="lastDowngradeCheckPlayDay"/>.</summary>
    public float spentLastPeriod { get; set; }

    public List<OfferRuntimeData> currentSpecialOffers { get; set; } = [];

    /// <summary>The first offer for a new player. Whether they buy it determines which offers follow.</summary>
    public OfferRuntimeData? payAbilityCheckOffer { get; set; }

    public OfferRuntimeData? currentBasicOffer { get; set; }

    /// <summary>Offers whose purchase has started but not ended.</summary>
    public List<OfferRuntimeData> pendingPurchasedOffers { get; set; } = [];

    /// <summary>ID of the spending cascade that the player has moved to.</summary>
    public string nextPlayerCascadeId { get; set; } = "";

    public GeneratorState generatorState { get; set; } = GeneratorState.UseLinks;

    /// <summary>Play day on which the player got their first basic offer.</summary>
    public int firstBasicOfferGenerationPlayDay { get; set; } = -1;

    /// <summary>Play day of the last check for a lower spending cascade.</summary>
    public int lastDowngradeCheckPlayDay { get; set; } = -1;

    /// <summary>Play day of the last check for a higher spending cascade.</summary>
    public int lastUpgradeCheckPlayDay { get; set; } = -1;

    /// <summary>Localisation keys of the offer titles that are still unused. Refilled when all titles have been used.</summary>
    public List<string> unusedOfferCaptions { get; set; } = [];

    public void AddSpent(float gems)
    {
        overallSpent += gems;
        spentLastPeriod += gems;
    }

    /// <summary>Returns the spending cascade of the current basic offer, or the lowest one if there is no such offer.</summary>
    public SpendingCascade GetCurrentPlayerCascade()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        if (currentBasicOffer is not { } offer || settings.GetOfferMetadata(offer.metadataId) is not BasicOfferMetadata metadata)
            return settings.Cascades[0];
        return settings.GetCascade(metadata.Cascade) ?? settings.Cascades[0];
    }

    /// <summary>
    /// Returns the spending cascade that the player has moved to. The next offer belongs to it if <see cref="generatorState"/> is
    /// <see cref="GeneratorState.UseCascades"/>.
    /// </summary>
    public SpendingCascade GetNextPlayerCascade()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        return settings.GetCascade(nextPlayerCascadeId) ?? settings.Cascades[0];
    }

    /// <summary>Returns the offer for a store product, or null. Prefers offers whose purchase has already started.</summary>
    public OfferRuntimeData? FindOfferWithIAP(string productId) =>
        pendingPurchasedOffers.Concat(GetCurrentOffers()).FirstOrDefault(offer => offer.productId == productId);

    /// <summary>Returns all current offers, including those that the player can't buy. Special offers come last.</summary>
    public IEnumerable<OfferRuntimeData> GetCurrentOffers() =>
        new[] { payAbilityCheckOffer, currentBasicOffer }.Concat(currentSpecialOffers).OfType<OfferRuntimeData>();

    /// <summary>
    /// Merges duplicate offers after loading. A save contains an offer that is being bought twice: as a current offer and as a pending
    /// purchase.
    /// </summary>
    public void NormalizeData()
    {
        for (int i = 0; i < pendingPurchasedOffers.Count; i++)
        {
            var pending = pendingPurchasedOffers[i];
            var current = GetCurrentOffers().FirstOrDefault(offer => (offer.metadataId, offer.created) == (pending.metadataId, pending.created));
            pendingPurchasedOffers[i] = current ?? pending;
        }
    }

    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        // An offer that is being bought can be in both lists.
        var offers = profile.SpendingProfile.currentSpecialOffers.Concat(profile.SpendingProfile.pendingPurchasedOffers).Distinct();
        foreach (var offer in offers) offer.MigrateFrom_0_to_1();
    }

    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        var offers = profile.SpendingProfile.GetCurrentOffers().Concat(profile.SpendingProfile.pendingPurchasedOffers).Distinct();
        foreach (var offer in offers) offer.MigrateFrom_1_to_2();
    }
}
