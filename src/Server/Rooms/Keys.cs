namespace Kelthorn.Server;

/// <summary>By which rooms and lobbies are found in all servers. The game's version is part of each, so different ones never meet.</summary>
internal static class Keys
{
    public static string Room(string version, string name) => $"{version}/{name}";

    public static string RoomName(string roomKey) => roomKey[(roomKey.IndexOf('/') + 1)..];

    public static string Lobby(string roomKey, string version, int low) => $"{roomKey[..roomKey.IndexOf('/')]}/{version}/{low}";
}
