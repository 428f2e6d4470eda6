namespace Kelthorn.Protocol;

/// <summary>Limits and the protocol version, which games and the service have to agree on.</summary>
public static class Limits
{
    /// <summary>
    /// Version of the protocol. Increase it whenever a call or a record in this project changes. Only equal versions can communicate.
    /// </summary>
    public const int ProtocolVersion = 1;

    public const int PlayersInRoom = 2;

    /// <summary>Maximum size of an event, in bytes. Large enough for a player's start data with a painted flag.</summary>
    public const int EventBytes = 64 * 1024;

    /// <summary>Maximum length of a room name or a player ID, in characters.</summary>
    public const int NameLength = 64;

    /// <summary>Maximum length of a game version, in characters.</summary>
    public const int VersionLength = 16;

    /// <summary>Length of the secret from which a player's ID is derived, in bytes.</summary>
    public const int SecretBytes = 16;

    /// <summary>Maximum time for which a seat or an empty room can be kept, in milliseconds.</summary>
    public const int KeepMs = 60_000;
}
