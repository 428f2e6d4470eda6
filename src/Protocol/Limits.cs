namespace Kelthorn.Protocol;

/// <summary>What game and service expect of each other.</summary>
public static class Limits
{
    /// <summary>Raised whenever a record or a call here changes: only equal ones talk to each other.</summary>
    public const int ProtocolVersion = 1;

    public const int PlayersInRoom = 2;

    /// <summary>The largest event. Start data with a painted flag have to fit in.</summary>
    public const int EventBytes = 64 * 1024;

    /// <summary>Letters of a room's name.</summary>
    public const int NameLength = 64;

    /// <summary>Letters of a version or an application's name.</summary>
    public const int VersionLength = 16;

    /// <summary>Bytes of the secret from which the service makes a player's id.</summary>
    public const int SecretBytes = 16;

    /// <summary>The longest that a seat or an empty room can be kept.</summary>
    public const int KeepMs = 60_000;
}
