using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Explains in a tooltip why the reward of a future day can't be taken yet.</summary>
internal sealed class ScheduleEventOverlayPopupObserver(UITooltipSpot tooltipSpot) : UIScript
{
    protected override void OnCreated() =>
        Object.Get<ScheduleEventOverlayPopup>()!.ItemClicked += day => UITooltipManager.I.ShowTooltip(tooltipSpot.Id, day.TooltipRoot);
}
