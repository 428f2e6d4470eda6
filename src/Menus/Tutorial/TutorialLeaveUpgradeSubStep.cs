using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>The player has made his first arrow better, and sees what that is good for.</summary>
public sealed class TutorialLeaveUpgradeSubStep() : TutorialWayOutSubStep(TutorialSubStepId.sub_14_begin, UpgradeScreen.PageName)
{
    public override void StartSubStep(TutorialGuide guide)
    {
        base.StartSubStep(guide);
        guide.Point(FindWayOut, "TutorialStrengthTooltip", static () => TopMainUI.I.StrengthPanel.TooltipRoot);
        guide.Report(AnalyticsEventType.TutorialUpgradeFinish);
    }
}
