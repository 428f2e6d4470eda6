namespace Kelthorn.Multiplayer;

/// <summary>
/// The game's one connection to other players. It is made when the arenas open or a friend is sought; before that every question has the answer of a game that is alone, and none of what the
/// connection needs is loaded.
/// </summary>
public static class NetworkFacade
{
    /// <summary>This program has a way to other players.</summary>
    public static bool IsEnabled => NetworkControlFactory.CreateLink is not null;

    public static bool IsSignedIn => Existing is { IsSignedIn: true };

    /// <inheritdoc cref="INetworkControl.IsOffline"/>
    public static bool IsOffline => Existing is not { IsOffline: false };

    public static bool IsInRoom => Existing is { IsInRoom: true };

    /// <inheritdoc cref="INetworkControl.IsMasterClient"/>
    public static bool IsMasterClient => Existing is { IsMasterClient: true };

    /// <inheritdoc cref="INetworkControl.HasRegions"/>
    public static bool HasRegions => Existing is { HasRegions: true };

    /// <inheritdoc cref="IRealtime.CanMeetOthers"/>
    public static bool CanMeetOthers => Existing is { CanMeetOthers: true };

    public static byte RoomPlayerCount => Existing?.RoomPlayerCount ?? 0;

    /// <inheritdoc cref="INetworkControl.IsComplete"/>
    public static bool IsComplete => Existing is { IsComplete: true };

    private static INetworkControl? Existing => NetworkRunner.Exists ? NetworkRunner.I.Control : null;

    private static INetworkControl? Control => Existing ?? (IsEnabled ? NetworkRunner.CreateInstance<NetworkRunner>(isImmortal: true).Control : null);

    /// <inheritdoc cref="INetworkControl.GetOpponentUserId"/>
    public static string GetOpponentUserId() => Existing?.GetOpponentUserId() ?? "";

    /// <inheritdoc cref="INetworkControl.AnnouncePresence"/>
    public static void AnnouncePresence() => Control?.AnnouncePresence();

    /// <inheritdoc cref="INetworkControl.SignIn"/>
    public static void SignIn(int? roomCode = null) => Control?.SignIn(roomCode);

    /// <inheritdoc cref="INetworkControl.SignOut"/>
    public static void SignOut() => Existing?.SignOut();

    /// <inheritdoc cref="INetworkControl.StartMatchmaking(int, int, int)"/>
    public static void StartMatchmaking(int strength, int elo, int arenaLevel) => Control?.StartMatchmaking(strength, elo, arenaLevel);

    /// <inheritdoc cref="INetworkControl.StartMatchmaking(int)"/>
    public static void StartMatchmaking(int roomCode) => Control?.StartMatchmaking(roomCode);

    /// <inheritdoc cref="INetworkControl.LeaveRoom"/>
    public static void LeaveRoom() => Existing?.LeaveRoom();

    public static void ClearRegions() => Existing?.ClearRegions();

    /// <inheritdoc cref="INetworkControl.Send"/>
    public static void Send(byte[] message) => Existing?.Send(message);
}
