using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What a player sees before and after a battle.</summary>
internal static class VersusScenes
{
    private const double UntilFirstPage = 4, UntilFound = 12;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("searching", Start, UntilFirstPage, play: static stage => Open(stage, VersusScreen.State.Searching, 1.2)),
        new("versus", Start, UntilFirstPage, play: static stage =>
        {
            Open(stage, VersusScreen.State.Searching, 0.5);
            stage.RunUntil(static () => MultiplayerStuff.Exists, UntilFound);
            stage.Run(2.2);
        }),
        new("won", Start, UntilFirstPage, play: static stage => ShowResult(stage, isWon: true)),
        new("lost", Start, UntilFirstPage, play: static stage => ShowResult(stage, isWon: false)),
    ];

    private static void Start() => MenuScenes.Start();

    private static void Open(HeadlessStage stage, VersusScreen.State state, double seconds)
    {
        VersusScreen.SetEntry(1, state);
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(seconds);
    }

    private static void ShowResult(HeadlessStage stage, bool isWon)
    {
        (ProfileManager.Profile.NumOfPlayedBattles, VersusScreen.PendingGameMode) = (20, GameMode.SinglePlayer);
        VersusScreen.SetEntry(2, VersusScreen.State.Searching);
        BotMatch.Prepare();
        BattleAccount.Open();
        BattleAccount.Settle(isWon);
        VersusScreen.EntryState = isWon ? VersusScreen.State.Win : VersusScreen.State.Lose;
        UiController.ChangeScreen(VersusScreen.PageName);
        stage.Run(5);
    }
}
