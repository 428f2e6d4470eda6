using System.Collections;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds the player an opponent. There is no way to other players yet, so it is always a bot; he comes after a while, as a person would. The versus page starts a
/// search and waits for <see cref="GameReady"/>: then the session has both players.
/// </summary>
public sealed class MatchmakingManager : Script, IMatchmakingLogger
{
    /// <summary>The player's side in the coming battle: 0 left, 1 right.</summary>
    public static byte PlayerSide { get; set; }

    public event Action? GameReady;

    public void StartSearch()
    {
        StopAllRoutines();
        StartRoutine(SearchGame());
    }

    /// <summary>Ends a search; who has been found goes again.</summary>
    public void Terminate()
    {
        Tell("Terminate");
        StopAllRoutines();
        MultiplayerStuff.End();
    }

    private IEnumerator SearchGame()
    {
        MultiplayerStuff.End();
        var settings = SettingsProvider.GetMatchMakingSettings();
        Tell($"NumOfPlayedBattles ({ProfileManager.Profile.NumOfPlayedBattles}), ELOfreeBattles ({settings.ELOfreeBattles}). Use bot (True)");
        yield return Wait.Seconds(Rnd.Random(settings.FirstBattlesTimeout.X, settings.FirstBattlesTimeout.Y));
        Tell("Bot mode.");
        BotMatch.CreateSession();
        Tell("Game ready.");
        GameReady.Raise();
    }

    private void Tell(string text) => this.LogMatchmaking($"*** MatchmakingManager *** {text}");
}
