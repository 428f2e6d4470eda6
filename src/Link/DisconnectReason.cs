namespace Kelthorn.Multiplayer;

/// <summary>Why the connection to the duel service ended or couldn't be established.</summary>
public enum DisconnectReason
{
    ByPlayer,

    /// <summary>
    /// The connection broke or timed out, or the service shut down. <see cref="IRealtime.Rejoin"/> may be able to resume the battle.
    /// </summary>
    TimedOut,

    /// <summary>The connection attempt failed because the service couldn't be reached.</summary>
    Unreachable,
    WrongVersion,
    Refused,
}
