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
/// Updates the player's offers whenever the home page opens. New players get one very good offer, followed by a series of basic offers that
/// get larger if the player spends more. Special offers are available at the same time.
/// </summary>
public sealed class OfferManager : StrictSingleton<OfferManager>, IInitializableSystem
{
    /// <summary>Delay before the offer popup opens automatically on the home page, in seconds.</summary>
    private const float PopupDelay = 1;

    /// <summary>Index in the settings of a new player's first offer, used if the remote config doesn't specify a valid one.</summary>
    private const int DefaultFirstOffer = 1;

    /// <summary>Raised when offers may have been added, bought or removed.</summary>
    public static event Action? OffersChanged;

    /// <summary>Offers that the player can see. Some of them may have ended since the game started.</summary>
    public static IReadOnlyList<OfferRuntimeData> Offers => [.. Spending.GetCurrentOffers().Where(static offer => offer.IsVisible)];

    public string SystemName => "OfferManager";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the offer popup may still open automatically. This happens at most once per session.</summary>
    public bool AutoShowPending { get; set; } = true;

    private static SpendingProfile Spending => ProfileManager.Profile.SpendingProfile;

    private static InGameOfferManagerSettings Settings => SettingsProvider.GetInGameOfferManagerSettings();

    /// <summary>Opens the offer popup.</summary>
    /// <param name="offer">The offer to show first.</param>
    /// <param name="isAutomatic">Whether the game opens the popup by itself, rather than at the player's request.</param>
    public static void ShowPopup(OfferRuntimeData offer, bool isAutomatic = false) =>
        OverlayPopupController.I.ShowPopup(OverlayPopupType.OfferAggregator, offer, isAutomatic);

