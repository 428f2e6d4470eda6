/*
 * Adds the royal gift's live state to a standard page button. Build lays a bar, a countdown and a
 * badge over the button, and Refresh chooses which of them to show from the profile and
 * QuestManager. Refresh runs on enabling and on two events, which are subscribed only while the
 * script is enabled. A click logs the button's id and opens RoyalGiftOpenPopup.
 */
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Button that opens the royal gift popup. It shows the progress towards the gift, a badge if the gift is ready, or the time until the next
/// one.
/// </summary>
internal sealed class UIRoyalChestBtn : UIScript
{
    /// <summary>
    /// BarLeft is the margin on both sides: a button 200 units wide gets a bar of 200 - 2 * 14 =
    /// 172 units.
    /// </summary>
    private const float BarLeft = 14, BarTop = 74, BarHeight = 10;

    private readonly Parts parts;

    private UIRoyalChestBtn(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += static () =>
        {
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.daily_box);
            UiController.Open(RoyalGiftOpenPopup.PageName);
        };
    }

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var button = make.PageButton(parent, Icon.Royal, "lbl_royal");
        // Looked up before the countdown label is added, so the search can't return that one
        // instead of the button's own name.
        var name = button.Object.GetInChildren<Label>(includeInactive: true)!;
        var bar = make.Paper.Bar(button.Rect, Style.Gold);
        ((RectTransform)bar.Rect.Parent!).Place(BarLeft, BarTop, button.Rect.SizeDelta.X - 2 * BarLeft, BarHeight);

        // The countdown copies the name's colour, anchors, position and size, so it takes exactly
        // the same place. This works because Refresh shows only one of the two at a time.
        var time = make.Paper.Text(button.Rect, "", 22, name.Style.Color, align: SkiaSharp.SKTextAlign.Center);
        time.Wraps = false;
        (time.Rect.AnchorMin, time.Rect.AnchorMax) = (name.Rect.AnchorMin, name.Rect.AnchorMax);
        (time.Rect.AnchoredPosition, time.Rect.SizeDelta) = (name.Rect.AnchoredPosition, name.Rect.SizeDelta);

        button.Object.Add(new UIRoyalChestBtn(new(button, name, bar, time.Object.Add<UITimerCounter>(), make.Paper.Badge(button.Rect, isHighlighted: true))));
        button.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.RoyalQuestReached,
            Screen = BottomMainUI.PageName,
            ResetScreen = RoyalGiftOpenPopup.PageName,
        });
        return button;
    }

    protected override void OnEnabled()
    {
        QuestManager.RoyalGiftProgressChanged += Refresh;
        // The gift amount decides between name and countdown, so the button also listens for
        // changes to chests and gifts, not just to progress.
        ProfileManager.ChestsAndGiftsChanged += Refresh;
        Refresh();
    }

    protected override void OnDisabled()
    {
        QuestManager.RoyalGiftProgressChanged -= Refresh;
        ProfileManager.ChestsAndGiftsChanged -= Refresh;
    }

    private void Refresh()
    {
        bool hasGift = ProfileManager.Profile.CurRoyalGiftAmount > 0;
        parts.Bar.Rect.Parent!.Object.SetActive(hasGift);
        // The cast forces a fractional division: a progress of 3 out of 10 gives 0.3, where
        // whole-number division would give 0.
        parts.Bar.Fraction = ProfileManager.Profile.CurRoyalGiftProgress / (float)SettingsProvider.GetQuestSettings().RoyalGiftProgressBar;
        parts.Name.Object.SetActive(hasGift);
        parts.Time.Object.SetActive(!hasGift);
        parts.Ready.Show(QuestManager.IsRoyalGiftReady ? 1 : 0);
        // The countdown is started only while its label is visible, after SetActive has switched
        // it on.
        if (!hasGift) parts.Time.StartTimer(QuestManager.TimeToNextRoyalGift);
    }

    private sealed record Parts(Button Button, Label Name, PaperBar Bar, UITimerCounter Time, PaperBadge Ready);
}
