using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>Shows the complete home page, and then a popup with more starting resources.</summary>
public sealed class TutorialShowAllUiSubStep : TutorialSubStep
{
    /// <summary>Delay before the popup opens, in seconds. Lets the player see the home page first.</summary>
    private const float PopupDelay = 1;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_22_begin;

    public override bool IsDone => ProfileManager.Profile.IsStartResourcesReceived;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide) => guide.RunDelayed(PopupDelay, () => guide.ShowPopup(OverlayPopupType.TutorialResourceReward));
}
