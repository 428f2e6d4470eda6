namespace Kelthorn.Multiplayer;

/// <summary>Why the connection to the service ended or couldn't be established.</summary>
public enum DisconnectReason
{
    ByPlayer,

    /// <summary>
    /// The connection broke or timed out, or the service shut down. <see cref="IRealtime.Rejoin"/> may be able to resume the battle.
    /// </summary>
    TimedOut,

    /// <summary>The service couldn't be reached in the first place.</summary>
    Unreachable,
    WrongVersion,
    Refused,
}
