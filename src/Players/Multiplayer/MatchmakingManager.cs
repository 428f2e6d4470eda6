using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds the player an opponent: somebody who searches too, a friend with the same code, or a bot. The versus page starts a search and waits for
/// <see cref="GameReady"/>: then the session has both players. A random search always leads to a battle; a friend is awaited until the player gives up.
/// </summary>
public sealed class MatchmakingManager : Script, IMatchmakingLogger
{
    /// <summary>Seconds that somebody who has been met has for his data, beyond the longest search.</summary>
    private const float DataTime = 2;

    /// <summary>Seconds until a friend's room that belongs to others is tried again, or a service that doesn't answer.</summary>
    private const float RetryTime = 4, ServiceRetryTime = 1;

    private const int FriendRetries = 3;

    private MatchMakingSettings settings = null!;
    private bool isRoomWanted, isRoomClosed, hasNoMatch;

    /// <summary>The player's side in the coming battle: 0 left, 1 right.</summary>
    public static byte PlayerSide { get; set; }

    /// <summary>Somebody is there. His data are still on their way.</summary>
    public event Action? RoomConnected;

    public event Action? GameReady;

    /// <summary>The opponent has gone. If his data hadn't come, the search is over.</summary>
    public event Action? OpponentLeft;

    /// <summary>This game has lost its link.</summary>
    public event Action? Disconnected;

    /// <summary>Nothing comes of the duel with a friend.</summary>
    public event Action? FriendRoomFailed;

    /// <summary>Nobody to play with is known yet.</summary>
    public static bool IsOpponentMissing => !MultiplayerStuff.Exists || MultiplayerStuff.I is { IsBot: false, OpponentDataReceived: false };

    private static ProfileData Profile => ProfileManager.Profile;

    public void StartSearch() => Begin(SearchGame());

    /// <param name="code">Eight digits that the friend has typed, too.</param>
    public void StartFriendSearch(int code) => Begin(FriendSearch(code));

    /// <summary>Ends a search; who has been found goes again.</summary>
    public void Terminate()
    {
        Tell("Terminate");
        StopAllRoutines();
        Shutdown();
        MultiplayerStuff.End();
    }

    protected override void OnCreated()
    {
        settings = SettingsProvider.GetMatchMakingSettings();
        Listen(() => MsgDispatcher.RoomConnected += OnRoomConnected, () => MsgDispatcher.RoomConnected -= OnRoomConnected);
        Listen(() => MsgDispatcher.OpponentLeft += OnParticipantLeft, () => MsgDispatcher.OpponentLeft -= OnParticipantLeft);
        Listen(() => MsgDispatcher.Disconnected += OnDisconnected, () => MsgDispatcher.Disconnected -= OnDisconnected);
        Listen(() => MatchmakingCallbacks.GameClosed += OnGameClosed, () => MatchmakingCallbacks.GameClosed -= OnGameClosed);
        Listen(() => MatchmakingCallbacks.NoMatch += OnNoMatch, () => MatchmakingCallbacks.NoMatch -= OnNoMatch);
    }

    private static IEnumerator WaitFor(Func<bool> happened, float seconds = float.PositiveInfinity) => NetworkControlFactory.Wait(seconds, happened);

    private static float Draw(Pos2D seconds) => Rnd.Random(seconds.X, seconds.Y);

    private void Begin(IEnumerator search)
    {
        StopAllRoutines();
        isRoomWanted = false;
        MultiplayerStuff.End();
        StartRoutine(search);
    }

    private IEnumerator SearchGame()
    {
        bool usesBot = !NetworkFacade.IsEnabled || RemoteConfigManager.Instance.GetBool(RemoteConfigKey.IsBotOnlyMultiplayer) || Profile.NumOfPlayedBattles <= settings.ELOfreeBattles;
        Tell($"NumOfPlayedBattles ({Profile.NumOfPlayedBattles}), ELOfreeBattles ({settings.ELOfreeBattles}). Use bot ({usesBot})");
        if (usesBot) yield return Wait.Seconds(Draw(settings.FirstBattlesTimeout));
        else yield return FindPlayer();
        if (!isRoomWanted && MultiplayerStuff.Exists)
        {
            Tell("Wait opponent data.");
            yield return WaitFor(static () => MultiplayerStuff.I.OpponentDataReceived, settings.SearchPlayerTimout.Y + DataTime);
            if (IsOpponentMissing) Tell("Wait opponent data timeout. Use bot.");
        }
        if (IsOpponentMissing)
        {
            Shutdown();
            Tell("Bot mode.");
            BotMatch.CreateSession();
        }
        Tell("Game ready.");
        GameReady.Raise();
    }

    /// <summary>Ends with a session, or when nobody has come in time.</summary>
    private IEnumerator FindPlayer()
    {
        yield return SignIn();
        if (!NetworkFacade.IsSignedIn)
        {
            Tell("Authenticate timeout. Use bot.");
            yield break;
        }
        StartMatchmaking();
        yield return WaitFor(() => !isRoomWanted || !NetworkFacade.IsSignedIn, Draw(settings.SearchPlayerTimout));
        if (isRoomWanted) yield return FindRoomInOtherRegions();
    }

