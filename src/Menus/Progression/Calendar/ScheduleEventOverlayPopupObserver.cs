using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Shows a tooltip when the player clicks a future day, explaining why its reward can't be claimed yet.</summary>
internal sealed class ScheduleEventOverlayPopupObserver(UITooltipSpot tooltipSpot) : UIScript
{
    protected override void OnCreated() =>
        Object.Get<ScheduleEventOverlayPopup>()!.ItemClicked += day => UITooltipManager.I.ShowTooltip(tooltipSpot.Id, day.TooltipRoot);
}
