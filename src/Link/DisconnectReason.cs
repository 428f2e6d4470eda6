namespace Kelthorn.Multiplayer;

/// <summary>Why there is no link any more.</summary>
public enum LostCause
{
    ByPlayer,

    /// <summary>It broke without a goodbye, by silence or a service that died: <see cref="IRealtime.Rejoin"/> may bring the battle back.</summary>
    TimedOut,

    /// <summary>There was none: nobody answers at the address.</summary>
    Unreachable,
    WrongVersion,
    Refused,
}
