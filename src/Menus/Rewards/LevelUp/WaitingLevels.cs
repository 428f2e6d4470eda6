using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Hands out what the player's new levels bring, one after the other, as soon as the page is quiet. Whoever leaves one of them finds the others at his next visit.
/// Once there is a map of the levels, he fetches them there.
/// </summary>
internal sealed class WaitingLevels : Script
{
    private const string LevelMap = "LevelMapScreen";

    /// <summary>What else wants to greet the player comes before.</summary>
    private const float Patience = 0.8f;

    private float wait;
    private bool isHandingOut;

    private static bool IsQuiet => !UiController.HasPopup && OverlayPopupController.I.HasNoActivePopup() && !UITransitionEffect.I.IsPlaying;

    /// <summary>Something is shown on the page for so long.</summary>
    public void WaitFor(float seconds) => wait = MathF.Max(wait, seconds);

    protected override void OnEnabled() => (wait, isHandingOut) = (Patience, false);

    protected override void OnFrame()
    {
        if (isHandingOut || !ProfileManager.Profile.LevelRewardIsAvailable || !ProfileManager.IsTutorialCompleted || !IsQuiet) return;
        if (wait == Patience) LevelUpPopup.Prepare();
        wait -= Time.Delta;
        if (wait > 0 || UiController.GetPage(LevelMap) is not null) return;
        isHandingOut = true;
        ShowNext();
    }

    private static void ShowNext()
    {
        var profile = ProfileManager.Profile;
        if (profile.LevelRewardIsAvailable) LevelUpPopup.ShowLevel(profile.PlayerLevelReward + 1, ShowNext);
    }
}
