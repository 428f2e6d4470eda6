namespace Kelthorn.Multiplayer;

/// <summary>State of the connection to the duel service.</summary>
public enum LinkState
{
    Offline,
    Connecting,

    /// <summary>Signed in, but not in a room.</summary>
    Ready,
    InRoom,
}
