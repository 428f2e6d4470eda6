namespace Kelthorn.Protocol;

/// <summary>Protocol version and limits that clients and the duel service must agree on.</summary>
public static class Limits
{
    /// <summary>
    /// Protocol version. Increment it whenever a call or record in this project changes. Clients can only connect to a service with the
    /// same version.
    /// </summary>
    public const int ProtocolVersion = 1;

    public const int PlayersInRoom = 2;

    /// <summary>Maximum size of an event, in bytes. Large enough for a player's data, including the image painted on their flag.</summary>
    public const int EventBytes = 64 * 1024;

    /// <summary>Maximum length of a room name or a player ID, in characters.</summary>
    public const int NameLength = 64;

    /// <summary>Maximum length of a game version, in characters.</summary>
    public const int VersionLength = 16;

    /// <summary>Size of the secret that a player's ID is derived from, in bytes.</summary>
    public const int SecretBytes = 16;

    /// <summary>Maximum time that an empty room or a disconnected player's seat can be kept, in milliseconds.</summary>
    public const int KeepMs = 60_000;
}
