using Kelthorn.Menus;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the button that opens the player's first chest.</summary>
public sealed class TutorialOpenChestSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_17_begin;

    /// <summary>Whether the player has opened the tutorial chest. By then, its contents have already been added to the profile.</summary>
    public override bool IsDone => ChestProfile.GetChestValue(ChestType.Chest_tutor) == 0;

    protected internal override string Page => ChestsScreen.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => UiController.GetPanel<ChestsScreen>(ChestsScreen.PageName)?.TutorialChestOpenButton?.Rect);
        guide.Lock(TopMainUI.PageName, ChestsScreen.PageName);
    }
}
