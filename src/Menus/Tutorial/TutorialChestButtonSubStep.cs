using Kelthorn.Menus;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the home page's chest button after the player has received their first chest.</summary>
public sealed class TutorialChestButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_16_begin;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.ChestButton.Rect, "lbl_tooltip_IsAvailableChest");
        guide.Lock(TopMainUI.PageName, BottomMainUI.PageName);
        guide.Report(AnalyticsEventType.TutorialCustomizationStart);
    }
}
