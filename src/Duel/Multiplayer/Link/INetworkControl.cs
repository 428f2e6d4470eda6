namespace Kelthorn.Multiplayer;

/// <summary>
/// The game's connection to other players, for signing in, matchmaking and messages. Use it through <see cref="NetworkFacade"/>.
/// </summary>
public interface INetworkControl
{
    bool IsSignedIn { get; }

    /// <summary>Whether the player is neither signed in nor currently signing in.</summary>
    bool IsOffline { get; }

    bool IsInRoom { get; }

    /// <summary>
    /// Whether this player is the room's master. The master's game sets up the level, and the master's archer stands on the left.
    /// </summary>
    bool IsMasterClient { get; }

    /// <summary>Whether there are other regions left to search for an opponent.</summary>
    bool HasRegions { get; }

    /// <inheritdoc cref="IRealtime.CanMeetOthers"/>
    bool CanMeetOthers { get; }

    byte RoomPlayerCount { get; }

    /// <summary>Whether both players are in the room and connected.</summary>
    bool IsComplete { get; }

    /// <summary>Returns the other player's public ID, or an empty string if nobody else is in the room.</summary>
    string GetOpponentUserId();

    /// <inheritdoc cref="IRealtime.AnnouncePresence"/>
    void AnnouncePresence();

    /// <summary>Starts signing in to the service if the player is offline.</summary>
    /// <param name="roomCode">The code shared with a friend, or null to search for a random opponent.</param>
    void SignIn(int? roomCode = null);

    /// <summary>Leaves the current room, if any, and signs out.</summary>
    void SignOut();

    /// <summary>Searches for a random opponent with a similar strength and rating.</summary>
    void StartMatchmaking(int strength, int elo, int arenaLevel);

    /// <summary>Searches for a friend who has entered the same eight-digit code.</summary>
    void StartMatchmaking(int roomCode);

    /// <summary>Leaves the room without keeping the player's seat.</summary>
    void LeaveRoom();

    /// <summary>Clears the list of other regions to search.</summary>
    void ClearRegions();

    /// <summary>Sends a message to the opponent's client. Does nothing outside a room.</summary>
    void Send(byte[] message);

    /// <summary>Rejoins the battle after a lost connection, and requests overdue messages. Call this every frame.</summary>
    void Update();
}
