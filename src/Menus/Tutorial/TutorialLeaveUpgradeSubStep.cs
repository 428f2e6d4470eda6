using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>
/// Prompts the player to leave the upgrade page after their first upgrade. A tooltip explains that upgrades increase the player's strength.
/// </summary>
public sealed class TutorialLeaveUpgradeSubStep() : TutorialWayOutSubStep(TutorialSubStepId.sub_14_begin, UpgradeScreen.PageName)
{
    public override void StartSubStep(TutorialGuide guide)
    {
        base.StartSubStep(guide);
        guide.Point(FindWayOut, "TutorialStrengthTooltip", static () => TopMainUI.I.StrengthPanel.TooltipRoot);
        guide.Report(AnalyticsEventType.TutorialUpgradeFinish);
    }
}
