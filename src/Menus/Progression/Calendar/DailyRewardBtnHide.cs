using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>The door to the calendar, marked while there is something for today. After the last day it is gone for good.</summary>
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

    /// <summary>The next day brings the next present.</summary>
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
