using System.Collections;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Shop;

/// <summary>
/// Sees to it that there are offers. Each player begins with one that is very good; then others follow each other, larger for whoever spends more on them, and
/// beside them are special ones. Time is looked at when the first page opens.
/// </summary>
public sealed class OfferManager : StrictSingleton<OfferManager>, IInitializableSystem
{
    private const float PopupDelay = 1;
    private const int DefaultFirstOffer = 1;

    /// <summary>There are others now, or one less.</summary>
    public static event Action? OffersChanged;

    /// <summary>What the player can buy, or is buying.</summary>
    public static IReadOnlyList<OfferRuntimeData> Offers => [.. Spending.GetCurrentOffers().Where(static offer => offer.IsForSale || offer.State == OfferState.PurchaseInProgress)];

    public string SystemName => "OfferManager";

    public bool IsInitialized { get; private set; }

    /// <summary>The popup may still open by itself in this run.</summary>
    public bool AutoShowPending { get; set; } = true;

    private static SpendingProfile Spending => ProfileManager.Profile.SpendingProfile;

    private static InGameOfferManagerSettings Settings => SettingsProvider.GetInGameOfferManagerSettings();

    /// <param name="unasked">It comes by itself.</param>
    public static void ShowPopup(OfferRuntimeData offer, bool unasked = false) => OverlayPopupController.I.ShowPopup(OverlayPopupType.OfferAggregator, offer, unasked);