    /// <summary>
    /// Starts listening for the events that update the offers, such as the home page opening. Doesn't generate any offers yet.
    /// </summary>
    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.OfferManagerInitializing);
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => ProfileManager.TutorialCompleted += GenerateOffers, () => ProfileManager.TutorialCompleted -= GenerateOffers);
        Listen(() => OfferRuntimeData.PurchaseEnded += OnPurchaseEnded, () => OfferRuntimeData.PurchaseEnded -= OnPurchaseEnded);
        IsInitialized = true;
    }

    /// <summary>Removes special offers that ended before the game started, and generates new offers that are due.</summary>
    public static void GenerateOffers()
    {
        var before = Spending.GetCurrentOffers().ToArray();
        UpdateCascade();
        Spending.currentSpecialOffers.RemoveAll(static offer => offer is { State: OfferState.Expired, WasActiveOnGameLaunch: false });

        // Endless offers always have the current price.
        foreach (var offer in Spending.currentSpecialOffers.Where(static offer => offer is { endless: true, State: OfferState.Alive }))
            offer.price = SettingsProvider.GetShopSettings().FindOfferLot(offer.productId)?.Price ?? offer.price;

        if (Spending.payAbilityCheckOffer is not { } first)
        {
            Spending.payAbilityCheckOffer = CreateFirstOffer();
        }
        else if (Spending.currentBasicOffer is not { } basic)
        {
            GenerateFollowingOffer(first);
        }
        else if (basic.CanShowNewOffer && OfferGenerator.GenerateBasicOffer() is { } next)
        {
            Spending.currentBasicOffer = next;
        }
        var newOffers = Settings.SpecialOffers.Where(
            static offer => offer.IsTriggered && !Spending.currentSpecialOffers.Exists(current => current.metadataId == offer.Id));
        Spending.currentSpecialOffers.AddRange([.. newOffers.Select(OfferGenerator.CreateSpecialOffer)]);

        // New offers are saved immediately. Otherwise, players could restart the game until they get better ones.
        if (!before.SequenceEqual(Spending.GetCurrentOffers())) ProfileManager.AskForSave(withCloud: false);
        OffersChanged.Raise();
    }

    internal static void RaiseOffersChanged() => OffersChanged.Raise();

    protected override void OnInit() => Object.MakePersistent();

    /// <summary>Creates the first offer for a new player. Skips offers with items that the player already owns, if possible.</summary>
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

    /// <summary>
    /// Generates the offer that follows the first one, as defined in the settings. Does nothing until the delay between them is over.
    /// </summary>
    private static void GenerateFollowingOffer(OfferRuntimeData previousOffer)
    {
        if (!previousOffer.CanShowNewOffer || Settings.GetOfferMetadata(previousOffer.metadataId) is not { } metadata)
            return;

        string next = previousOffer.State == OfferState.Purchased
            ? metadata.IfBoughtNextAbstractOfferMetadata
            : metadata.IfNotBoughtNextAbstractOfferMetadata;
        if (Settings.GetOfferMetadata(next) is SpecialOfferMetadata special)
            Spending.payAbilityCheckOffer = OfferGenerator.CreateSpecialOffer(special);
        if (Settings.GetOfferMetadata(next) is not BasicOfferMetadata basic) return;

        Spending.currentBasicOffer = OfferGenerator.GenerateBasicOfferFromMetadata(basic);
        int day = ProfileManager.Profile.TimeProfile.daysPlayed;
        Spending.firstBasicOfferGenerationPlayDay = day;
        Spending.lastUpgradeCheckPlayDay = day;
        Spending.lastDowngradeCheckPlayDay = day;
    }

    /// <summary>
    /// Moves the player to a different <see cref="SpendingCascade"/>, the spending tier that determines their basic offers, if their
    /// spending has changed enough. By default, players can move up after one day of play, but down only after seven.
    /// </summary>
    private static void UpdateCascade()
    {
        if (Spending.currentBasicOffer is null) return;
        int day = ProfileManager.Profile.TimeProfile.daysPlayed;
        var currentCascade = Spending.GetCurrentPlayerCascade();
        var targetCascade = Settings.GetCascade(Spending.spentLastPeriod);
        bool isPeriodOver = day - Spending.lastDowngradeCheckPlayDay >= Settings.DowngradeCheckPeriodDays;
        bool isDayOver = day - Spending.lastUpgradeCheckPlayDay >= Settings.UpgradeCheckPeriodDays;

        if (isDayOver) Spending.lastUpgradeCheckPlayDay = day;
        if (isPeriodOver)
        {
            Spending.lastDowngradeCheckPlayDay = day;
            Spending.spentLastPeriod = 0;
        }

        bool isHigher =
            Settings.Cascades.IndexOf(cascade => cascade.Id == targetCascade.Id) >
                 Settings.Cascades.IndexOf(cascade => cascade.Id == currentCascade.Id);
        if (targetCascade.Id != currentCascade.Id && (isPeriodOver || (isDayOver && isHigher)))
        {
            Spending.generatorState = GeneratorState.UseCascades;
            Spending.nextPlayerCascadeId = targetCascade.Id;
        }
    }

    private void OnPageOpened(UiPageInfo page)
    {
        if (page.Name != BottomMainUI.PageName || !ProfileManager.IsTutorialCompleted) return;
        GenerateOffers();
        StopAllRoutines();
        // After a battle, the home page shows the rewards instead.
        if (AutoShowPending && BottomMainUI.PendingBattleResult == 0) StartRoutine(ShowUnseen());
    }

    /// <summary>
    /// Waits briefly, then opens the popup with an offer that the player hasn't seen yet, unless the home page is showing something else by
    /// then.
    /// </summary>
    private IEnumerator ShowUnseen()
    {
        yield return Wait.Seconds(PopupDelay);
        if (!AutoShowPending || !QuietMoment.IsNow || EnvironmentManager.Instance.HasFreeReward()) yield break;
        if (Offers.FirstOrDefault(static offer => offer is { isSeen: false, IsForSale: true }) is not { } offer) yield break;
        AutoShowPending = false;
        ShowPopup(offer, isAutomatic: true);
    }

    /// <summary>
    /// Shows the rewards of a purchase, unless the offer popup is open and does this itself. The store can respond after the popup has
    /// closed, or even after a restart.
    /// </summary>
    private static void OnPurchaseEnded(OfferRuntimeData offer, IReadOnlyList<GrantedReward>? given)
    {
        OffersChanged.Raise();
        if (given is null) return;

        bool isPopupOpen = OverlayPopupController.I.GetPopup(OverlayPopupType.OfferAggregator) is OfferAggregatorOverlayPopup { IsShown: true };
        if (!isPopupOpen) ReceiveRewardPopup.ShowRewards(given);
    }
}
