using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Says of a day that is still to come why it can't be taken.</summary>
internal sealed class ScheduleEventOverlayPopupObserver(UITooltipSpot tooltipSpot) : UIScript
{
    protected override void OnCreated() =>
        Object.Get<ScheduleEventOverlayPopup>()!.ItemClicked += day => UITooltipManager.I.ShowTooltip(tooltipSpot.Id, day.TooltipRoot);
}
