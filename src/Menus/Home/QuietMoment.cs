using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Decides whether a popup may open without being requested by the player.</summary>
internal static class QuietMoment
{
    /// <summary>Whether the player has finished the tutorial and only the home page is open, without any popup or transition.</summary>
    public static bool IsNow =>
        ProfileManager.IsTutorialCompleted
        && ProfileManager.Profile.IsStartResourcesReceived
        && UiController.IsPageVisible(BottomMainUI.PageName)
        && !UiController.HasPopup
        && OverlayPopupController.I.HasNoActivePopup()
        && !UITransitionEffect.I.IsPlaying
        && TutorialGuide.Current is null;
}
