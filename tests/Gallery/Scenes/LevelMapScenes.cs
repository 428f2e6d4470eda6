using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the level map.</summary>
internal static class LevelMapScenes
{
    private const double SecondsToHomePage = 4, SecondsToSettle = 1;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("levels"),
        Show("levels-german", LangType.De),
        Show("levels-russian", LangType.Ru),
        Show("levels-japanese", LangType.Ja),
        Show("levels-first", level: 1),
        Show("levels-last", level: 68),
        Show("levels-ice", level: 31),
        Show("levels-jungle", level: 42),
        Show("levels-volcano", level: 53),
        Show("levels-castle", level: 25),
        Show("levels-late", level: 60),
        Show("levels-walking", collectedLevel: 10, seconds: 1.4),
        Show("levels-reached", collectedLevel: 10, seconds: 1.85),
        Show("levels-keys", play: static stage =>
        {
            for (int i = 0; i < 5; i++)
            {
                stage.Press(KeyCode.Right, 0.4);
            }
        }),
        Show("levels-about", play: static stage => MenuScenes.Click(stage, static button => button.Object.GetInParents<StagePanel>() is { Number: 14 })),
    ];

    /// <summary>Creates a gallery entry that opens the level map and then performs some actions.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="language">Display language.</param>
    /// <param name="level">The player's level.</param>
    /// <param name="collectedLevel">Highest level whose reward the player has claimed. Pass 0 if no rewards are left to claim.</param>
    /// <param name="seconds">Time between opening the map and the actions, in seconds.</param>
    /// <param name="play">Simulates the player's actions before the screenshot.</param>
    private static Entry Show(
        string name,
        LangType language = LangType.En,
        int level = 12,
        int collectedLevel = 0,
        double seconds = SecondsToSettle,
        Action<HeadlessStage>? play = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            int levelStart = ProfileManager.GetTotalExpForLevel(level);
            int nextLevelStart = ProfileManager.GetTotalExpForLevel(level + 1);
            var profile = ProfileManager.Profile;
            profile.PlayerLevel = level;
            profile.PlayerLevelReward = collectedLevel > 0 ? collectedLevel : level;
            profile.PlayerExp = levelStart + (nextLevelStart - levelStart) * 45 / 100;

            UiController.ChangeScreen(LevelMapPopup.PageName);
            stage.Run(seconds);
            play?.Invoke(stage);
        });
}
