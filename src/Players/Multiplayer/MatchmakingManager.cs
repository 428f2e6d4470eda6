using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds an opponent for the player: a random player, a friend who enters the same code, or a bot. Raises <see cref="GameReady"/> when the
/// session contains both players' data. A random search falls back to a bot if nobody is found in time. A search for a friend has no time
/// limit.
/// </summary>
public sealed class MatchmakingManager : Script, IMatchmakingLogger
{
    /// <summary>Extra time allowed for the opponent's data to arrive, in seconds. Added to the maximum search time.</summary>
    private const float DataTimeout = 2;

    /// <summary>Delay before trying again to join a friend's room that is full or closed, in seconds.</summary>
    private const float ClosedRoomRetryDelay = 4;

    /// <summary>Delay before trying again to sign in to the duel service, in seconds.</summary>
    private const float SignInRetryDelay = 1;

    private const int MaxFriendRetries = 3;

    private MatchMakingSettings settings = null!;
    private bool isSearchingRoom, isRoomClosed, hasNoMatch;

    /// <summary>The player's side in the next battle: 0 for left, 1 for right.</summary>
    public static byte PlayerSide { get; set; }

    /// <summary>Raised when an opponent has been found, before their data has arrived.</summary>
    public event Action? RoomConnected;

    /// <summary>Raised when the session contains the data of both players and the battle can begin.</summary>
    public event Action? GameReady;

    /// <summary>Raised when the opponent has left. If their data hadn't arrived yet, this also ends the search.</summary>
    public event Action? OpponentLeft;

    /// <summary>Raised when this client has lost its connection after an opponent was found.</summary>
    public event Action? Disconnected;

    /// <summary>Raised when a search for a friend has failed.</summary>
    public event Action? FriendRoomFailed;

    /// <summary>Whether there is no opponent yet, or their data hasn't arrived.</summary>
    public static bool IsOpponentMissing => !MultiplayerStuff.Exists || MultiplayerStuff.I is { IsBot: false, OpponentDataReceived: false };

    private static ProfileData Profile => ProfileManager.Profile;

    /// <summary>Starts searching for a random opponent. Falls back to a bot if nobody is found in time.</summary>
    public void StartSearch() => BeginSearch(SearchGame());

    /// <summary>Starts searching for a friend who enters the same code.</summary>
    /// <param name="code">Eight-digit code that both friends enter.</param>
    public void StartFriendSearch(int code) => BeginSearch(FriendSearch(code));

