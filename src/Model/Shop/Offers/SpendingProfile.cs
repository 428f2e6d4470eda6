using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>The player's current offers and spending history, as saved in the profile.</summary>
public sealed class SpendingProfile
{
    /// <summary>Total number of gems that the player has spent on offers.</summary>
    public float overallSpent { get; set; }

    /// <summary>
    /// Number of gems spent on offers since the most recent check for moving the player to a lower <see cref="SpendingCascade"/>.
    /// </summary>
    public float spentLastPeriod { get; set; }

    public List<OfferRuntimeData> currentSpecialOffers { get; set; } = [];

    /// <summary>A new player's first offer. Whether they buy it determines which offers follow.</summary>
    public OfferRuntimeData? payAbilityCheckOffer { get; set; }

    public OfferRuntimeData? currentBasicOffer { get; set; }

    /// <summary>Offers whose purchase is still in progress.</summary>
    public List<OfferRuntimeData> pendingPurchasedOffers { get; set; } = [];

    /// <summary>ID of the <see cref="SpendingCascade"/> (spending tier) that the player most recently moved to.</summary>
    public string nextPlayerCascadeId { get; set; } = "";

    public GeneratorState generatorState { get; set; } = GeneratorState.UseLinks;

    /// <summary>Number of days played when the player got their first basic offer, or -1 if they haven't had one yet.</summary>
    public int firstBasicOfferGenerationPlayDay { get; set; } = -1;

    /// <summary>
    /// Number of days played at the most recent check for moving the player down to a lower <see cref="SpendingCascade"/> (spending tier),
    /// or -1 before the first basic offer.
    /// </summary>
    public int lastDowngradeCheckPlayDay { get; set; } = -1;

    /// <summary>
    /// Number of days played at the most recent check for moving the player up to a higher <see cref="SpendingCascade"/> (spending tier),
    /// or -1 before the first basic offer.
    /// </summary>
    public int lastUpgradeCheckPlayDay { get; set; } = -1;

    /// <summary>Text keys of the offer titles that haven't been used yet. Refilled when all titles have been used.</summary>
    public List<string> unusedOfferCaptions { get; set; } = [];

    public void AddSpent(float gems)
    {
        overallSpent += gems;
        spentLastPeriod += gems;
    }

    /// <summary>Returns the spending tier of the current basic offer, or the lowest tier if there is no such offer.</summary>
    public SpendingCascade GetCurrentPlayerCascade()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        if (currentBasicOffer is not { } offer || settings.GetOfferMetadata(offer.metadataId) is not BasicOfferMetadata metadata)
            return settings.Cascades[0];
        return settings.GetCascade(metadata.Cascade) ?? settings.Cascades[0];
    }

    /// <summary>
    /// Returns the spending tier that the player most recently moved to. It only determines the next offer if <see cref="generatorState"/>
    /// is <see cref="GeneratorState.UseCascades"/>.
    /// </summary>
    public SpendingCascade GetNextPlayerCascade()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        return settings.GetCascade(nextPlayerCascadeId) ?? settings.Cascades[0];
    }

    /// <summary>
    /// Returns the player's offer that is sold as the given store product, or null if there is none. Prefers offers whose purchase has
    /// already started.
    /// </summary>
    public OfferRuntimeData? FindOfferWithIAP(string productId) =>
        pendingPurchasedOffers.Concat(GetCurrentOffers()).FirstOrDefault(offer => offer.productId == productId);

    /// <summary>Returns all current offers, including those that the player can't buy. Special offers come last.</summary>
    public IEnumerable<OfferRuntimeData> GetCurrentOffers() =>
        new[] { payAbilityCheckOffer, currentBasicOffer }.Concat(currentSpecialOffers).OfType<OfferRuntimeData>();

    /// <summary>
    /// Merges duplicate offers after loading. An offer that is being bought is saved twice: as a current offer and as a pending purchase.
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
