using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>A product in the <see cref="IStore"/>. Every offer is sold as one of these products, which determines its price.</summary>
/// <param name="Product">ID of the product.</param>
/// <param name="Price">Price in gems. A store that takes real money can charge a different price.</param>
public sealed record OfferLot(string Product, [property: Range(1, 10000)] float Price)
{
    /// <summary>Completes or cancels the purchase of the offer sold as this product, depending on the store's response.</summary>
    internal void HandleAnswer(StoreAnswer answer)
    {
        var spending = ProfileManager.Profile.SpendingProfile;
        var offer = spending.FindOfferWithIAP(Product);
        if (answer.Settle is { } settle) (offer ?? Recreate(spending))?.PurchaseCompleted(settle);
        else offer?.PurchaseFailed();
    }

    /// <summary>
    /// Restores an offer that was paid for but is missing from the profile, for example because the saved game was lost. Returns null for
    /// offers with random contents, which can't be restored. The store then reports the purchase again the next time the game starts.
    /// </summary>
    private OfferRuntimeData? Recreate(SpendingProfile spending)
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        var fixedOffers = settings.SpecialOffers.Concat(settings.FirstPayAbilityCheckOffers);
        if (fixedOffers.FirstOrDefault(offer => offer.PurchaseData == Product) is not { } metadata) return null;

        var offer = OfferGenerator.CreateSpecialOffer(metadata);
        spending.currentSpecialOffers.Add(offer);
        return offer;
    }
}
