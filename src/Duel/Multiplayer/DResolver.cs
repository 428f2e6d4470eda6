using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Will judge lost connections; so far it passes on what it is told.</summary>
public static class DResolver
{
    /// <summary>The other player's game doesn't answer, or answers again.</summary>
    public static event Action? PeerDisconnected, PeerReconnected;

    /// <summary>This game was away for too long.</summary>
    public static event Action? TotalDisconnect;

    public static void TellPeer(bool isConnected) => (isConnected ? PeerReconnected : PeerDisconnected).Raise();

    /// <summary>The other player's game sleeps or has lost its link, and may come back.</summary>
    public static bool IsWaiting { get; private set; }

    public static void SetWaiting(bool waiting) => IsWaiting = waiting;

    public static void DeclareTotalDisconnect() => TotalDisconnect.Raise();
}
