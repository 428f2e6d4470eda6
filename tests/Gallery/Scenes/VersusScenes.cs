using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What a player sees before and after a battle.</summary>
internal static class VersusScenes
{
    private const double UntilFirstPage = 4, UntilFound = 12;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Search("searching"), Search("searching-german", LangType.De), Search("searching-japanese", LangType.Ja),
        Meet("versus"), Meet("versus-russian", LangType.Ru),
        Show("won", isWon: true), Show("won-german", isWon: true, LangType.De), Show("won-russian", isWon: true, LangType.Ru),
        ShowFirst("won-new-level", isWon: true), ShowFirst("lost-first", isWon: false), ShowFirst("won-new-level-russian", isWon: true, LangType.Ru),
        Show("lost", isWon: false), Show("lost-japanese", isWon: false, LangType.Ja),
    ];

    /// <summary>A battle is over, and booked.</summary>
    public static void EndBattle(bool isWon)
    {
        ProfileManager.Profile.NumOfPlayedBattles = 20;
        VersusScreen.SetEntry(3, isWon ? VersusScreen.State.Win : VersusScreen.State.Lose);
        BotMatch.Prepare();
        BattleAccount.Open();
        BattleAccount.Settle(isWon);
    }

    private static Entry Search(string name, LangType language = LangType.En) =>
        new(name, () => MenuScenes.Start(language), UntilFirstPage, static stage => OpenSearch(stage, 1.2));

    private static Entry Meet(string name, LangType language = LangType.En) => new(name, () => MenuScenes.Start(language), UntilFirstPage, static stage =>
    {
        OpenSearch(stage, 0.5);
        stage.RunUntil(static () => MultiplayerStuff.Exists, UntilFound);
        stage.Run(2.2);
    });

    private static Entry Show(string name, bool isWon, LangType language = LangType.En) => new(name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
    {
        EndBattle(isWon);
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(5);
    });

    /// <summary>The end of a new player's first battle; if he has won it, he was about to reach the second level.</summary>
    private static Entry ShowFirst(string name, bool isWon, LangType language = LangType.En) => new(name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
    {
        var profile = ProfileManager.Profile;
        (profile.PlayerLevel, profile.PlayerExp) = (1, isWon ? ProfileManager.GetTotalExpForLevel(2) - 8 : 0);
        VersusScreen.SetEntry(1, isWon ? VersusScreen.State.Win : VersusScreen.State.Lose);
        BotMatch.Prepare();
        BattleAccount.Open();
        BattleAccount.Settle(isWon);
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(5);
    });

    private static void OpenSearch(HeadlessStage stage, double seconds)
    {
        VersusScreen.SetEntry(3, VersusScreen.State.Searching);
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(seconds);
    }
}
