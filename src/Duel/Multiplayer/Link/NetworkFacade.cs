namespace Kelthorn.Multiplayer;

/// <summary>
/// Static access to the multiplayer connection, which is only created when the player opens the arenas or searches for a friend. Until
/// then, none of its code is loaded and all properties describe an offline player.
/// </summary>
public static class NetworkFacade
{
    /// <summary>Whether this program can connect to other players.</summary>
    public static bool IsEnabled => NetworkControlFactory.CreateLink is not null;

    public static bool IsSignedIn => ExistingControl is { IsSignedIn: true };

    /// <summary>Whether the player is neither signed in nor currently signing in.</summary>
    public static bool IsOffline => ExistingControl is not { IsOffline: false };

    public static bool IsInRoom => ExistingControl is { IsInRoom: true };

    /// <summary>
    /// Whether this client is the room's master. The master sets up the level, and its player's archer stands on the left.
    /// </summary>
    public static bool IsMasterClient => ExistingControl is { IsMasterClient: true };

    /// <summary>Whether any other server regions are left to search for an opponent.</summary>
    public static bool HasRegions => ExistingControl is { HasRegions: true };

    /// <summary>Whether a search for a random opponent can succeed. This needs a server or another client on this machine.</summary>
    public static bool CanMeetOthers => ExistingControl is { CanMeetOthers: true };

    public static byte RoomPlayerCount => ExistingControl?.RoomPlayerCount ?? 0;

    /// <summary>Whether both players are in the room and connected.</summary>
    public static bool IsComplete => ExistingControl is { IsComplete: true };

    /// <summary>The multiplayer connection, or null if it hasn't been created yet.</summary>
    private static INetworkControl? ExistingControl => NetworkRunner.Exists ? NetworkRunner.I.Control : null;

    /// <summary>The multiplayer connection, created on first use. Null if this program can't connect to other players.</summary>
    private static INetworkControl? Control => ExistingControl ?? (IsEnabled ? NetworkRunner.CreateInstance<NetworkRunner>(isImmortal: true).Control : null);

    /// <summary>Returns the other player's public ID, or an empty string if nobody else is in the room.</summary>
    public static string GetOpponentUserId() => ExistingControl?.GetOpponentUserId() ?? "";

    /// <summary>
    /// Tells other clients on this machine that this player may start searching soon. That way, <see cref="CanMeetOthers"/> is already
    /// correct when the search starts.
    /// </summary>
    public static void AnnouncePresence() => Control?.AnnouncePresence();

    /// <summary>Starts signing in to the multiplayer service. Does nothing unless the player is offline.</summary>
    /// <param name="roomCode">The code shared with a friend, or null to search for a random opponent.</param>
    public static void SignIn(int? roomCode = null) => Control?.SignIn(roomCode);

    /// <summary>Leaves the current room, if any, and signs out.</summary>
    public static void SignOut() => ExistingControl?.SignOut();

    /// <summary>Starts searching for a random opponent with a similar strength and rating.</summary>
    public static void StartMatchmaking(int strength, int elo, int arenaLevel) => Control?.StartMatchmaking(strength, elo, arenaLevel);

    /// <summary>Starts searching for a friend who has entered the same eight-digit code.</summary>
    public static void StartMatchmaking(int roomCode) => Control?.StartMatchmaking(roomCode);

    /// <summary>Leaves the room for good, without reserving the player's place.</summary>
    public static void LeaveRoom() => ExistingControl?.LeaveRoom();

    /// <summary>Clears the list of other server regions to search.</summary>
    public static void ClearRegions() => ExistingControl?.ClearRegions();

    /// <summary>Sends a message to the opponent's client. Does nothing outside a room.</summary>
    public static void Send(byte[] message) => ExistingControl?.Send(message);
}
