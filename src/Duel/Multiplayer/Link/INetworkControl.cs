namespace Kelthorn.Multiplayer;

/// <summary>What the game can ask of its connection to other players; see <see cref="NetworkFacade"/>.</summary>
public interface INetworkControl
{
    bool IsSignedIn { get; }

    /// <summary>Neither signed in nor on the way there.</summary>
    bool IsOffline { get; }

    bool IsInRoom { get; }

    /// <summary>This player came first and has the left side.</summary>
    bool IsMasterClient { get; }

    /// <summary>There are more regions to search in.</summary>
    bool HasRegions { get; }

    /// <inheritdoc cref="IRealtime.CanMeetOthers"/>
    bool CanMeetOthers { get; }

    byte RoomPlayerCount { get; }

    /// <summary>Both players are in the room, and neither has lost his link.</summary>
    bool IsComplete { get; }

    /// <summary>Empty while nobody else is there.</summary>
    string GetOpponentUserId();

    /// <inheritdoc cref="IRealtime.AnnouncePresence"/>
    void AnnouncePresence();

    /// <param name="roomCode">That of a friend; nothing for a random search.</param>
    void SignIn(int? roomCode = null);

    /// <summary>Leaves the room, too.</summary>
    void SignOut();

    /// <summary>Searches for a player of the same strength and rating.</summary>
    void StartMatchmaking(int strength, int elo, int arenaLevel);

    /// <summary>Meets a friend who has the same eight digits.</summary>
    void StartMatchmaking(int roomCode);

    /// <summary>For good: nobody waits for this player.</summary>
    void LeaveRoom();

    void ClearRegions();

    /// <summary>A message to the other player's game. Nothing outside of a room.</summary>
    void Send(byte[] message);

    /// <summary>Each frame: returns to a battle whose link was lost, and asks again for whatever of the other player's messages is missing for too long.</summary>
    void KeepUp();
}
