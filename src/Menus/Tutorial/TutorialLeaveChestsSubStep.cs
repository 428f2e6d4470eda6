using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>
/// Prompts the player to leave the chests page after opening their first chest. If the selected chest can also be opened, points at its
/// open button first.
/// </summary>
public sealed class TutorialLeaveChestsSubStep() : TutorialWayOutSubStep(TutorialSubStepId.sub_18_begin, ChestsScreen.PageName)
{
    public override void StartSubStep(TutorialGuide guide)
    {
        base.StartSubStep(guide);
        guide.Point(() => UiController.GetPanel<ChestsScreen>(ChestsScreen.PageName)?.OpenButton?.Rect ?? FindWayOut());
    }
}
