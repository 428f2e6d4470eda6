using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>The film of a new season, once on this machine: with the menus after a start of the program, or else when the player opens the pass.</summary>
public static class SeasonPreview
{
    /// <summary>The menus that open next are the first since the program has started, and no duel comes before them.</summary>
    internal static bool ComesWithMenus { get; set; }

    extension(BattlePassManager)
    {
        /// <summary>The season isn't new to the player.</summary>
        public static bool IsCurrentSeasonViewed() => SaveProvider.GetViewedSeasonIndex() >= BattlePassManager.GetCurrentSeasonNumber;

        /// <summary>Shows what is new, while the screen is covered. On his first day everything is, so it waits.</summary>
        /// <param name="next">When the player is where he was.</param>
        public static void PlayPreview(Action? next = null)
        {
            if (BattlePassManager.IsSeasonActive && !BattlePassManager.IsCurrentSeasonViewed() && ProfileManager.Profile.TimeProfile.daysPlayed > 1) ShowPreview(next);
            else next?.Invoke();
        }

        /// <summary>Shows the season's film, also to who has seen it.</summary>
        public static void ShowPreview(Action? next = null)
        {
            if (BattlePassManager.CurrentSeasonSettings is not { } season) return;
            int number = BattlePassManager.GetCurrentSeasonNumber;
            VideoProvider.Play(season.VideoClipName, OpenPass, next, () => SaveProvider.SaveViewedSeasonIndex(number));
        }
    }

    private static void OpenPass()
    {
        if (!UiController.IsPageOpen(BattlePassScreen.PageName)) UiController.ChangeScreen(BattlePassScreen.PageName);
    }
}
