using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>The player's offers and the money that he spent. Play days count the days on which he played; -1 is never.</summary>
public sealed class SpendingProfile
{
    /// <summary>US dollars, as <see cref="spentLastPeriod"/>.</summary>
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

    public static void MigrateFrom_0_to_1(ProfileData profile)
    {
        // An offer that is being bought may be a current one too.
        var offers = profile.SpendingProfile.currentSpecialOffers.Concat(profile.SpendingProfile.pendingPurchasedOffers).Distinct();
        foreach (var offer in offers) offer.MigrateFrom_0_to_1();
    }
}
