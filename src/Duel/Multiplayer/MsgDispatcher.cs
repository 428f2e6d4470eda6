using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Where everything arrives that the other player's game sends. Each search has a new one.</summary>
public sealed class MsgDispatcher : IDebugLogger
{
    /// <summary>A message's name and payload.</summary>
    public static event Action<MsgCodeName, byte[]?>? MessageReceived;

    /// <summary>Both players are in the room, for the first time or again.</summary>
    public static event Action? RoomConnected;
    public static event Action? RoomLeft;
    public static event Action? OpponentLeft;

    /// <summary>The link is lost and nobody tries to get it back.</summary>
    public static event Action? Disconnected;

    /// <summary>Messages of other rooms are dropped.</summary>
    public static uint RoomId { get; set; }

    /// <param name="sender">The other player's user id.</param>
    public void OnEvent(string sender, byte[] data) { }

    /// <summary>Asks for what was sent while the link was lost.</summary>
    public void SendResendRequest() { }

    public void OnConnected()
    {
        this.LogDebug("Connected");
        RoomConnected.Raise();
    }

    public void OnLeftRoom()
    {
        this.LogDebug("Disconnected OnLeftRoom");
        RoomLeft.Raise();
    }

    public void OnPlayerLeft(string userId)
    {
        this.LogDebug($"Left: {userId}");
        OpponentLeft.Raise();
    }

    public void OnPeersDisconnected()
    {
        this.LogDebug("Disconnected OnPeersDisconnected");
        Disconnected.Raise();
    }

    private static void Deliver(MsgCodeName code, byte[]? data) => MessageReceived?.Invoke(code, data);
}
