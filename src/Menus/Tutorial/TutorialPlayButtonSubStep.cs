using Kelthorn.Menus;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the home page's play button, which leads to the arenas.</summary>
internal sealed class TutorialPlayButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_6_begin;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide) =>
        guide.Point(static () => UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.PlayButton.Rect, "tutorial_play");
}
