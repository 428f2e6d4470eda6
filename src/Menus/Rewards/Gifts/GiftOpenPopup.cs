using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Popup for a gift in one of the player's slots. Shows the contents and the ways to open the gift: wait for its timer, shorten the timer
/// with adverts, or pay gems. Only one gift's timer can run at a time.
/// </summary>
public sealed class GiftOpenPopup : UIScript
{
    public const string PageName = "GiftOpenPopup";

    private const float Width = 1040;

    /// <summary>
    /// How long the buy button ignores clicks after the player has started the gift's timer, in seconds. The buy button takes the place of
    /// the start button, so a double click would otherwise spend gems.
    /// </summary>
    private const float ClickGuardSeconds = 0.6f;

    private readonly Parts parts;
    private UIGiftOpener slot = null!;
    private double buyBlockedUntil;

    private GiftOpenPopup(Parts parts)
    {
        this.parts = parts;
        parts.Start.Clicked += Start;
        parts.Buy.Clicked += Buy;
        parts.Open.Clicked += Open;
        parts.Video.Clicked += Watch;
        parts.Frame.Object.Get<UiPanel>()!.OnHideStarted += static _ => ExtraLayerUI.I.HideTopBarCounter(ResourceType.Gems);
    }

    /// <summary>The button that opens the tutorial gift, which is free.</summary>
    public Button TutorialButton => parts.Open;

    private bool CanStart =>
        !slot.IsTutorGift && slot.GetOpenState() == GiftOpenState.NotStarted && !slot.Manager.HasGift(GiftOpenState.InProgress);

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, nameof(GiftType.Gift1), Width);

        var contents = new GiftContents(make, popup.Card);
        var time = contents.AddTime();
        var answers = PageMaker.ButtonRow(popup.Card);
        var start = make.RowButton(answers, "lbl_gift_start", gold: true);
        var open = make.RowButton(answers, "lbl_open", gold: true);
        var buy = make.RowButton(answers, "lbl_gift_opennow");
        var price = make.Paper.AddPrice(buy, Icon.Gem, 0);
        var video = WatchRewardedVideoBlock.Build(make, answers);
        video.Object.Add<UIGrayout>();
        video.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
        popup.Object.Add(new GiftOpenPopup(new(popup, contents, time, start, open, buy, price, video)));
    }

    public static void Show(UIGiftOpener slot)
    {
        if (UiController.GetPanel<GiftOpenPopup>(PageName) is not { } popup) return;
        popup.slot = slot;
        popup.Object.SetActive(false);                      // it may still be closing
        UiController.Open(PageName);
    }

    protected override void OnEnabled()
    {
        GiftManager.I.VideoCountReset += Refresh;
        ExtraLayerUI.I.ShowTopBarCounter(ResourceType.Gems);

        var (gift, settings) = (slot.Params, slot.Settings);
        LocalizationItem.Set(parts.Frame.Title, settings.NameLabel);
        parts.Contents.Show(settings, gift.Level);
        Refresh();
    }

    protected override void OnDisabled()
    {
        if (GiftManager.Exists) GiftManager.I.VideoCountReset -= Refresh;
    }

    protected override void OnFrame()
    {
        if (!slot.HasGift) return;
        parts.Time.Text = slot.GetOpenState() == GiftOpenState.InProgress ? slot.GetTimerText() : slot.GetLockTimerText();
        parts.Price.Text = NumberFormatHelper.Format(slot.Price);
        parts.Start.Object.SetActive(CanStart);             // another gift's timer may have run out
        // Once the gift is ready, the player opens it from its slot.
        if (slot.GetOpenState() == GiftOpenState.Ready) Close();
    }

    private static void Close() => UiController.Close(PageName);

    /// <summary>Shows only the buttons for actions that are currently possible.</summary>
    private void Refresh()
    {
        bool isLocked = slot.GetOpenState() == GiftOpenState.NotStarted;

        parts.Open.Object.SetActive(slot.IsTutorGift);
        parts.Time.Rect.Parent!.Object.SetActive(!slot.IsTutorGift);
        parts.Buy.Object.SetActive(!slot.IsTutorGift);
        parts.Start.Object.SetActive(CanStart);
        if (isLocked) parts.Video.Object.SetActive(false);
        else parts.Video.OnShow();
        parts.Video.Object.Get<UIGrayout>()!.SetGrayout(ProfileManager.Profile.CurGiftRewardedVideoCount > 0 ? 1 : 0);
        parts.Video.SetCaption($"− {GiftManager.SkipMinutes}{Localization.Get("minute_short")}");
    }

    private void Start()
    {
        if (parts.Frame.HasJustOpened) return;
        AnalyticsAggregator.LogGiftTimerStart(slot.Params);
        slot.StartUnlock();
        buyBlockedUntil = Time.InputNow + ClickGuardSeconds;
        Refresh();
        parts.Frame.SelectCloseButton();         // the start button had the focus and is hidden now, and the next button costs gems
    }

    private void Buy()
    {
        if (parts.Frame.HasJustOpened || Time.InputNow < buyBlockedUntil) return;
        var (gift, price) = (slot.Params, slot.Price);
        if (ProfileManager.GetResource(ResourceType.Gems) < price)
        {
            NotEnoughResPopup.Show(ResourceType.Gems, price - ProfileManager.GetResource(ResourceType.Gems));
            return;
        }
        AnalyticsAggregator.LogGiftTimerReduce(gift, price);

        Close();
        slot.OpenGift(() => ProfileManager.SpendResource(ResourceType.Gems, price, new GiftOpenSpendPlace(gift.Name!, gift.Level)));
    }

    private void Open()
    {
        Close();
        slot.OpenGift();
    }

    private void Watch()
    {
        if (ProfileManager.Profile.CurGiftRewardedVideoCount <= 0)
        {
            parts.Video.ShowTooltip("lbl_ended_views_ad");
            return;
        }
        var watchedFor = slot;

        parts.Video.OnClick(AdPlacement.Timer_decrease, watched =>
        {
            if (!watched || watchedFor.GetOpenState() != GiftOpenState.InProgress) return;
            ProfileManager.Profile.CurGiftRewardedVideoCount--;
            AnalyticsAggregator.LogGiftTimerReduce(watchedFor.Params, 0);
            watchedFor.ShortenTimer(GiftManager.SkipMinutes);
            if (IsRunning) Refresh();
        });
    }

    private sealed record Parts(
        PopupFrame Frame, GiftContents Contents, Label Time, Button Start, Button Open, Button Buy, Label Price, WatchRewardedVideoBlock Video);
}
