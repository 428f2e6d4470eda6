using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Determines when a popup may open automatically without interrupting the player.</summary>
internal static class QuietMoment
{
    /// <summary>
    /// Whether the player has finished the tutorial and is on the home page, with no popup, transition or tutorial hint in progress.
    /// </summary>
    public static bool IsNow =>
        ProfileManager.IsTutorialCompleted
        && ProfileManager.Profile.IsStartResourcesReceived
        && UiController.IsPageVisible(BottomMainUI.PageName)
        && !UiController.HasPopup
        && OverlayPopupController.I.HasNoActivePopup()
        && !UITransitionEffect.I.IsPlaying
        && TutorialGuide.Current is null;
}
