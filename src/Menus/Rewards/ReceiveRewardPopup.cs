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
/// Popup that shows the rewards a player has just received. They are granted before the popup opens, so closing it early loses nothing. A
/// click anywhere closes the popup.
/// </summary>
public class ReceiveRewardPopup : UIScript
{
    public const string PageName = "ReceiveRewardPopup";

    /// <summary>Delay before the player can close the popup, in seconds.</summary>
    protected const float DelayBeforeClose = 0.6f;

    private const float CaptionTop = 1010, CaptionHeight = 48, CaptionSize = 28, FadeSeconds = 0.15f;

    private readonly string page;
    private readonly PopupFrame frame;
    private readonly RewardCardRow cards;
    private readonly Label caption;
    private IReadOnlyList<GrantedReward> rewards = [];
    private IRewardItem? extraReward;
    private Action? onClosed;
    private bool canClose;

    protected ReceiveRewardPopup(PageMaker make, UiController pages, string page)
    {
        this.page = page;
        frame = make.PopupWithoutCard(pages, page, "lbl_reward_");
        frame.Closed = TryClose;
        frame.AnywhereButton!.Clicked += TryClose;
        cards = new(make, frame.Card);
        caption = make.Text(frame.Card, "lbl_taptocontinue", CaptionSize, make.World.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, CaptionTop, Style.W, CaptionHeight);
        frame.Object.Get<UiPanel>()!.OnHidden += _ => AfterClosed();
        frame.Object.Add(this);
    }

    /// <summary>Content area of the popup, 1920 x 1080 canvas units in size.</summary>
    protected RectTransform Sheet => frame.Card;

    public static void Build(PageMaker make, UiController pages) => _ = new ReceiveRewardPopup(make, pages, PageName);

    /// <summary>Grants a reward and shows it in the popup. If the reward is a gift, it opens after the popup has closed.</summary>
    /// <param name="reward">Reward to grant.</param>
    /// <param name="onClosed">Called when the player has seen everything, including the contents of a gift and the extra reward.</param>
    /// <param name="mode">Reason for the reward, which determines the title.</param>
    /// <param name="extraReward">Reward to offer afterwards for watching an advert, if adverts are available.</param>
    /// <param name="pay">Takes the cost from the player, in the same step. Pass null if the reward is free.</param>
    public static void ShowReward(
        IRewardItem reward, Action? onClosed = null, ReceiveRewardMode mode = ReceiveRewardMode.None, IRewardItem? extraReward = null, Action? pay = null)
    {
        var booked = SingleReward.Grant(reward, pay, onClosed)!;
        ShowRewards([booked], () => SingleReward.OpenGiftOrContinue(booked, onClosed), mode, extraReward);
    }

    /// <summary>Shows rewards that have already been granted.</summary>
    /// <param name="rewards">Rewards to show, each on its own card.</param>
    /// <inheritdoc cref="ShowReward"/>
    public static void ShowRewards(
        IReadOnlyList<GrantedReward> rewards, Action? onClosed = null, ReceiveRewardMode mode = ReceiveRewardMode.None, IRewardItem? extraReward = null)
    {
        if (UiController.GetPanel<ReceiveRewardPopup>(PageName) is not { } popup) return;
        popup.extraReward = extraReward;
        popup.Open([.. rewards.Select(RewardFace.Of)], onClosed, mode);
        popup.rewards = rewards;
        popup.StartRoutine(popup.Reveal());
    }

    /// <summary>Opens the popup and turns over its cards. The player can't close it until <see cref="AllowClosing"/> is called.</summary>
    protected void Open(IReadOnlyList<PrizeCard.Face> faces, Action? onClosed, ReceiveRewardMode mode)
    {
        this.onClosed = onClosed;
        canClose = false;
        caption.Alpha = 0;
        LocalizationItem.Set(frame.Title, mode == ReceiveRewardMode.ChestMilestone ? "lbl_milestone_completed" : "lbl_reward_");
        cards.SetCards(faces);
        SoundManager.PlaySound("PrizePopup");
        UiController.Open(page);
        cards.TurnAll();
    }

    /// <summary>Animates received currencies flying to their counters. Other rewards stay on their cards.</summary>
    protected void FlyToCounters(IReadOnlyList<GrantedReward> rewards)
    {
        for (int i = 0; i < rewards.Count; i++) ExtraLayerUI.I.PlayAddAnimation(rewards[i], cards.Cards[i].Transform.Position, hidesAfterwards: false);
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
        FlyToCounters(rewards);
        AllowClosing();
    }

    private void TryClose()
    {
        if (!canClose) return;
        canClose = false;
        StopAllRoutines();
        ExtraLayerUI.I.HideAllPanels();
        ClosePopup();
    }

    private void AfterClosed()
    {
        var extra = extraReward;
        var callback = onClosed;
        extraReward = null;
        onClosed = null;

        if (extra is not null && WatchRewardedVideoBlock.IsOffered)
            ReceiveRewardExtraAdPopup.ShowReward(extra, callback);
        else callback?.Invoke();
    }
}
