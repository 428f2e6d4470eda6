using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Shows a tooltip when the player clicks a reward sign on the level map. It says which level the reward requires.</summary>
internal sealed class LevelMapPopupObserver : UIScript
{
    private UITooltipSpot spot = null!;

    protected override void OnCreated()
    {
        spot = Object.Add(new UITooltipSpot { Content = TooltipContents.Number("lbl_tooltip_levelstage") });
        var map = Object.Get<LevelMapPopup>()!;
        Listen(() => map.StageClicked += Explain, () => map.StageClicked -= Explain);
    }

    private void Explain(StageClickInfo stage)
    {
        if (stage.State == StageState.Next) UITooltipManager.I.ShowTooltip(spot.Id, stage.TooltipRoot, stage.Number);
    }
}