    /// <summary>Who is alone doesn't wait for others: it takes as long as a search for a bot.</summary>
    private IEnumerator SignIn()
    {
        yield return SignOut();
        Tell("Authenticate.");
        NetworkFacade.SignIn();
        yield return WaitFor(static () => NetworkFacade.IsSignedIn, Draw(settings.FirstBattlesTimeout));
        if (NetworkFacade.CanMeetOthers) yield return WaitFor(static () => NetworkFacade.IsSignedIn || NetworkFacade.IsOffline, Draw(settings.SearchPlayerTimout));
    }

    private static IEnumerator SignOut()
    {
        NetworkFacade.SignOut();
        return WaitFor(static () => NetworkFacade.IsOffline);
    }

    private void StartMatchmaking()
    {
        Tell("Start matchmaking.");
        (isRoomWanted, hasNoMatch) = (true, false);
        NetworkFacade.StartMatchmaking(Profile.PlayerStrength, Profile.PointsELO, BattleHandover.ArenaIndex);
    }

    /// <summary>One after the other, the nearest first.</summary>
    private IEnumerator FindRoomInOtherRegions()
    {
        while (NetworkFacade.HasRegions && isRoomWanted)
        {
            yield return SignIn();
            if (!NetworkFacade.IsSignedIn)
            {
                Tell("Authentication timeout when searching for a room in other regions!");
                yield break;
            }
            StartMatchmaking();
            yield return WaitFor(() => !isRoomWanted || hasNoMatch || !NetworkFacade.HasRegions, settings.SearchPlayerTimout.Y);
            if (!hasNoMatch) yield break;
        }
    }

    private IEnumerator FriendSearch(int code)
    {
        int retries = FriendRetries;
        while (!MultiplayerStuff.Exists)
        {
            yield return SignOut();
            Tell("Authenticate.");
            NetworkFacade.SignIn(code);
            yield return WaitFor(static () => NetworkFacade.IsSignedIn || NetworkFacade.IsOffline);
            if (!NetworkFacade.IsSignedIn) yield return NetworkControlFactory.Wait(ServiceRetryTime);
            // Whoever comes first waits, and a link that is lost meanwhile is made anew.
            while (NetworkFacade.IsSignedIn && !MultiplayerStuff.Exists)
            {
                Tell("Start matchmaking.");
                (isRoomWanted, isRoomClosed) = (true, false);
                NetworkFacade.StartMatchmaking(code);
                yield return WaitFor(() => isRoomClosed || MultiplayerStuff.Exists || !NetworkFacade.IsSignedIn);
                if (!isRoomClosed) continue;
                Tell($"Friend mode room already exists, reconnecting: {retries}");
                yield return NetworkControlFactory.Wait(RetryTime);
                if (retries-- > 0) continue;
                Fail();
                yield break;
            }
        }
        Tell("Wait game data ready.");
        yield return WaitFor(static () => MultiplayerStuff.I.OpponentDataReceived, settings.SearchPlayerTimout.Y + DataTime);
        if (IsOpponentMissing)
        {
            Fail();
            yield break;
        }
        Tell("With friend game ready.");
        GameReady.Raise();
    }

    private void Fail()
    {
        Shutdown();
        FriendRoomFailed.Raise();
    }

    /// <summary>Both players are in a room: each tells the other who he is. Whoever was there first has the left side.</summary>
    private void OnRoomConnected()
    {
        if (!isRoomWanted) return;
        Tell("OnRoomConnected");
        isRoomWanted = false;
        NetworkFacade.ClearRegions();
        var own = new Location(NetworkFacade.IsMasterClient ? Side.Left : Side.Right, 0);
        PlayerSide = (byte)own.Side;
        Tell($"Player side {own.Side}");
        var player = OwnStartData.BuildPlayerData(own);
        var session = MultiplayerStuff.Create();
        session.OwnLocation = own;
        session.StrengthIndex = settings.GetStrengthIndex(player.PlayerSTR);
        session.SetPlayerData(PlayerSide, player);
        MsgRouter.Send(MsgCodeName.PlayerStartSync, player);
        RoomConnected.Raise();
    }

    private void OnParticipantLeft()
    {
        if (!MultiplayerStuff.HasRemoteOpponent) return;
        Tell($"OnParticipantLeft PlayerReceived {MultiplayerStuff.I.OpponentDataReceived}");
        if (IsOpponentMissing) GiveUpSearch();
        else MultiplayerStuff.I.State = ConnectionState.OpponentLeft;
        OpponentLeft.Raise();
    }

    private void OnDisconnected()
    {
        if (!MultiplayerStuff.HasRemoteOpponent) return;
        Tell("OnDisconnected");
        if (IsOpponentMissing) GiveUpSearch();
        else MultiplayerStuff.I.State = ConnectionState.Disconnected;
        Disconnected.Raise();
    }

    private void OnGameClosed() => isRoomClosed = true;

    private void OnNoMatch() => hasNoMatch = true;

    private void GiveUpSearch()
    {
        StopAllRoutines();
        if (NetworkFacade.IsInRoom) NetworkFacade.LeaveRoom();
    }

    /// <summary>Nobody can come any more.</summary>
    private void Shutdown()
    {
        isRoomWanted = false;
        NetworkFacade.ClearRegions();
        NetworkFacade.SignOut();
    }

    private void Tell(string text) => this.LogMatchmaking($"*** MatchmakingManager *** {text}");
}
