using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>The player has opened his first chest. If he has more, he opens those before he goes.</summary>
public sealed class TutorialLeaveChestsSubStep() : TutorialWayOutSubStep(TutorialSubStepId.sub_18_begin, ChestsScreen.PageName)
{
    public override void StartSubStep(TutorialGuide guide)
    {
        base.StartSubStep(guide);
        guide.Point(() => UiController.GetPanel<ChestsScreen>(ChestsScreen.PageName)?.OpenButton?.Rect ?? FindWayOut());
    }
}
