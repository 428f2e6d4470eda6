using Kelthorn.Protocol;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Connection to other players' games. Methods return immediately and report their outcome through an event. Events are only raised inside
/// <see cref="Pump"/>, on the thread that calls it, and <see cref="Room"/> only changes there.
/// </summary>
public interface IRealtime : IAsyncDisposable
{
    LinkState State { get; }

    /// <summary>Whether a search for a random opponent can succeed. This needs a server or another game on this machine.</summary>
    bool CanMeetOthers { get; }

    /// <summary>This player's public ID, which identifies them to other players.</summary>
    string UserId { get; }

    /// <summary>Code of the connected region, or an empty string for the default region.</summary>
    string Region { get; }

    /// <summary>Response times measured by the last call to <see cref="PingRegions"/>.</summary>
    IReadOnlyList<RegionPing> Regions { get; }

    /// <summary>The current room, or null. Players who have lost their connection are listed as away while their seats are kept.</summary>
    RoomView? Room { get; }

    /// <summary>Whether this player is the room's master, whose game sets up the battle.</summary>
    bool IsMaster { get; }

    event Action? Connected;
    event Action<DisconnectReason>? Disconnected;
    event Action? RegionsPinged;
    event Action? Joined;
    event Action<JoinError>? JoinFailed;

    /// <summary>Raised when another player enters or returns to the room.</summary>
    event Action<RoomPlayer>? PlayerEntered;

    /// <summary>
    /// Raised when another player leaves the room or loses their connection. <see cref="RoomPlayer.IsAway"/> is true if they may return.
    /// </summary>
    event Action<RoomPlayer>? PlayerLeft;

    /// <summary>
    /// Raised when the other player sends an event with <see cref="Raise"/>. The arguments are the event's code and data.
    /// </summary>
    event Action<byte, byte[]>? EventReceived;

    /// <summary>
    /// Tells other games on this machine that this player may start searching soon. That way, <see cref="CanMeetOthers"/> is already
    /// correct when the search starts.
    /// </summary>
    void AnnouncePresence();

    /// <summary>
    /// Connects and signs in, then raises <see cref="Connected"/>. Without a server, that only happens once another player is available.
    /// </summary>
    void Connect(SignIn request);

    void Disconnect();

    /// <summary>Measures the response times of all regions, then raises <see cref="RegionsPinged"/>.</summary>
    void PingRegions();

    /// <summary>Joins a room that matches the filter, or creates one.</summary>
    /// <param name="filter">Conditions that the room must meet.</param>
    /// <param name="otherwise">
    /// Settings of the new room if none matches. If null, <see cref="JoinFailed"/> is raised instead, so that the caller can try another
    /// region.
    /// </param>
    void JoinRandom(RoomFilter filter, RoomPlan? otherwise);

    void JoinOrCreate(string name, RoomPlan plan);

    /// <summary>Returns to this player's seat in the last room, reconnecting first if necessary.</summary>
    void Rejoin();

    /// <param name="mayReturn">Whether to keep the player's seat for a while, so that they can return.</param>
    void Leave(bool mayReturn);

    /// <summary>Changes the settings of the current room.</summary>
    /// <param name="isOpen">Whether new players can join.</param>
    /// <param name="isVisible">Whether random searches can find the room.</param>
    /// <param name="keepEmptyMs">How long to keep the room while nobody is connected, in milliseconds.</param>
    void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs);

    /// <summary>
    /// Sends an event to the other player in the room. Events arrive in order, but those in transit when a connection breaks are lost.
    /// </summary>
    void Raise(byte code, byte[] data);

    /// <summary>Applies everything that has happened since the last call, and raises the events for it. Call this every frame.</summary>
    void Pump();
}
