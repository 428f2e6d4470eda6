namespace Kelthorn.Protocol;

/// <summary>Protocol version and limits that games and the service have to agree on.</summary>
public static class Limits
{
    /// <summary>
    /// Protocol version. Increase it whenever a call or record in this project changes. Games can only connect to a service with the same
    /// version.
    /// </summary>
    public const int ProtocolVersion = 1;

    public const int PlayersInRoom = 2;

    /// <summary>
    /// Maximum size of an event, in bytes. Large enough for a player's data, which includes the picture painted on their flag.
    /// </summary>
    public const int EventBytes = 64 * 1024;

    /// <summary>Maximum length of a room name or a player ID, in characters.</summary>
    public const int NameLength = 64;

    /// <summary>Maximum length of a game version, in characters.</summary>
    public const int VersionLength = 16;

    /// <summary>Size of the secret that a player's ID is derived from, in bytes.</summary>
    public const int SecretBytes = 16;

    /// <summary>Maximum time to keep an empty room or an absent player's seat, in milliseconds.</summary>
    public const int KeepMs = 60_000;
}
