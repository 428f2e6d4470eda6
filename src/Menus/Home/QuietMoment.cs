using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>When something may come by itself: over the first page, with nothing else on it or on its way, to somebody who knows his way about.</summary>
internal static class QuietMoment
{
    public static bool IsNow =>
        ProfileManager.IsTutorialCompleted && ProfileManager.Profile.IsStartResourcesReceived && UiController.IsPageVisible(BottomMainUI.PageName) && !UiController.HasPopup
        && OverlayPopupController.I.HasNoActivePopup() && !UITransitionEffect.I.IsPlaying && TutorialGuide.Current is null;
}
