using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>When something may come by itself: over the first page, with nothing else on it or on its way, to somebody who knows his way about.</summary>
internal static class QuietMoment
{
    private const int LastStepWithout = 9;

    public static bool IsNow =>
        KnowsHisWay && ProfileManager.Profile.IsStartResourcesReceived && UiController.IsPageShown(BottomMainUI.PageName) && !UiController.HasPopup
        && OverlayPopupController.I.HasNoActivePopup() && !UITransitionEffect.I.IsPlaying;

    public static bool KnowsHisWay => ProfileManager.IsTutorialCompleted || ProfileManager.Profile.CurrentTutorStep > LastStepWithout;
}
