namespace Kelthorn.Multiplayer;

/// <summary>
/// Multiplayer connection, used for signing in, matchmaking and exchanging messages. Access it through <see cref="NetworkFacade"/>.
/// </summary>
public interface INetworkControl
{
    bool IsSignedIn { get; }

    /// <summary>Whether the player is neither signed in nor currently signing in.</summary>
    bool IsOffline { get; }

    bool IsInRoom { get; }

    /// <summary>
    /// Whether this client is the room's master. The master sets up the level, and its player's archer stands on the left.
    /// </summary>
    bool IsMasterClient { get; }

    /// <summary>Whether any other server regions are left to search for an opponent.</summary>
    bool HasRegions { get; }

    /// <summary>Whether a search for a random opponent can succeed. This needs a server or another client on this machine.</summary>
    bool CanMeetOthers { get; }

    byte RoomPlayerCount { get; }

    /// <summary>Whether both players are in the room and connected.</summary>
    bool IsComplete { get; }

    /// <summary>Returns the other player's public ID, or an empty string if nobody else is in the room.</summary>
    string GetOpponentUserId();

    /// <summary>
    /// Tells other clients on this machine that this player may start searching soon. That way, <see cref="CanMeetOthers"/> is already
    /// correct when the search starts.
    /// </summary>
    void AnnouncePresence();

    /// <summary>Starts signing in to the multiplayer service. Does nothing unless the player is offline.</summary>
    /// <param name="roomCode">The code shared with a friend, or null to search for a random opponent.</param>
    void SignIn(int? roomCode = null);

    /// <summary>Leaves the current room, if any, and signs out.</summary>
    void SignOut();

    /// <summary>Starts searching for a random opponent with a similar strength and rating.</summary>
    void StartMatchmaking(int strength, int elo, int arenaLevel);

    /// <summary>Starts searching for a friend who has entered the same eight-digit code.</summary>
    void StartMatchmaking(int roomCode);

    /// <summary>Leaves the room for good, without reserving the player's place.</summary>
    void LeaveRoom();

    /// <summary>Clears the list of other server regions to search.</summary>
    void ClearRegions();

    /// <summary>Sends a message to the opponent's client. Does nothing outside a room.</summary>
    void Send(byte[] message);

    /// <summary>Rejoins the battle after a lost connection, and requests overdue messages. Call this every frame.</summary>
    void Update();
}
