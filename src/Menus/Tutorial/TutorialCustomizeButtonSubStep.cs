using Kelthorn.Menus;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the home page's wardrobe button when the player has a new item to wear.</summary>
public sealed class TutorialCustomizeButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_18_begin;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.WardrobeButton.Rect, "customization_tutroial_tooltip");
        guide.Lock(TopMainUI.PageName, BottomMainUI.PageName);
    }
}
