using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tools.Saving;

/// <summary>
/// Complete game without a window, started and killed by <see cref="KillTrial"/>. A simulated player at the highest level keeps collecting
/// all rewards on the level map.
/// </summary>
internal static class LevelMapGame
{
    /// <summary>Command-line argument that starts this game.</summary>
    public const string Command = "climb";

    /// <summary>Measure of the player's progress that never decreases.</summary>
    private static int Points => ProfileManager.Profile.PlayerExp + ProfileManager.Profile.PlayerLevelReward;

    /// <summary>Plays the game and prints reports for <see cref="KillTrial"/> until the process is killed. Never returns.</summary>
    /// <param name="folder">Folder for the game's save files.</param>
    public static int Play(string folder)
    {
        using var stage = new HeadlessStage(dataFolder: folder) { AllowsErrors = true };
        var game = new GameApplication { PlayerReady = static () => ProfileManager.Profile.IsTutorCompleted = true };
        game.Start();
        while (!game.IsFirstPageShown)
        {
            stage.Frame();
            Thread.Sleep(1);
        }

        var profile = ProfileManager.Profile;
        int highestLevel = ConfigProvider.GetLevelExp().Count;
        profile.PlayerLevel = Math.Max(profile.PlayerLevel, highestLevel);
        Report.Send(Report.Loaded, Points);
        Report.Send(Report.Found, GetStateHash());

        // A save contains at least everything that the player had when the previous save finished.
        int pointsAtLastSave = 0;
        int reportedState = 0;
        SaveProvider.SaveCompleted += success =>
        {
            Report.Send(success ? Report.Saved : Report.Failed, pointsAtLastSave);
            pointsAtLastSave = Points;
        };

        while (true)
        {
            if (!profile.LevelRewardIsAvailable)
            {
                // Make all rewards available again, without changing the player's points.
                profile.PlayerExp += highestLevel - 1;
                profile.PlayerLevelReward = 1;
                UiController.ChangeScreen(LevelMapPopup.PageName);
            }
            if (!UiController.IsPageShown(LevelMapPopup.PageName)) UiController.ChangeScreen(LevelMapPopup.PageName);
            bool isPressed = UiController.HasPopup && stage.Stage.Clock.Frame % 8 == 0;
            if (isPressed) Run(new InputEvent.Key(KeyCode.Enter, true));
            Run(new InputEvent.Key(KeyCode.Enter, !isPressed));
        }

        // Report changes in the frame in which they happen, because a save that is already under way may include them.
        void Run(InputEvent input)
        {
            for (int i = 0; i < 3; i++)
            {
                if (i == 0) stage.Frame(events: input);
                else stage.Frame();
                int state = GetStateHash();
                if (state != reportedState) Report.Send(Report.Changed, state);
                reportedState = state;
            }
        }
    }

    /// <summary>
    /// Returns a hash of the player's progress, resources, chests, arrow levels and arenas. <see cref="KillTrial"/> compares it with
    /// earlier ones to detect incomplete saves.
    /// </summary>
    private static int GetStateHash()
    {
        var profile = ProfileManager.Profile;
        int[] values =
        [
            Points,
            .. Enum.GetValues<ResourceType>().Select(ProfileManager.GetResource),
            .. Enum.GetValues<ChestType>().Select(ChestProfile.GetChestValue),
            .. profile.ArrowLevels.OrderBy(static arrow => arrow.Key).Select(static arrow => arrow.Value),
            profile.OpenedArenas.Count,
            profile.OpenedMaps.Count,
        ];
        return values.Aggregate(17, static (sum, value) => unchecked(sum * 31 + value));
    }
}
