using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Shop;

/// <summary>What the <see cref="IStore"/> sells offers as.</summary>
/// <param name="Price">Gems; a store for money makes of it what it likes.</param>
public sealed record OfferLot(string Product, [property: Range(1, 10000)] float Price)
{
    internal void HandleAnswer(StoreAnswer answer)
    {
        var spending = ProfileManager.Profile.SpendingProfile;
        var offer = spending.FindOfferWithIAP(Product);
        if (answer.Settle is { } settle) (offer ?? Recreate(spending))?.PurchaseCompleted(settle);
        else offer?.PurchaseFailed();
    }

    /// <summary>It was paid, but the profile that knew of it is lost. What was drawn can't be had again; the store then keeps its answer.</summary>
    private OfferRuntimeData? Recreate(SpendingProfile spending)
    {
        var settings = SettingsProvider.GetInGameOfferManagerSettings();
        if (settings.SpecialOffers.Concat(settings.FirstPayAbilityCheckOffers).FirstOrDefault(offer => offer.PurchaseData == Product) is not { } metadata) return null;
        var offer = OfferGenerator.CreateSpecialOffer(metadata);
        spending.currentSpecialOffers.Add(offer);
        return offer;
    }
}
