namespace Kelthorn.Multiplayer;

public enum LinkState
{
    Offline,
    Connecting,

    /// <summary>Signed in and in no room.</summary>
    Ready,
    InRoom,
}
