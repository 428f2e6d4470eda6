using Kelthorn.Battle;
using Kelthorn.Serialization;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Receives all messages from the opponent's client. Delivers each numbered message exactly once and in order, and requests any that are
/// missing. Each search for an opponent creates a new dispatcher.
/// </summary>
public sealed class MsgDispatcher : IDebugLogger
{
    /// <summary>
    /// Interval between requests for missing messages. During the opponent's turn, a request is also sent after this long without a
    /// numbered message.
    /// </summary>
    private static readonly TimeSpan requestInterval = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Maximum number of messages buffered while an earlier one is missing. Any further messages are dropped and have to be sent again.
    /// </summary>
    private const int MaxBufferedMessages = 500;

    /// <summary>Buffered messages that arrived before an earlier one, keyed by sequence number.</summary>
    private readonly Dictionary<uint, Message> earlyMessages = [];

    /// <summary>Timestamp of the most recent delivery of a numbered message or request for missing ones, whichever was later.</summary>
    private long lastActivity = NetworkControlFactory.Clock.GetTimestamp();

    /// <summary>
    /// Raised when a message from the opponent's client is ready to be handled. The arguments are its code and serialized payload.
    /// </summary>
    public static event Action<MsgCodeName, byte[]?>? MessageReceived;

    /// <summary>Raised when both players are in the room, and again when this player has rejoined it.</summary>
    public static event Action? RoomConnected;

    /// <summary>Raised when the opponent has surrendered, or has left for good before or after the battle.</summary>
    public static event Action? OpponentLeft;

    /// <summary>Raised when this client has lost its connection and won't try to reconnect.</summary>
    public static event Action? Disconnected;

    /// <summary>ID of the current room. Messages with a different room ID are dropped.</summary>
    public static uint RoomId { get; set; }

    /// <summary>Sequence number of the next message expected from the opponent's client.</summary>
    public uint ExpectedNum { get; private set; }

    /// <summary>Whether a missing message has been requested and hasn't arrived yet.</summary>
    public bool ResendRequested { get; private set; }

    /// <summary>Whether this client is authoritative. The opponent's client then only displays the turn and may stay silent.</summary>
    private static bool IsTurnMaster => RoundController.Exists && RoundController.I.IsMaster;

    /// <summary>Handles data received from the other player. Invalid messages are logged and dropped.</summary>
    /// <param name="sender">Public ID of the other player.</param>
    /// <param name="data">The encrypted message.</param>
    public void OnEvent(string sender, byte[] data)
    {
        // Only messages that set up the battle may exceed the size limit.
        if (data.Length > MsgRouter.MaxBytes && RoundController.Exists && RoundController.I.IsStarted) return;
        try
        {
            var message = MsgProvider.Parse(data);
            if (message.RoomId == RoomId) Process(message);
        }
        catch (Exception error) when (error is BadRecordException or UnsupportedValueException)
        {
            this.LogDebug($"An invalid message from {sender} is refused: {error.Message}");
        }
    }

    /// <summary>Requests messages that are overdue. Call this every frame.</summary>
    public void RequestOverdueMessages()
    {
        if ((IsTurnMaster && !ResendRequested) || NetworkControlFactory.Clock.GetElapsedTime(lastActivity) < requestInterval)
            return;
        if (MultiplayerStuff.HasRemoteOpponent && NetworkFacade.IsInRoom) RequestMissingMessages();
    }

    /// <summary>Called when either player has reconnected. Messages in both directions may have been lost in the meantime.</summary>
    public void OnReconnected()
    {
        MsgProvider.OnReconnected();
        SendResendRequest();
    }

    /// <summary>Asks the opponent's client to resend all messages from sequence number <see cref="ExpectedNum"/> on.</summary>
    public void SendResendRequest()
    {
        this.LogDebug("SendResendRequest");
        ResendRequested = true;
        RequestMissingMessages();
    }

    /// <summary>Called when both players are in the room.</summary>
    public void OnConnected()
    {
        this.LogDebug("Connected");
        MsgRouter.RoomConnectedHandler();
        RoomConnected.Raise();
    }

    public void OnPlayerLeft(string userId)
    {
        this.LogDebug($"Left: {userId}");
        OpponentLeft.Raise();
    }

    /// <summary>Called when this client has lost its connection and won't return to the room.</summary>
    public void OnPeersDisconnected()
    {
        this.LogDebug("Disconnected OnPeersDisconnected");
        Disconnected.Raise();
    }

    private void Process(Message message)
    {
        if (message.Name == MsgCodeName.Surrender)
        {
            OpponentLeft.Raise();
            if (RoundController.Exists && RoundController.I.IsStarted)
                RoundController.I.LogBattleEvent(AnalyticsEventType.OpponentConcedeBattle);
        }
        else if (message.Type == MessageType.ResendPls) ParseAndInvoke(message);
        else if (MsgRouter.GetChannel(message.Name).IsUnnumbered) Deliver(message);
        else
        {
            ParseAndInvoke(message);
            if (message.Name == MsgCodeName.OnCamFinishMoving) MsgProvider.PruneBeforeLastCamFinish();
        }
    }

    private void ParseAndInvoke(Message message)
    {
        switch (message.Type)
        {
            case MessageType.Reliable: ProcessInOrder(message); break;
            case MessageType.ResendPls:
                this.LogDebug($"Resend Request {message.Num}");
                MsgProvider.Resend(message.Num);
                break;
            case MessageType.Answer: break;
            default: Deliver(message); break;
        }
    }

    private void ProcessInOrder(Message message)
    {
        this.LogDebug($"ParseAndInvoke {message.Name} num:{message.Num} counter:{ExpectedNum}");
        if (message.Num > ExpectedNum)
        {
            if (earlyMessages.Count < MaxBufferedMessages) earlyMessages[message.Num] = message;
            if (!ResendRequested) SendResendRequest();
        }
        else if (message.Num == ExpectedNum) DeliverNext(message);
    }

    /// <summary>Delivers the next message in the sequence, followed by any buffered ones that were waiting for it.</summary>
    private void DeliverNext(Message message)
    {
        do
        {
            ExpectedNum++;
            Deliver(message);
        }
        while (earlyMessages.Remove(ExpectedNum, out message));

        ResendRequested = earlyMessages.Count > 0;          // a single request covers all missing messages
        lastActivity = NetworkControlFactory.Clock.GetTimestamp();
    }

    private void RequestMissingMessages()
    {
        lastActivity = NetworkControlFactory.Clock.GetTimestamp();
        MsgProvider.SendResendRequest(ExpectedNum);
    }

    private static void Deliver(Message message) => MessageReceived.Raise(message.Name, message.Data);
}
