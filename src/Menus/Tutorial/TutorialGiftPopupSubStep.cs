using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the button in the gift popup that opens the player's first gift.</summary>
internal sealed class TutorialGiftPopupSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_11_begin;

    public override bool IsNow => UiController.GetPanel<GiftOpenPopup>(Page) is { Object.IsActive: true, TutorialButton.Object.IsActive: true };

    public override bool IsDone => TutorialOpenGiftSubStep.HasOpened;

    protected internal override string Page => GiftOpenPopup.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => UiController.GetPanel<GiftOpenPopup>(GiftOpenPopup.PageName)?.TutorialButton.Rect);
    }
}
