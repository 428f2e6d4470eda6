using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Home page button that opens the daily rewards calendar. It has a badge while the player can claim a reward.</summary>
internal sealed class DailyRewardBtnHide(PaperBadge badge) : UIScript
{
    private DateTime lastRefreshDay;

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var button = make.PageButton(parent, Icon.Calendar, "lbl_daily");
        button.Clicked += ScheduleEventOverlayPopup.OnShowScheduleEventPopup;
        button.Object.Add(new DailyRewardBtnHide(make.Paper.Badge(button.Rect, isHighlighted: true)));
        return button;
    }

    protected override void OnEnabled()
    {
        ScheduleEventOverlayPopup.CanTakeChanged += ShowBadge;
        Refresh();
    }

    protected override void OnDisabled() => ScheduleEventOverlayPopup.CanTakeChanged -= ShowBadge;

    /// <summary>Checks for a new reward when the date changes.</summary>
    protected override void OnFrame()
    {
        if (TimeManager.Now.Date != lastRefreshDay) Refresh();
    }

    private void Refresh()
    {
        lastRefreshDay = TimeManager.Now.Date;
        ScheduleEventOverlayPopup.Refresh();
        ShowBadge(ScheduleEventOverlayPopup.CanTake);
    }

    private void ShowBadge(bool canTake) => badge.Show(canTake ? 1 : 0);
}
