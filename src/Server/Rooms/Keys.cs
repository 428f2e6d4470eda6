namespace Kelthorn.Server;

/// <summary>
/// Builds the keys that identify rooms and lobbies on all servers. They contain the version that players sign in with, so players with
/// different versions never meet.
/// </summary>
internal static class Keys
{
    public static string Room(string version, string name) => $"{version}/{name}";

    /// <summary>Returns the room name contained in a room key.</summary>
    public static string RoomName(string roomKey) => roomKey[(roomKey.IndexOf('/') + 1)..];

    /// <summary>Returns the key of the lobby for rooms with the given game version and minimum opponent strength.</summary>
    /// <param name="roomKey">Key of any room in the lobby. Only the sign-in version before the slash is used.</param>
    /// <param name="version">Game version from the room's <see cref="Protocol.RoomTags"/>.</param>
    /// <param name="low">Minimum opponent strength from the room's <see cref="Protocol.RoomTags"/>.</param>
    public static string Lobby(string roomKey, string version, int low) => $"{roomKey[..roomKey.IndexOf('/')]}/{version}/{low}";
}
