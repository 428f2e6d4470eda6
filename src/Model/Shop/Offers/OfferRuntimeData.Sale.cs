using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

public sealed partial class OfferRuntimeData
{
    /// <summary>A purchase has ended: with what was given, or with null if it was refused. It may have begun before the game was closed.</summary>
    public static event Action<OfferRuntimeData, IReadOnlyList<GrantedReward>?>? PurchaseEnded;

    /// <summary>The main thing first.</summary>
    public IReadOnlyList<IRewardItem> GetContents()
    {
        var things = Skins.Select(static skin => new CustomizeRewardData(skin.SkinType, skin.SkinNum) { Source = ResourceGainSource.Offer });
        return [.. new[] { mainResource.ToReward() }.Concat(things).Concat(secondaryResources.Select(static thing => thing.ToReward())).OfType<IRewardItem>()];
    }

    /// <summary>What all of it costs in the shop, in gems.</summary>
    public int GetWorth()
    {
        var converter = SettingsProvider.GetInGameCurrencyConverterSettings();
        float resources = Resources.Where(static thing => thing.count > 0).Sum(thing => converter.ResourceToGems(thing.resType, thing.count));
        return (int)MathF.Round(resources + Skins.Sum(static skin => CustomizationItemSettings.Of(skin.SkinType).GemsPricesBuy[(int)skin.GetData().Rarity]));
    }

    public OfferState State => purchaseStatus switch
    {
        PurchaseStatus.PurchaseInProgress => OfferState.PurchaseInProgress,
        PurchaseStatus.Purchased => OfferState.Purchased,
        _ => endless || TimeLeft > TimeSpan.Zero ? OfferState.Alive : OfferState.Expired,
    };

    /// <summary>The player can have it, and doesn't own already what is in it.</summary>
    public bool IsForSale => State == OfferState.Alive && Resources.All(static thing => thing.resType.IsWanted()) && !Skins.Any(static skin => skin.GetData().IsOwned());

    public bool CanShowNewOffer => (purchaseStatus == PurchaseStatus.Purchased ? TimeManager.ClampToNow(purchaseTime) : TimeManager.UtcNow + TimeLeft).AddHours(delay) < TimeManager.UtcNow;

    public TimeSpan TimeLeft
    {
        get
        {
            // Once the clock was set right, what came from the future begins now and ends in time.
            created = TimeManager.ClampToNow(created);
            return created.AddHours(duration) - TimeManager.UtcNow;
        }
    }

    private IEnumerable<OfferResourceData> Resources => [mainResource, .. secondaryResources];

    private IEnumerable<SkinObject> Skins => OfferSkins.Of(bows, hatsNew, glasses, beards, stickers);

    private static List<OfferRuntimeData> Pending => ProfileManager.Profile.SpendingProfile.pendingPurchasedOffers;

    /// <summary>Begins a purchase; <see cref="PurchaseEnded"/> tells how it ends, maybe before this returns.</summary>
    /// <returns>False if nothing has happened: it isn't for sale any more, the player has too little, or the store takes no purchase now.</returns>
    public bool Buy()
    {
        if (!IsForSale) return false;
        Pending.Add(this);
        purchaseStatus = PurchaseStatus.PurchaseInProgress;
        if (ShopState.Store.Buy(productId, price))
        {
            if (purchaseStatus == PurchaseStatus.PurchaseInProgress) ProfileManager.AskForSave(withCloud: false);
            return true;
        }
        Cancel();
        return false;
    }

    /// <summary>Paid, given, marked as bought and saved in one step.</summary>
    /// <param name="settle">Takes the price, or tells the store that the player has the things.</param>
    internal void PurchaseCompleted(Action settle)
    {
        if (purchaseStatus == PurchaseStatus.Purchased)
        {
            settle();
            return;
        }
        var given = RewardLedger.Book(GetContents(), () =>
        {
            settle();
            Pending.Remove(this);
            (purchaseStatus, purchaseTime) = (PurchaseStatus.Purchased, TimeManager.UtcNow);
            ProfileManager.Profile.SpendingProfile.AddSpent(price);
        });
        PurchaseEnded.Raise(this, given);
    }

    internal void PurchaseFailed()
    {
        Cancel();
        ProfileManager.AskForSave(withCloud: false);
        PurchaseEnded.Raise(this, null);
    }

    private void Cancel()
    {
        Pending.Remove(this);
        purchaseStatus = PurchaseStatus.NotPurchased;
    }
}