    /// <summary>Nobody waits for it: offers are made when there is somebody to see them.</summary>
    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.OfferManagerInitializing);
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => ProfileManager.TutorialCompleted += GenerateOffers, () => ProfileManager.TutorialCompleted -= GenerateOffers);
        Listen(() => OfferRuntimeData.PurchaseEnded += OnPurchaseEnded, () => OfferRuntimeData.PurchaseEnded -= OnPurchaseEnded);
        IsInitialized = true;
    }

    /// <summary>Takes away what is over, and brings what is due.</summary>
    public static void GenerateOffers()
    {
        var before = Spending.GetCurrentOffers().ToArray();
        CheckCascade();
        Spending.currentSpecialOffers.RemoveAll(static offer => offer.State == OfferState.Expired);
        // What stays until it is bought costs what it costs now.
        foreach (var offer in Spending.currentSpecialOffers.Where(static offer => offer is { endless: true, State: OfferState.Alive }))
            offer.price = SettingsProvider.GetShopSettings().FindOfferLot(offer.productId)?.Price ?? offer.price;
        if (Spending.payAbilityCheckOffer is not { } first) Spending.payAbilityCheckOffer = CreateFirstOffer();
        else if (Spending.currentBasicOffer is not { } basic) FollowLink(first);
        else if (basic.CanShowNewOffer && OfferGenerator.GenerateBasicOffer() is { } next) Spending.currentBasicOffer = next;
        var missing = Settings.SpecialOffers.Where(static offer => offer.IsTriggered && !Spending.currentSpecialOffers.Exists(current => current.metadataId == offer.Id));
        Spending.currentSpecialOffers.AddRange([.. missing.Select(OfferGenerator.CreateSpecialOffer)]);
        // Closing the game brings no better ones.
        if (!before.SequenceEqual(Spending.GetCurrentOffers())) ProfileManager.AskForSave(withCloud: false);
        OffersChanged.Raise();
    }

    internal static void RaiseOffersChanged() => OffersChanged.Raise();

    protected override void OnInit() => Object.Keep();

    /// <summary>One that the player doesn't own already, if there is any.</summary>
    private static OfferRuntimeData CreateFirstOffer()
    {
        var all = Settings.FirstPayAbilityCheckOffers;
        int version = RemoteConfigManager.Exists ? RemoteConfigManager.Instance.GetInt(RemoteConfigKey.PayabilityCheckOfferVersion) : DefaultFirstOffer;
        if (version < 0 || version >= all.Count)
        {
            GameLogger.LogError($"There is no first offer {version}. Using {DefaultFirstOffer}.", LogChannel.InGameOffers);
            version = DefaultFirstOffer;
        }
        OfferRuntimeData[] offers = [.. all.Skip(version).Concat(all.Take(version)).Select(OfferGenerator.CreateSpecialOffer)];
        return offers.FirstOrDefault(static offer => offer.IsForSale) ?? offers[0];
    }

    private static void FollowLink(OfferRuntimeData former)
    {
        if (!former.CanShowNewOffer || Settings.GetOfferMetadata(former.metadataId) is not { } metadata) return;
        string next = former.State == OfferState.Purchased ? metadata.IfBoughtNextAbstractOfferMetadata : metadata.IfNotBoughtNextAbstractOfferMetadata;
        if (Settings.GetOfferMetadata(next) is SpecialOfferMetadata special) Spending.payAbilityCheckOffer = OfferGenerator.CreateSpecialOffer(special);
        if (Settings.GetOfferMetadata(next) is not BasicOfferMetadata basic) return;
        Spending.currentBasicOffer = OfferGenerator.GenerateBasicOfferFromMetadata(basic);
        Spending.firstBasicOfferGenerationPlayDay = Spending.lastUpgradeCheckPlayDay = Spending.lastDowngradeCheckPlayDay = ProfileManager.Profile.TimeProfile.daysPlayed;
    }

    /// <summary>More spending counts from the next day of play on, less only after a week of play.</summary>
    private static void CheckCascade()
    {
        if (Spending.currentBasicOffer is null) return;
        int day = ProfileManager.Profile.TimeProfile.daysPlayed;
        var (present, reached) = (Spending.GetCurrentPlayerCascade(), Settings.GetCascade(Spending.spentLastPeriod));
        bool isPeriodOver = day - Spending.lastDowngradeCheckPlayDay >= Settings.DowngradeCheckPeriodDays;
        bool isDayOver = day - Spending.lastUpgradeCheckPlayDay >= Settings.UpgradeCheckPeriodDays;
        if (isDayOver) Spending.lastUpgradeCheckPlayDay = day;
        if (isPeriodOver) (Spending.lastDowngradeCheckPlayDay, Spending.spentLastPeriod) = (day, 0);
        bool isHigher = Settings.Cascades.IndexOf(cascade => cascade.Id == reached.Id) > Settings.Cascades.IndexOf(cascade => cascade.Id == present.Id);
        if (reached.Id != present.Id && (isPeriodOver || (isDayOver && isHigher))) (Spending.generatorState, Spending.nextPlayerCascadeId) = (GeneratorState.UseCascades, reached.Id);
    }

    private void OnPageOpened(UiPageInfo page)
    {
        if (page.Name != BottomMainUI.PageName || !ProfileManager.IsTutorialCompleted) return;
        GenerateOffers();
        StopAllRoutines();
        // After a battle the page has something else to show.
        if (AutoShowPending && BottomMainUI.PendingBattleResult == 0) StartRoutine(ShowUnseen());
    }

    private IEnumerator ShowUnseen()
    {
        yield return Wait.Seconds(PopupDelay);
        if (!AutoShowPending || !QuietMoment.IsNow || EnvironmentManager.Instance.HasFreeReward() || Offers.FirstOrDefault(static offer => !offer.isSeen) is not { } offer) yield break;
        AutoShowPending = false;
        ShowPopup(offer, unasked: true);
    }

    /// <summary>An answer of the store that comes when the popup is closed, maybe after a restart.</summary>
    private static void OnPurchaseEnded(OfferRuntimeData offer, IReadOnlyList<GrantedReward>? given)
    {
        OffersChanged.Raise();
        if (given is not null && OverlayPopupController.I.GetPopup(OverlayPopupType.OfferAggregator) is not OfferAggregatorOverlayPopup { IsShown: true }) ReceiveRewardPopup.ShowRewards(given);
    }
}