    /// <summary>Cancels the search and discards any opponent already found.</summary>
    public void Terminate()
    {
        Log("Terminate");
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

    private static IEnumerator WaitFor(Func<bool> condition, float seconds = float.PositiveInfinity) => NetworkControlFactory.Wait(seconds, condition);

    private static float GetRandomTime(Pos2D seconds) => Rnd.Random(seconds.X, seconds.Y);

    private void BeginSearch(IEnumerator search)
    {
        StopAllRoutines();
        isSearchingRoom = false;
        MultiplayerStuff.End();
        StartRoutine(search);
    }

    private IEnumerator SearchGame()
    {
        bool usesBot = !NetworkFacade.IsEnabled
            || RemoteConfigManager.Instance.GetBool(RemoteConfigKey.IsBotOnlyMultiplayer)
            || Profile.NumOfPlayedBattles <= settings.ELOfreeBattles;
        Log($"NumOfPlayedBattles ({Profile.NumOfPlayedBattles}), ELOfreeBattles ({settings.ELOfreeBattles}). Use bot ({usesBot})");
        if (usesBot) yield return Wait.Seconds(GetRandomTime(settings.FirstBattlesTimeout));
        else yield return FindPlayer();

        if (!isSearchingRoom && MultiplayerStuff.Exists)
        {
            Log("Wait opponent data.");
            yield return WaitFor(static () => MultiplayerStuff.I.OpponentDataReceived, settings.SearchPlayerTimout.Y + DataTimeout);
            if (IsOpponentMissing) Log("Wait opponent data timeout. Use bot.");
        }

        if (IsOpponentMissing)
        {
            Shutdown();
            Log("Bot mode.");
            BotMatch.CreateSession();
        }
        Log("Game ready.");
        GameReady.Raise();
    }

    /// <summary>Searches for another player until one is found or the time is up.</summary>
    private IEnumerator FindPlayer()
    {
        yield return SignIn();
        if (!NetworkFacade.IsSignedIn)
        {
            Log("Authenticate timeout. Use bot.");
            yield break;
        }

        StartMatchmaking();
        yield return WaitFor(() => !isSearchingRoom || !NetworkFacade.IsSignedIn, GetRandomTime(settings.SearchPlayerTimout));
        if (isSearchingRoom) yield return FindRoomInOtherRegions();
    }

    /// <summary>
    /// Signs in to the duel service, or gives up after a timeout. The timeout is longer if there may be other players to find.
    /// </summary>
    private IEnumerator SignIn()
    {
        yield return SignOut();
        Log("Authenticate.");
        NetworkFacade.SignIn();
        yield return WaitFor(static () => NetworkFacade.IsSignedIn, GetRandomTime(settings.FirstBattlesTimeout));
        if (NetworkFacade.CanMeetOthers)
            yield return WaitFor(static () => NetworkFacade.IsSignedIn || NetworkFacade.IsOffline, GetRandomTime(settings.SearchPlayerTimout));
    }

    private static IEnumerator SignOut()
    {
        NetworkFacade.SignOut();
        return WaitFor(static () => NetworkFacade.IsOffline);
    }

    private void StartMatchmaking()
    {
        Log("Start matchmaking.");
        isSearchingRoom = true;
        hasNoMatch = false;
        NetworkFacade.StartMatchmaking(Profile.PlayerStrength, Profile.PointsELO, BattleHandover.ArenaIndex);
    }

    /// <summary>Searches the other server regions one after another, nearest first.</summary>
    private IEnumerator FindRoomInOtherRegions()
    {
        while (NetworkFacade.HasRegions && isSearchingRoom)
        {
            yield return SignIn();
            if (!NetworkFacade.IsSignedIn)
            {
                Log("Authentication timeout when searching for a room in other regions!");
                yield break;
            }
            StartMatchmaking();
            yield return WaitFor(() => !isSearchingRoom || hasNoMatch || !NetworkFacade.HasRegions, settings.SearchPlayerTimout.Y);
            if (!hasNoMatch) yield break;
        }
    }

    private IEnumerator FriendSearch(int code)
    {
        int retries = MaxFriendRetries;
        while (!MultiplayerStuff.Exists)
        {
            yield return SignOut();
            Log("Authenticate.");
            NetworkFacade.SignIn(code);
            yield return WaitFor(static () => NetworkFacade.IsSignedIn || NetworkFacade.IsOffline);

            // The first player to arrive waits here for the other. If the connection is lost in the meantime, the outer loop signs in
            // again.
            while (NetworkFacade.IsSignedIn && !MultiplayerStuff.Exists)
            {
                Log("Start matchmaking.");
                isSearchingRoom = true;
                isRoomClosed = false;
                NetworkFacade.StartMatchmaking(code);
                yield return WaitFor(() => isRoomClosed || MultiplayerStuff.Exists || !NetworkFacade.IsSignedIn);

                if (!isRoomClosed) continue;
                Log($"Friend mode room already exists, reconnecting: {retries}");
                yield return NetworkControlFactory.Wait(ClosedRoomRetryDelay);
                if (retries-- > 0) continue;
                FailFriendSearch();
                yield break;
            }
            if (!MultiplayerStuff.Exists) yield return NetworkControlFactory.Wait(SignInRetryDelay);
        }

        Log("Wait game data ready.");
        yield return WaitFor(static () => MultiplayerStuff.I.OpponentDataReceived, settings.SearchPlayerTimout.Y + DataTimeout);
        if (IsOpponentMissing)
        {
            FailFriendSearch();
            yield break;
        }
        Log("With friend game ready.");
        GameReady.Raise();
    }

    private void FailFriendSearch()
    {
        Shutdown();
        FriendRoomFailed.Raise();
    }

    /// <summary>
    /// Creates the session and sends this player's data to the opponent's client. The player who was in the room first stands on the left.
    /// </summary>
    private void OnRoomConnected()
    {
        if (!isSearchingRoom) return;
        Log("OnRoomConnected");
        isSearchingRoom = false;
        NetworkFacade.ClearRegions();
        var location = new Location(NetworkFacade.IsMasterClient ? Side.Left : Side.Right, 0);
        PlayerSide = (byte)location.Side;
        Log($"Player side {location.Side}");

        var player = OwnStartData.BuildPlayerData(location);
        var session = MultiplayerStuff.Create();
        session.OwnLocation = location;
        session.StrengthIndex = settings.GetStrengthIndex(player.PlayerSTR);
        session.SetPlayerData(PlayerSide, player);
        MsgRouter.Send(MsgCodeName.PlayerStartSync, player);
        RoomConnected.Raise();
    }

    private void OnParticipantLeft()
    {
        if (!MultiplayerStuff.HasRemoteOpponent) return;
        Log($"OnParticipantLeft PlayerReceived {MultiplayerStuff.I.OpponentDataReceived}");
        if (IsOpponentMissing) GiveUpSearch();
        else MultiplayerStuff.I.State = ConnectionState.OpponentLeft;
        OpponentLeft.Raise();
    }

    private void OnDisconnected()
    {
        if (!MultiplayerStuff.HasRemoteOpponent) return;
        Log("OnDisconnected");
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

    /// <summary>Stops searching and signs out, so that no opponent can be found any more.</summary>
    private void Shutdown()
    {
        isSearchingRoom = false;
        NetworkFacade.ClearRegions();
        NetworkFacade.SignOut();
    }

    private void Log(string text) => this.LogMatchmaking($"*** MatchmakingManager *** {text}");
}
