using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Shows a tooltip with the required level when the player clicks a reward's sign on the level map.</summary>
internal sealed class LevelMapPopupObserver : UIScript
{
    private UITooltipSpot tooltipSpot = null!;

    protected override void OnCreated()
    {
        tooltipSpot = Object.Add(new UITooltipSpot { Content = TooltipContents.Number("lbl_tooltip_levelstage") });
        var map = Object.Get<LevelMapPopup>()!;
        Listen(() => map.StageClicked += OnStageClicked, () => map.StageClicked -= OnStageClicked);
    }

    private void OnStageClicked(StageClickInfo stage)
    {
        if (stage.State == StageState.Next)
            UITooltipManager.I.ShowTooltip(tooltipSpot.Id, stage.TooltipRoot, stage.Number);
    }
}
