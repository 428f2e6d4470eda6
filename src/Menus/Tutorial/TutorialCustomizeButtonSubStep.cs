using Kelthorn.Menus;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Leads to the wardrobe, where something new hangs.</summary>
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
