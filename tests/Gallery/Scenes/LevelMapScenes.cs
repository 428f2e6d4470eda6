using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>The level map, with a player who has fetched everything, and with one who hasn't.</summary>
internal static class LevelMapScenes
{
    private const double UntilFirstPage = 4, UntilRest = 1;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("levels"), Show("levels-german", LangType.De), Show("levels-russian", LangType.Ru), Show("levels-japanese", LangType.Ja),
        Show("levels-first", level: 1), Show("levels-last", level: 68), Show("levels-ice", level: 31), Show("levels-jungle", level: 42), Show("levels-volcano", level: 53), Show("levels-castle", level: 25), Show("levels-late", level: 60),
        Show("levels-walking", fetched: 10, seconds: 1.4), Show("levels-reached", fetched: 10, seconds: 1.85),
        Show("levels-keys", then: static stage =>
        {
            for (int i = 0; i < 5; i++)
            {
                stage.Press(KeyCode.Right, 0.4);
            }
        }),
        Show("levels-about", then: static stage => MenuScenes.Click(stage, static button => button.Object.GetInParents<StagePanel>() is { Number: 14 })),
    ];

    private static Entry Show(string name, LangType language = LangType.En, int level = 12, int fetched = 0, double seconds = UntilRest, Action<HeadlessStage>? then = null) => new(
        name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            var profile = ProfileManager.Profile;
            (profile.PlayerLevel, profile.PlayerLevelReward) = (level, fetched > 0 ? fetched : level);
            profile.PlayerExp = ProfileManager.GetTotalExpForLevel(level) + (ProfileManager.GetTotalExpForLevel(level + 1) - ProfileManager.GetTotalExpForLevel(level)) * 45 / 100;
            UiController.ChangeScreen(LevelMapPopup.PageName);
            stage.Run(seconds);
            then?.Invoke(stage);
        });
}
