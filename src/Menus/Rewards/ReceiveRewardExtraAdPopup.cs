/*
 * Shows a reward without granting it; the grant happens only when the advert block runs the
 * callback it gets in Watch. ShowReward fills the already built popup, opens it and allows closing
 * after the base class's delay, whether or not an advert is watched. Give then books the reward
 * and animates it, and the base class runs onClosed once the page is hidden.
 */
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>Popup that offers an additional reward for watching an advert. Closing the popup declines the offer.</summary>
public sealed class ReceiveRewardExtraAdPopup : ReceiveRewardPopup
{
    public new const string PageName = "ReceiveRewardExtraAdPopup";

    private const float ButtonTop = 880, ButtonWidth = 360, ButtonHeight = 96;

    private readonly WatchRewardedVideoBlock watch;
    private IRewardItem reward = null!;

    private ReceiveRewardExtraAdPopup(PageMaker make, UiController pages) : base(make, pages, PageName)
    {
        watch = WatchRewardedVideoBlock.Build(make, Sheet);
        watch.Object.Rect.Place((Style.W - ButtonWidth) / 2, ButtonTop, ButtonWidth, ButtonHeight);
        watch.Clicked += Watch;
    }

    public static new void Build(PageMaker make, UiController pages) => _ = new ReceiveRewardExtraAdPopup(make, pages);

    public static void ShowReward(IRewardItem reward, Action? onClosed = null)
    {
        if (UiController.GetPanel<ReceiveRewardExtraAdPopup>(PageName) is not { } popup) return;
        popup.reward = reward;
        popup.Open([new(RewardFace.PrizeOf(reward))], onClosed, ReceiveRewardMode.None);
        popup.watch.Interactable = true;
        popup.watch.OnShow();
        popup.RunDelayed(DelayBeforeClose, popup.AllowClosing);
    }

    protected override void ClosePopup()
    {
        watch.OnHide();
        base.ClosePopup();
    }

    private void Watch()
    {
        // The local copy ties the callback to the reward on offer at the click, even if ShowReward
        // replaces the field before the advert ends.
        var offeredReward = reward;
        watch.OnClick(AdPlacement.Resource_ad_reward, () => Give(offeredReward));
    }

    private void Give(IRewardItem offeredReward)
    {
        // Granting comes before the IsRunning check, so closing the popup early skips only the
        // animation, not the reward.
        var booked = RewardLedger.Grant([offeredReward]);
        // The player may have closed the popup during the advert.
        if (!IsRunning) return;
        FlyToCounters(booked);
        AllowClosing();
    }
}
