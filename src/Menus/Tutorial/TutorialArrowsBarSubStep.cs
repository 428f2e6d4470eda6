using Kelthorn.Arrows;

namespace Kelthorn.Tutorial;

/// <summary>Asks the player to choose a special arrow. Shown from the player's second turn onwards.</summary>
public sealed class TutorialArrowsBarSubStep : FirstBattleSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_4_begin;

    protected override bool FitsBattleState => !IsFirstTurn && !Zoom.IsZoomed && You.CurrentArrowhead == ArrowheadType.Empty && !HasTriedOthers;

    private static bool HasTriedOthers => You.ArrowStacks.Values.Any(static stack => stack.ArrowType != ArrowheadType.Empty && stack.Shots > 0);

    public override void StartSubStep(TutorialGuide guide)
    {
        DisableAiming(guide);
        Point(guide, static () => (Arrows.IsOpen ? Arrows.FirstIconButton : Arrows.SelectedIconButton).Object.Rect);
    }
}
