using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>Shows the complete home page, and then a popup with more starting resources.</summary>
public sealed class TutorialShowAllUiSubStep : TutorialSubStep
{
    /// <summary>How long the player sees the home page before the popup covers it, in seconds.</summary>
    private const float PopupDelay = 1;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_22_begin;

    public override bool IsDone => ProfileManager.Profile.IsStartResourcesReceived;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide) => guide.RunDelayed(PopupDelay, () => guide.ShowPopup(OverlayPopupType.TutorialResourceReward));
}
