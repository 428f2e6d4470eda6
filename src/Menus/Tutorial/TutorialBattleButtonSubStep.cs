using Kelthorn.Engine;
using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the button that starts the player's first duel.</summary>
internal sealed class TutorialBattleButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_10_begin;

    protected internal override string Page => TournamentScreenUI.PageName;

    private static RectTransform? Button => UiController.GetPanel<TournamentScreenUI>(TournamentScreenUI.PageName)?.BattleButton;

    public override void StartSubStep(TutorialGuide guide)
    {
        // The tooltip points at the whole arena card, so that it doesn't cover the prize on the card.
        guide.Point(static () => Button, "tutorial_battle", getTooltipTarget: static () => Button?.Object.GetInParents<UIArenaInfoPanel>()?.Object.Rect);
    }
}
