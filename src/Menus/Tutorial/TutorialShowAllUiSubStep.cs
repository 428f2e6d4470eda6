using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>All doors are open, and at the camp lies something to begin with.</summary>
public sealed class TutorialShowAllUiSubStep : TutorialSubStep
{
    /// <summary>Seconds in which he sees the doors, before the popup covers them.</summary>
    private const float FirstLook = 1;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_22_begin;

    /// <summary>It comes with the popup.</summary>
    public override bool IsDone => ProfileManager.Profile.IsStartResourcesReceived;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide) => guide.RunDelayed(FirstLook, () => guide.ShowPopup(OverlayPopupType.TutorialResourceReward));
}
