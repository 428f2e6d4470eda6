using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Shows what the player has just got. It is booked before the popup comes: currencies only fly into a counter, and whoever closes it at once has lost nothing. It
/// goes on wherever it is clicked.
/// </summary>
public class ReceiveRewardPopup : UIScript
{
    public const string PageName = "ReceiveRewardPopup";

    protected const float DelayBeforeClose = 0.6f;

    private const float CaptionTop = 1010, CaptionHeight = 48, CaptionSize = 28, FadeSeconds = 0.15f;

    private readonly string page;
    private readonly PopupFrame frame;
    private readonly GivenCards cards;
    private readonly Label caption;
    private IReadOnlyList<GrantedReward> rewards = [];
    private IRewardItem? extraReward;
    private Action? onClosed;
    private bool canClose;

    protected ReceiveRewardPopup(PageMaker make, UiController pages, string page)
    {
        this.page = page;
        frame = make.OpenPopup(pages, page, "lbl_reward_");
        frame.Closed = GoOn;
        frame.Anywhere!.Clicked += GoOn;
        cards = new(make, frame.Card);
        caption = make.Text(frame.Card, "lbl_taptocontinue", CaptionSize, make.World.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, CaptionTop, Style.W, CaptionHeight);
        frame.Object.Get<UiPanel>()!.OnHidden += _ => AfterClosed();
        frame.Object.Add(this);
    }

    /// <summary>Of the size of a drawing.</summary>
    protected RectTransform Sheet => frame.Card;

    public static void Build(PageMaker make, UiController pages) => _ = new ReceiveRewardPopup(make, pages, PageName);

    /// <summary>Gives something and shows it.</summary>
    /// <param name="onClosed">Runs when it was looked at.</param>
    /// <param name="extraReward">Follows for an advert, if there are any.</param>
    /// <param name="pay">Takes what it costs, in the same step.</param>
    public static void ShowReward(IRewardItem reward, Action? onClosed = null, ReceiveRewardMode mode = ReceiveRewardMode.None, IRewardItem? extraReward = null, Action? pay = null)
    {
        var booked = GivenGift.Book(reward, pay, onClosed)!;
        ShowRewards([booked], () => GivenGift.GoOn(booked, onClosed), mode, extraReward);
    }

    /// <summary>Shows a handful that has been booked.</summary>
    /// <inheritdoc cref="ShowReward"/>
    public static void ShowRewards(IReadOnlyList<GrantedReward> rewards, Action? onClosed = null, ReceiveRewardMode mode = ReceiveRewardMode.None, IRewardItem? extraReward = null)
    {
        if (UiController.GetPanel<ReceiveRewardPopup>(PageName) is not { } popup) return;
        popup.extraReward = extraReward;
        popup.Open([.. rewards.Select(RewardFace.Of)], onClosed, mode);
        popup.rewards = rewards;
        popup.StartRoutine(popup.Reveal());
    }

    /// <summary>Cards, face down.</summary>
    protected void Open(IReadOnlyList<PrizeCard.Face> faces, Action? onClosed, ReceiveRewardMode mode)
    {
        this.onClosed = onClosed;
        canClose = false;
        caption.Alpha = 0;
        LocalizationItem.Set(frame.Title, mode == ReceiveRewardMode.ChestMilestone ? "lbl_milestone_completed" : "lbl_reward_");
        cards.Lay(faces);
        SoundManager.PlaySound("PrizePopup");
        UiController.Open(page);
        cards.Turn();
    }

    /// <summary>Currencies fly into their counters; all else has its place on the card.</summary>
    protected void FlyIn(IReadOnlyList<GrantedReward> rewards)
    {
        for (int i = 0; i < rewards.Count; i++) ExtraLayerUI.I.Count(rewards[i], cards.Cards[i].Transform.Position, hidesAfterwards: false);
    }

    protected void AllowClosing()
    {
        if (canClose) return;
        canClose = true;
        caption.FadeTo(1, FadeSeconds);
    }

    protected virtual void ClosePopup()
    {
        if (extraReward is not null && WatchRewardedVideoBlock.IsOffered) UIBlurBack.I.SkipNextAnimation();
        UiController.Close(page);
        SoundManager.PlaySound("PopupClose");
    }

    private IEnumerator Reveal()
    {
        yield return Wait.Seconds(DelayBeforeClose);
        FlyIn(rewards);
        AllowClosing();
    }

    private void GoOn()
    {
        if (!canClose) return;
        canClose = false;
        StopAllRoutines();
        ExtraLayerUI.I.HideAllPanels();
        ClosePopup();
    }

    private void AfterClosed()
    {
        var (extra, then) = (extraReward, onClosed);
        (extraReward, onClosed) = (null, null);
        if (extra is not null && WatchRewardedVideoBlock.IsOffered) ReceiveRewardExtraAdPopup.ShowReward(extra, then);
        else then?.Invoke();
    }
}
