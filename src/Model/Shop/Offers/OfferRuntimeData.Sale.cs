using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Shop;

public sealed partial class OfferRuntimeData
{
    /// <summary>
    /// Raised when the purchase of an offer has succeeded or failed. Passes the granted rewards, or null after a failure. The purchase may
    /// have started before the game was last restarted.
    /// </summary>
    public static event Action<OfferRuntimeData, IReadOnlyList<GrantedReward>?>? PurchaseEnded;

    /// <summary>Returns everything that the player receives, with the main item first.</summary>
    public IReadOnlyList<IRewardItem> GetContents()
    {
        var items = Skins.Select(static skin => new CustomizeRewardData(skin.SkinType, skin.SkinNum) { Source = ResourceGainSource.Offer });
        var secondary = secondaryResources.Select(static thing => thing.ToReward());
        return [.. new[] { mainResource.ToReward() }.Concat(items).Concat(secondary).OfType<IRewardItem>()];
    }

    /// <summary>Returns what the contents would cost in the shop, in gems.</summary>
    public int GetWorth()
    {
        var converter = SettingsProvider.GetInGameCurrencyConverterSettings();
        float resources = Resources.Where(static thing => thing.count > 0).Sum(thing => converter.ResourceToGems(thing.resType, thing.count));
        int items = Skins.Sum(static skin => CustomizationItemSettings.Of(skin.SkinType).GemsPricesBuy[(int)skin.GetData().Rarity]);
        return (int)MathF.Round(resources + items);
    }

    public OfferState State => purchaseStatus switch
    {
        PurchaseStatus.PurchaseInProgress => OfferState.PurchaseInProgress,
        PurchaseStatus.Purchased => OfferState.Purchased,
        _ => endless || TimeLeft > TimeSpan.Zero ? OfferState.Alive : OfferState.Expired,
    };

    /// <summary>
    /// Whether the player can buy this offer. False if it has ended, if the player already owns an item in it, or if they can't use one of
    /// its resources.
    /// </summary>
    public bool IsForSale => State == OfferState.Alive && IsUseful;

    /// <summary>
    /// Whether the player can see this offer. Besides offers for sale, players see those that they are buying, and those that have ended
    /// since the game started.
    /// </summary>
    public bool IsVisible => State == OfferState.PurchaseInProgress || IsForSale || (WasActiveOnGameLaunch && IsUseful);

    /// <summary>Whether the offer has ended without a purchase since the game started.</summary>
    public bool WasActiveOnGameLaunch => State == OfferState.Expired && TimeLeft + TimeManager.TimeSinceLaunch > TimeSpan.Zero;

    /// <summary>Whether the offer and the pause after it are over.</summary>
    public bool CanShowNewOffer
    {
        get
        {
            var end = purchaseStatus == PurchaseStatus.Purchased ? TimeManager.ClampToNow(purchaseTime) : TimeManager.UtcNow + TimeLeft;
            return end.AddHours(delay) < TimeManager.UtcNow;
        }
    }

    public TimeSpan TimeLeft
    {
        get
        {
            // If the system clock was ahead, the start can be in the future. The offer then starts now. Otherwise, it would last too long.
            created = TimeManager.ClampToNow(created);
            return created.AddHours(duration) - TimeManager.UtcNow;
        }
    }

    private bool IsUseful => Resources.All(static thing => thing.resType.IsUseful()) && !Skins.Any(static skin => skin.GetData().IsOwned());

    private IEnumerable<OfferResourceData> Resources => [mainResource, .. secondaryResources];

    private IEnumerable<SkinObject> Skins => OfferSkins.Of(bows, hatsNew, glasses, beards, stickers);

    private static List<OfferRuntimeData> Pending => ProfileManager.Profile.SpendingProfile.pendingPurchasedOffers;

    /// <summary>Starts the purchase. <see cref="PurchaseEnded"/> reports its result, possibly before this method returns.</summary>
    /// <returns>
    /// Whether the purchase has started. False if the offer is no longer for sale, the player can't afford it, or the store is unavailable.
    /// </returns>
    public bool Buy()
    {
        if (!IsForSale) return false;
        // While the offer was on screen, the game may have switched to a profile from another machine.
        if (!ProfileManager.Profile.SpendingProfile.GetCurrentOffers().Contains(this)) return false;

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

    /// <summary>
    /// Takes the price, grants the contents, marks the offer as purchased and saves the profile, all in one step. If the contents have
    /// already been granted, only calls <paramref name="settle"/>.
    /// </summary>
    /// <param name="settle">Takes the price, or confirms to the store that the contents have been granted.</param>
    internal void PurchaseCompleted(Action settle)
    {
        if (purchaseStatus == PurchaseStatus.Purchased)
        {
            settle();
            return;
        }

        var given = RewardLedger.Grant(GetContents(), () =>
        {
            settle();
            Pending.Remove(this);
            purchaseStatus = PurchaseStatus.Purchased;
            purchaseTime = TimeManager.UtcNow;
            ProfileManager.Profile.SpendingProfile.AddSpent(price);
        });
        PurchaseEnded.Raise(this, given);
        if (SettingsProvider.GetInGameOfferManagerSettings().FirstPayAbilityCheckOffers.Any(offer => offer.Id == metadataId))
            AnalyticsAggregator.LogEvent(AnalyticsEventType.FirstOfferPurchase);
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
