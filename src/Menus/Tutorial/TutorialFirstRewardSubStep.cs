using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>Shows the player's first special arrows in a popup when they visit the home page for the first time.</summary>
internal sealed class TutorialFirstRewardSubStep : TutorialSubStep
{
    /// <summary>Delay before the popup opens, in seconds. Lets the player see the home page first.</summary>
    private const float PopupDelay = 0.6f;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_5_begin;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Lock(BottomMainUI.PageName, TopMainUI.PageName);
        guide.Listen(() => FirstRewardPopup.OkClicked += guide.Complete, () => FirstRewardPopup.OkClicked -= guide.Complete);
        guide.RunDelayed(PopupDelay, () =>
        {
            guide.ShowPopup(OverlayPopupType.TutorialArrowReward);
            guide.Report(AnalyticsEventType.TutorialArrowsReceivedScreen);
        });
    }
}
