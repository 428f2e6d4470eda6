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

    public static void DeclareTotalDisconnect() => TotalDisconnect.Raise();
}
