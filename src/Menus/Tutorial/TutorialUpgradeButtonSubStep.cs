using Kelthorn.Menus;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the home page's upgrade button. The player's first gift contained the materials for an upgrade.</summary>
internal sealed class TutorialUpgradeButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_12_begin;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.UpgradesButton.Rect, "upgrade_tooltip_tutorial");
        guide.Lock(BottomMainUI.PageName, TopMainUI.PageName);
        guide.Report(AnalyticsEventType.TutorialUpgradeStart);
    }
}
