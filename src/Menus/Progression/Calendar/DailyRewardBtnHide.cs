using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>The button that opens the calendar of daily rewards. Has a badge while there is a reward to take.</summary>
internal sealed class DailyRewardBtnHide(PaperBadge badge) : UIScript
{
    private DateTime day;

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var door = make.Door(parent, Icon.Calendar, "lbl_daily");
        door.Clicked += ScheduleEventOverlayPopup.OnShowScheduleEventPopup;
        door.Object.Add(new DailyRewardBtnHide(make.Paper.Badge(door.Rect, news: true)));
        return door;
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
        if (TimeManager.Now.Date != day) Refresh();
    }

    private void Refresh()
    {
        day = TimeManager.Now.Date;
        ScheduleEventOverlayPopup.Refresh();
        ShowBadge(ScheduleEventOverlayPopup.CanTake);
    }

    private void ShowBadge(bool canTake) => badge.Show(canTake ? 1 : 0);
}
