using Kelthorn.Engine;
using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Leads into the first duel.</summary>
internal sealed class TutorialBattleButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_10_begin;

    protected internal override string Page => TournamentScreenUI.PageName;

    private static RectTransform? Button => UiController.GetPanel<TournamentScreenUI>(TournamentScreenUI.PageName)?.BattleButton;

    /// <summary>The tip stands above the arena's card, on which the prize can be read.</summary>
    public override void StartSubStep(TutorialGuide guide) =>
        guide.Point(static () => Button, "tutorial_battle", about: static () => Button?.Object.GetInParents<UIArenaInfoPanel>()?.Object.Rect);
}
