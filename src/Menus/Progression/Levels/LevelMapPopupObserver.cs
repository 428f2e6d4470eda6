using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Shows a tooltip with the required player level when the player clicks a locked reward on the level map.</summary>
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
