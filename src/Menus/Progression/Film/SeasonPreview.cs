using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// Plays the cutscene of a new battle pass season, once per device. It plays when the menus first open after the game has started, or
/// otherwise when the player opens the battle pass page.
/// </summary>
public static class SeasonPreview
{
    /// <summary>
    /// Whether the season's cutscene may play the next time the menus open. Only true right after the game has started, for players who
    /// have completed the tutorial.
    /// </summary>
    internal static bool MayPlayWithMenus { get; set; }

    extension(BattlePassManager)
    {
        /// <summary>Returns whether the current season's cutscene has already been played on this device.</summary>
        public static bool IsCurrentSeasonViewed() => SaveProvider.GetViewedSeasonIndex() >= BattlePassManager.GetCurrentSeasonNumber;

        /// <summary>
        /// Plays the current season's cutscene if the player hasn't seen it yet. It doesn't play on the player's first day, when everything
        /// is new. Call this while a transition covers the screen.
        /// </summary>
        /// <param name="onClosed">
        /// Called when the player closes the cutscene and stays on the current page, or immediately if the cutscene doesn't play.
        /// </param>
        public static void PlayPreview(Action? onClosed = null)
        {
            bool isDue = BattlePassManager.IsSeasonActive && !BattlePassManager.IsCurrentSeasonViewed() && ProfileManager.Profile.TimeProfile.daysPlayed > 1;
            if (isDue) ShowPreview(onClosed);
            else onClosed?.Invoke();
        }

        /// <summary>Plays the current season's cutscene, even if the player has already seen it.</summary>
        /// <param name="onClosed">Called when the player closes the cutscene and stays on the current page.</param>
        public static void ShowPreview(Action? onClosed = null)
        {
            if (BattlePassManager.CurrentSeasonSettings is not { } season) return;
            int number = BattlePassManager.GetCurrentSeasonNumber;
            VideoProvider.Play(season.VideoClipName, OpenPass, onClosed, () => SaveProvider.SaveViewedSeasonIndex(number));
        }
    }

    private static void OpenPass()
    {
        if (!UiController.IsPageShown(BattlePassScreen.PageName)) UiController.ChangeScreen(BattlePassScreen.PageName);
    }
}
