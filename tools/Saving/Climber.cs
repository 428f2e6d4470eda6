using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tools.Saving;

/// <summary>
/// Another game that is killed: the whole one, without a window. Its player has long been on the highest level, and fetches what all levels bring from the map, one after the
/// other and over and over again.
/// </summary>
internal static class Climber
{
    public const string Command = "climb";

    private static int Points => ProfileManager.Profile.PlayerExp + ProfileManager.Profile.PlayerLevelReward;

    public static int Play(string folder)
    {
        using var stage = new HeadlessStage(dataFolder: folder) { AllowsFaults = true };
        var game = new GameApplication { PlayerReady = static () => ProfileManager.Profile.IsTutorCompleted = true };
        game.Start();
        while (!game.IsFirstPageShown)
        {
            stage.Frame();
            Thread.Sleep(1);
        }
        var profile = ProfileManager.Profile;
        int highest = ConfigProvider.GetLevelExp().Count;
        profile.PlayerLevel = Math.Max(profile.PlayerLevel, highest);
        Report.Say(Report.Loaded, Points);
        Report.Say(Report.Found, Describe());

        // What was there when the last save ended is surely in this one.
        int last = 0, shown = 0;
        SaveProvider.SaveCompleted += success =>
        {
            Report.Say(success ? Report.Saved : Report.Failed, last);
            last = Points;
        };
        while (true)
        {
            if (!profile.LevelRewardIsAvailable)
            {
                (profile.PlayerExp, profile.PlayerLevelReward) = (profile.PlayerExp + highest - 1, 1);
                UiController.ChangeScreen(LevelMapPopup.PageName);
            }
            if (!UiController.IsPageShown(LevelMapPopup.PageName)) UiController.ChangeScreen(LevelMapPopup.PageName);
            bool isPressed = UiController.HasPopup && stage.Stage.Clock.Frame % 8 == 0;
            if (isPressed) Run(new InputEvent.Key(KeyCode.Enter, true));
            Run(new InputEvent.Key(KeyCode.Enter, !isPressed));
        }

        // A save that was asked for before may take with it what has just changed: so that is said in the same frame.
        void Run(InputEvent first)
        {
            for (int i = 0; i < 3; i++)
            {
                if (i == 0) stage.Frame(events: first);
                else stage.Frame();
                int now = Describe();
                if (now != shown) Report.Say(Report.Changed, now);
                shown = now;
            }
        }
    }

    /// <summary>A number that any other count of levels, chests, materials and money, or any other arrow or arena would change.</summary>
    private static int Describe()
    {
        var profile = ProfileManager.Profile;
        int[] all =
        [
            Points, .. Enum.GetValues<ResourceType>().Select(ProfileManager.GetResource), .. Enum.GetValues<ChestType>().Select(ChestProfile.GetChestValue),
            .. profile.ArrowLevels.OrderBy(static arrow => arrow.Key).Select(static arrow => arrow.Value), profile.OpenedArenas.Count, profile.OpenedMaps.Count,
        ];
        return all.Aggregate(17, static (sum, part) => unchecked(sum * 31 + part));
    }
}
