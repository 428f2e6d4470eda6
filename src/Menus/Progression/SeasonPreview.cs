using Kelthorn.Profile;

namespace Kelthorn.Progression;

/// <summary>Which season the player has already seen on this machine.</summary>
public static class SeasonPreview
{
    extension(BattlePassManager)
    {
        /// <summary>The season isn't new to the player.</summary>
        public static bool IsCurrentSeasonViewed() => SaveProvider.GetViewedSeasonIndex() >= BattlePassManager.GetCurrentSeasonNumber;

        /// <summary>Once the menus have opened, the season counts as seen.</summary>
        public static void PlayPreview()
        {
            if (BattlePassManager.IsSeasonActive && !BattlePassManager.IsCurrentSeasonViewed()) SaveProvider.SaveViewedSeasonIndex(BattlePassManager.GetCurrentSeasonNumber);
        }
    }
}
