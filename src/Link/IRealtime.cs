using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Real-time connection to other players through a duel service. Methods return immediately and report their outcome through an event.
/// Events are only raised inside <see cref="Pump"/>, on the thread that calls it, and <see cref="Room"/> only changes there.
/// </summary>
public interface IRealtime : IAsyncDisposable
{
    LinkState State { get; }

    /// <summary>
    /// Whether a search for a random opponent can succeed. This needs a dedicated server or another client on this machine.
    /// </summary>
    bool CanMeetOthers { get; }

    /// <summary>This player's public ID, which identifies them to other players.</summary>
    string UserId { get; }

    /// <summary>Code of the server region that this client is connected to, or an empty string for the default region.</summary>
    string Region { get; }

    /// <summary>Response times of all reachable server regions, measured by the most recent call to <see cref="PingRegions"/>.</summary>
    IReadOnlyList<RegionPing> Regions { get; }

    /// <summary>The room that this player is in, or null. Disconnected players are listed as away while their seats are reserved.</summary>
    RoomView? Room { get; }

    /// <summary>Whether this player is the room's master. The master's client sets up the battle.</summary>
    bool IsMaster { get; }

    event Action? Connected;
    event Action<DisconnectReason>? Disconnected;
    event Action? RegionsPinged;
    event Action? Joined;
    event Action<JoinError>? JoinFailed;

    /// <summary>Raised when another player enters or returns to the room.</summary>
    event Action<RoomPlayer>? PlayerEntered;

    /// <summary>
    /// Raised when another player leaves the room or loses their connection. <see cref="RoomPlayer.IsAway"/> is true if they can still
    /// return.
    /// </summary>
    event Action<RoomPlayer>? PlayerLeft;

    /// <summary>
    /// Raised when the opponent's client sends an event with <see cref="Raise"/>. The arguments are the event's code and data.
    /// </summary>
    event Action<byte, byte[]>? EventReceived;

    /// <summary>
    /// Tells other clients on this machine that this player may start searching soon. That way, <see cref="CanMeetOthers"/> is already
    /// correct when the search starts.
    /// </summary>
    void AnnouncePresence();

    /// <summary>
    /// Connects to the duel service and signs in, then raises <see cref="Connected"/>. Without a dedicated server, that only happens once
    /// another player is available.
    /// </summary>
    void Connect(SignIn request);

    void Disconnect();

    /// <summary>Measures the response times of all server regions, then raises <see cref="RegionsPinged"/>.</summary>
    void PingRegions();

    /// <summary>Joins a room that matches the filter. If there is none, creates a room from <paramref name="otherwise"/>.</summary>
    /// <param name="filter">Conditions that the room must meet.</param>
    /// <param name="otherwise">
    /// Settings of the new room if none matches. If null, <see cref="JoinFailed"/> is raised instead, so that the caller can try another
    /// region.
    /// </param>
    void JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    void JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Returns this player to their seat in the most recent room, reconnecting first if necessary.</summary>
    void Rejoin();

    /// <summary>Leaves the current room, but stays connected to the duel service.</summary>
    /// <param name="mayReturn">Whether to keep the player's seat for a while, so that they can return.</param>
    void Leave(bool mayReturn);

    /// <summary>Changes the settings of the current room.</summary>
    /// <param name="isOpen">Whether new players can join.</param>
    /// <param name="isVisible">Whether random searches can find the room.</param>
    /// <param name="keepEmptyMs">How long to keep the room while nobody is connected, in milliseconds.</param>
    void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs);

    /// <summary>
    /// Sends an event to the opponent's client. Events arrive in order, but those in transit when a connection breaks are lost.
    /// </summary>
    void Raise(byte code, byte[] data);

    /// <summary>
    /// Applies all network results received since the previous call, and raises the events for them. Call this every frame.
    /// </summary>
    void Pump();
}
