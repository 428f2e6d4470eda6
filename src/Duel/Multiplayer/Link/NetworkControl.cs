using System.Globalization;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Protocol;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Multiplayer connection based on an <see cref="IRealtime"/>. Forwards network events to the dispatcher of the current matchmaking search.
/// </summary>
public sealed class NetworkControl : INetworkControl, IDebugLogger
{
    /// <summary>Event code of all messages between the two clients.</summary>
    public const byte MessageEvent = 1;

    /// <summary>
    /// Placeholder version that all players sign in with for a random search. The search itself then compares the actual game versions.
    /// </summary>
    private const string AnyVersion = "1.0";

    /// <summary>
    /// Maximum ping at which another server region is searched, in milliseconds. Duels wouldn't run smoothly over a slower connection.
    /// </summary>
    private const int MaxRegionPing = 120;

    private const int MaxRegions = 3;

    /// <summary>Minimum time between two attempts to rejoin a battle.</summary>
    private static readonly TimeSpan rejoinInterval = TimeSpan.FromSeconds(0.5);

    private readonly IRealtime link;
    private readonly List<RegionPing> regions = [];
    private MatchmakingCallbacks? callbacks;
    private bool isFriendGame, isRejoining;
    private long lastRejoinAttempt;

    public NetworkControl(IRealtime link)
    {
        this.link = link;
        link.Connected += OnConnected;
        link.Disconnected += OnDisconnected;
        link.RegionsPinged += GetBestRegions;
        link.Joined += OnJoinedRoom;
        link.JoinFailed += OnJoinRoomFailed;
        link.PlayerEntered += OnPlayerEnteredRoom;
        link.PlayerLeft += OnPlayerLeftRoom;
        link.EventReceived += OnEvent;
    }

    public bool IsSignedIn => link.State is LinkState.Ready or LinkState.InRoom;

    public bool IsOffline => link.State == LinkState.Offline;

    public bool IsInRoom => link.State == LinkState.InRoom;

    public bool IsMasterClient => link.IsMaster;

    public bool HasRegions => regions.Count > 0;

    public bool CanMeetOthers => link.CanMeetOthers;

    public byte RoomPlayerCount => (byte)(link.Room?.Players.Length ?? 0);

    public bool IsComplete => link.Room?.Players.Count(static player => !player.IsAway) == Limits.PlayersInRoom;

    /// <summary>
    /// Whether the player is in a duel with another player. True as soon as an opponent has been found, even before the battle scene is
    /// loaded.
    /// </summary>
    private static bool IsInBattle => MultiplayerStuff.HasRemoteOpponent && MultiplayerStuff.I.State == ConnectionState.Connected;

    public string GetOpponentUserId() => link.Room?.Players.FirstOrDefault(player => player.UserId != link.UserId)?.UserId ?? "";

    public void AnnouncePresence() => link.AnnouncePresence();

    public void SignIn(int? roomCode = null)
    {
        if (link.State != LinkState.Offline) return;
        this.LogDebug("NetworkControl:: SignIn");
        isFriendGame = roomCode is not null;
        // Friends can only meet in the same region, so they always use the default one.
        link.Connect(isFriendGame ? new(AppState.Version, Room: GetRoomName(roomCode!.Value)) : new(AnyVersion, regions.FirstOrDefault()?.Code));
    }

    public void SignOut()
    {
        isRejoining = false;
        if (link.State == LinkState.Offline) return;
        if (IsInRoom) LeaveRoom();
        this.LogDebug("NetworkControl:: SignOut");
        link.Disconnect();
    }

    public void StartMatchmaking(int strength, int elo, int arenaLevel)
    {
        this.LogDebug("StartMatchMaking");
        callbacks = MatchmakingCallbacks.ForRandom(strength, elo, arenaLevel);
        this.LogDebug($"NetworkControl:: StartMatchmaking:: LobbyFilter {callbacks.LobbyFilter}");
        this.LogDebug($"NetworkControl:: StartMatchmaking:: CustomProperties {callbacks.Plan.Tags}");
        this.LogDebug($"current region = {link.Region}");

        // Don't create a room here while there are other regions left to search.
        link.JoinRandom(callbacks.LobbyFilter!, HasRegions ? null : callbacks.Plan);
    }

    public void StartMatchmaking(int roomCode)
    {
        this.LogDebug("StartMatch with friend");
        callbacks = MatchmakingCallbacks.ForFriend();
        this.LogDebug($"current region = {link.Region}");
        this.LogDebug($"Name lobby = {roomCode}");
        link.JoinOrCreate(GetRoomName(roomCode), callbacks.Plan);
    }

    public void LeaveRoom()
    {
        callbacks = null;
        link.Leave(mayReturn: false);
    }

    public void ClearRegions()
    {
        this.LogDebug("NetworkControl:: ClearRegions");
        regions.Clear();
    }

