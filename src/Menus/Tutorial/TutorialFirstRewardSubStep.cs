using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>Shows the player their special arrows in a popup, on their first visit to the home page.</summary>
internal sealed class TutorialFirstRewardSubStep : TutorialSubStep
{
    /// <summary>How long the player sees the home page before the popup covers it, in seconds.</summary>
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
