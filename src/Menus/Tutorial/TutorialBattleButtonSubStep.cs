using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Leads into the first duel.</summary>
internal sealed class TutorialBattleButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_10_begin;

    protected internal override string Page => TournamentScreenUI.PageName;

    public override void StartSubStep(TutorialGuide guide) =>
        guide.Point(static () => UiController.GetPanel<TournamentScreenUI>(TournamentScreenUI.PageName)?.BattleButton, "tutorial_battle");
}