    public void Send(byte[] message)
    {
        if (IsInRoom) link.Raise(MessageEvent, message);
    }

    public void Update()
    {
        if (isRejoining && link.State == LinkState.Offline && NetworkControlFactory.Clock.GetElapsedTime(lastRejoinAttempt) >= rejoinInterval)
            TryRejoin();
        callbacks?.Dispatcher.RequestOverdueMessages();
    }

    private static string GetRoomName(int roomCode) => roomCode.ToString("D8", CultureInfo.InvariantCulture);

    private void OnConnected()
    {
        this.LogDebug("Connected to MASTER!");
        if (!HasRegions && !isFriendGame) link.PingRegions();
    }

    private void GetBestRegions()
    {
        // The search may already be over. Ignore the result then, because the next search would start in one of these regions.
        if (!IsSignedIn || IsInBattle) return;

        this.LogDebug("Got a list of the best available regions:");
        regions.Clear();
        var nearbyRegions = link.Regions.Where(region => region.Milliseconds <= MaxRegionPing && region.Code != link.Region);
        regions.AddRange(nearbyRegions.OrderBy(static region => region.Milliseconds).Take(MaxRegions));
        this.LogDebug(string.Concat(regions.Select(static region => $"\nRegion - [{region.Code}] ping = {region.Milliseconds}")));
    }

    private void OnJoinedRoom()
    {
        var room = link.Room!;
        this.LogDebug($"OnJoinedRoom {room.Name}");
        if (callbacks is null) return;

        if (!IsInBattle) MsgDispatcher.RoomId = MatchmakingCallbacks.GetRoomId(room.Name);
        if (room.Players.Length == Limits.PlayersInRoom) OnRoomFull();
        if (isRejoining) callbacks.Dispatcher.OnReconnected();
        isRejoining = false;
    }

    private void OnPlayerEnteredRoom(RoomPlayer player)
    {
        this.LogDebug($"OnPlayerEnteredRoom {player.UserId}");
        if (callbacks is null) return;
        if (IsInBattle) callbacks.Dispatcher.OnReconnected();
        else if (RoomPlayerCount == Limits.PlayersInRoom) OnRoomFull();
    }

    /// <summary>Closes the room to further players and notifies the dispatcher that both players are there.</summary>
    private void OnRoomFull()
    {
        link.ChangeRoom(isOpen: false, isVisible: false, MatchmakingCallbacks.KeepEmptyMs);
        callbacks!.Dispatcher.OnConnected();
    }

    private void OnJoinRoomFailed(JoinError error)
    {
        this.LogDebug($"OnJoinRoomFailed  {error}");
        if (callbacks is null) return;
        if (isRejoining)
        {
            isRejoining = false;
            MultiplayerStuff.DeclareRealtimeDisconnect();
        }
        else if (error == JoinError.NoMatch) SearchElsewhere(callbacks);
        else if (error is JoinError.Closed or JoinError.Full) MatchmakingCallbacks.RaiseGameClosed();
    }

    /// <summary>
    /// Called when the current server region has no suitable room. Continues in the next region, or creates a room in this one if no others
    /// are left.
    /// </summary>
    private void SearchElsewhere(MatchmakingCallbacks search)
    {
        regions.RemoveAll(region => region.Code == link.Region);
        if (HasRegions) MatchmakingCallbacks.RaiseNoMatch();
        else link.JoinRandom(search.LobbyFilter!, search.Plan);
    }

    private void OnPlayerLeftRoom(RoomPlayer player)
    {
        this.LogDebug($"OnPlayerLeftRoom {player.UserId}");

        // During a battle, DResolver decides how long to wait. Before it, opponents may only return if their data has arrived.
        bool isFighting = RoundController.Exists && !RoundController.I.IsEnded;
        bool mayReturn = IsInBattle && (isFighting || (player.IsAway && MultiplayerStuff.I.OpponentDataReceived));
        if (!mayReturn) callbacks?.Dispatcher.OnPlayerLeft(player.UserId);
    }

    private void OnEvent(byte code, byte[] data)
    {
        if (code == MessageEvent) callbacks?.Dispatcher.OnEvent(GetOpponentUserId(), data);
    }

    private void OnDisconnected(DisconnectReason cause)
    {
        this.LogDebug($"The connection to other players is lost. Disconnect Cause {cause}");
        isRejoining = cause != DisconnectReason.ByPlayer && callbacks is not null && IsInBattle && !MultiplayerStuff.I.Resolver.IsRealtimeDeclared;
        if (!isRejoining) callbacks?.Dispatcher.OnPeersDisconnected();
    }

    private void TryRejoin()
    {
        this.LogDebug("Try to reconnect");
        lastRejoinAttempt = NetworkControlFactory.Clock.GetTimestamp();
        link.Rejoin();
    }
}
