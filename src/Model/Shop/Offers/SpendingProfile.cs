using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>The player's offers and the gems that he spent on them. Play days count the days on which he played; -1 is never.</summary>
public sealed class SpendingProfile
{
    public float overallSpent { get; set; }

    /// <summary>Since the last check whether he now spends less.</summary>
    public float spentLastPeriod { get; set; }

    public List<OfferRuntimeData> currentSpecialOffers { get; set; } = [];

    /// <summary>The first offers find out what he would pay.</summary>
    public OfferRuntimeData? payAbilityCheckOffer { get; set; }

    public OfferRuntimeData? currentBasicOffer { get; set; }

    /// <summary>Their purchase has begun and not ended.</summary>
    public List<OfferRuntimeData> pendingPurchasedOffers { get; set; } = [];

    public string nextPlayerCascadeId { get; set; } = "";

    public GeneratorState generatorState { get; set; } = GeneratorState.UseLinks;

    public int firstBasicOfferGenerationPlayDay { get; set; } = -1;

    public int lastDowngradeCheckPlayDay { get; set; } = -1;

    public int lastUpgradeCheckPlayDay { get; set; } = -1;

    /// <summary>Titles that no offer has had in this round.</summary>
    public List<string> unusedOfferCaptions { get; set; } = [];

    public void AddSpent(float gems) => (overallSpent, spentLastPeriod) = (overallSpent + gems, spentLastPeriod + gems);

    /// <summary>The one for which the present offers were made.</summary>
    public SpendingCascade GetCurrentPlayerCascade()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        return currentBasicOffer is { } offer && settings.GetOfferMetadata(offer.metadataId) is BasicOfferMetadata metadata && settings.GetCascade(metadata.Cascade) is { } cascade
            ? cascade : settings.Cascades[0];
    }

    /// <summary>The one for which the next offer is made if <see cref="generatorState"/> says so.</summary>
    public SpendingCascade GetNextPlayerCascade()
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        return settings.GetCascade(nextPlayerCascadeId) ?? settings.Cascades[0];
    }

    /// <summary>The offer that the store has sold; first those that are being bought.</summary>
    public OfferRuntimeData? FindOfferWithIAP(string productId) => pendingPurchasedOffers.Concat(GetCurrentOffers()).FirstOrDefault(offer => offer.productId == productId);

    /// <summary>First those that go by themselves; whether the player can have them or not.</summary>
    public IEnumerable<OfferRuntimeData> GetCurrentOffers() => new[] { payAbilityCheckOffer, currentBasicOffer }.Concat(currentSpecialOffers).OfType<OfferRuntimeData>();

    /// <summary>In a save an offer that is being bought stands twice. Here it is one.</summary>
    public void NormalizeData()
    {
        for (int i = 0; i < pendingPurchasedOffers.Count; i++)
        {
            var pending = pendingPurchasedOffers[i];
            pendingPurchasedOffers[i] = GetCurrentOffers().FirstOrDefault(offer => (offer.metadataId, offer.created) == (pending.metadataId, pending.created)) ?? pending;
        }
    }

    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        // An offer that is being bought may be a current one too.
        var offers = profile.SpendingProfile.currentSpecialOffers.Concat(profile.SpendingProfile.pendingPurchasedOffers).Distinct();
        foreach (var offer in offers) offer.MigrateFrom_0_to_1();
    }

    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        foreach (var offer in profile.SpendingProfile.GetCurrentOffers().Concat(profile.SpendingProfile.pendingPurchasedOffers).Distinct()) offer.MigrateFrom_1_to_2();
    }
}
