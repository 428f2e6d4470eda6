namespace Kelthorn.Server;

/// <summary>
/// Keys that all servers use to find rooms and lobbies. They contain the game version, so players with different versions never meet.
/// </summary>
internal static class Keys
{
    public static string Room(string version, string name) => $"{version}/{name}";

    /// <summary>Returns the room name contained in a room key.</summary>
    public static string RoomName(string roomKey) => roomKey[(roomKey.IndexOf('/') + 1)..];

    /// <summary>Returns the key of the lobby for rooms with a given game version and minimum opponent strength.</summary>
    /// <param name="roomKey">Key of any room in the lobby. Only the game version before the slash is used.</param>
    /// <param name="version">Version from the room's <see cref="Protocol.RoomTags"/>.</param>
    /// <param name="low">Minimum opponent strength from the room's <see cref="Protocol.RoomTags"/>.</param>
    public static string Lobby(string roomKey, string version, int low) => $"{roomKey[..roomKey.IndexOf('/')]}/{version}/{low}";
}
