namespace Kelthorn.Multiplayer;

/// <summary>
/// Static access to the game's connection to other players. The connection is only created when the player opens the arenas or searches for
/// a friend. Until then, none of its code is loaded and all properties describe an offline player.
/// </summary>
public static class NetworkFacade
{
    /// <summary>Whether this program can connect to other players.</summary>
    public static bool IsEnabled => NetworkControlFactory.CreateLink is not null;

    public static bool IsSignedIn => ExistingControl is { IsSignedIn: true };

    /// <inheritdoc cref="INetworkControl.IsOffline"/>
    public static bool IsOffline => ExistingControl is not { IsOffline: false };

    public static bool IsInRoom => ExistingControl is { IsInRoom: true };

    /// <inheritdoc cref="INetworkControl.IsMasterClient"/>
    public static bool IsMasterClient => ExistingControl is { IsMasterClient: true };

    /// <inheritdoc cref="INetworkControl.HasRegions"/>
    public static bool HasRegions => ExistingControl is { HasRegions: true };

    /// <inheritdoc cref="IRealtime.CanMeetOthers"/>
    public static bool CanMeetOthers => ExistingControl is { CanMeetOthers: true };

    public static byte RoomPlayerCount => ExistingControl?.RoomPlayerCount ?? 0;

    /// <inheritdoc cref="INetworkControl.IsComplete"/>
    public static bool IsComplete => ExistingControl is { IsComplete: true };

    /// <summary>The connection, or null if it hasn't been created yet.</summary>
    private static INetworkControl? ExistingControl => NetworkRunner.Exists ? NetworkRunner.I.Control : null;

    /// <summary>The connection, which is created on first use. Null if this program can't connect to other players.</summary>
    private static INetworkControl? Control => ExistingControl ?? (IsEnabled ? NetworkRunner.CreateInstance<NetworkRunner>(isImmortal: true).Control : null);

    /// <inheritdoc cref="INetworkControl.GetOpponentUserId"/>
    public static string GetOpponentUserId() => ExistingControl?.GetOpponentUserId() ?? "";

    /// <inheritdoc cref="INetworkControl.AnnouncePresence"/>
    public static void AnnouncePresence() => Control?.AnnouncePresence();

    /// <inheritdoc cref="INetworkControl.SignIn"/>
    public static void SignIn(int? roomCode = null) => Control?.SignIn(roomCode);

    /// <inheritdoc cref="INetworkControl.SignOut"/>
    public static void SignOut() => ExistingControl?.SignOut();

    /// <inheritdoc cref="INetworkControl.StartMatchmaking(int, int, int)"/>
    public static void StartMatchmaking(int strength, int elo, int arenaLevel) => Control?.StartMatchmaking(strength, elo, arenaLevel);

    /// <inheritdoc cref="INetworkControl.StartMatchmaking(int)"/>
    public static void StartMatchmaking(int roomCode) => Control?.StartMatchmaking(roomCode);

    /// <inheritdoc cref="INetworkControl.LeaveRoom"/>
    public static void LeaveRoom() => ExistingControl?.LeaveRoom();

    /// <inheritdoc cref="INetworkControl.ClearRegions"/>
    public static void ClearRegions() => ExistingControl?.ClearRegions();

    /// <inheritdoc cref="INetworkControl.Send"/>
    public static void Send(byte[] message) => ExistingControl?.Send(message);
}
