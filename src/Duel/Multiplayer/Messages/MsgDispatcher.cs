using Kelthorn.Battle;
using Kelthorn.Serialization;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Where everything arrives that the other player's game sends. It passes on numbered messages in their order, each once, and asks for those that are missing.
/// Each search has a new one.
/// </summary>
public sealed class MsgDispatcher : IDebugLogger
{
    /// <summary>What is missing is asked for again after so long, and a game that only watches asks what it may have missed.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    /// <summary>Of those that are kept until the one before them has come. Later ones are sent again.</summary>
    private const int MaxBufferedMessages = 500;

    private readonly Dictionary<uint, Message> early = [];

    /// <summary>When the next message came, or was asked for.</summary>
    private long lastStep = NetworkControlFactory.Clock.GetTimestamp();

    /// <summary>A message's name and payload.</summary>
    public static event Action<MsgCodeName, byte[]?>? MessageReceived;

    /// <summary>Both players are in the room, for the first time or again.</summary>
    public static event Action? RoomConnected;

    /// <summary>Nobody comes back: he has given up, or left before the battle.</summary>
    public static event Action? OpponentLeft;

    /// <summary>The link is lost and nobody tries to get it back.</summary>
    public static event Action? Disconnected;

    /// <summary>Messages of other rooms are dropped.</summary>
    public static uint RoomId { get; set; }

    /// <summary>Number of the next message; all before it have been passed on.</summary>
    public uint ExpectedNum { get; private set; }

    /// <summary>It is missing, and the other game knows.</summary>
    public bool ResendRequested { get; private set; }

    /// <summary>The other player only watches, and may be silent.</summary>
    private static bool DecidesTurn => RoundController.Exists && RoundController.I.IsMaster;

    /// <param name="sender">The other player's user id.</param>
    /// <param name="data">A message as it was sent, or anything else.</param>
    public void OnEvent(string sender, byte[] data)
    {
        // Only what belongs to the beginning is longer.
        if (data.Length > MsgRouter.MaxBytes && RoundController.Exists && RoundController.I.IsStarted) return;
        try
        {
            var message = MsgProvider.Parse(data);
            if (message.RoomId == RoomId) Take(message);
        }
        catch (Exception error) when (error is BadRecordException or UnsupportedValueException)
        {
            this.LogDebug($"A message of {sender} is refused: {error.Message}");
        }
    }

    /// <summary>Called every frame while there is a link: asks again for what hasn't come.</summary>
    public void AskAgain()
    {
        if ((DecidesTurn && !ResendRequested) || NetworkControlFactory.Clock.GetElapsedTime(lastStep) < patience) return;
        if (MultiplayerStuff.HasRemoteOpponent && NetworkFacade.IsInRoom) Ask();
    }

    /// <summary>One of the two has been away for a moment. What was on its way then is lost, both ways.</summary>
    public void OnReconnected()
    {
        MsgProvider.OnReconnected();
        SendResendRequest();
    }

    /// <summary>Asks for what is missing.</summary>
    public void SendResendRequest()
    {
        this.LogDebug("SendResendRequest");
        ResendRequested = true;
        Ask();
    }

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

    public void OnPeersDisconnected()
    {
        this.LogDebug("Disconnected OnPeersDisconnected");
        Disconnected.Raise();
    }

    private void Take(Message message)
    {
        if (message.Name == MsgCodeName.Surrender)
        {
            OpponentLeft.Raise();
            if (RoundController.Exists && RoundController.I.IsStarted) RoundController.I.LogBattleEvent(AnalyticsEventType.OpponentConcedeBattle);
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
            case MessageType.Reliable: TakeInOrder(message); break;
            case MessageType.ResendPls:
                this.LogDebug($"Resend Request {message.Num}");
                MsgProvider.Resend(message.Num);
                break;
            case MessageType.Answer: break;
            default: Deliver(message); break;
        }
    }

    private void TakeInOrder(Message message)
    {
        this.LogDebug($"ParseAndInvoke {message.Name} num:{message.Num} counter:{ExpectedNum}");
        if (message.Num > ExpectedNum)
        {
            if (early.Count < MaxBufferedMessages) early[message.Num] = message;
            if (!ResendRequested) SendResendRequest();
        }
        else if (message.Num == ExpectedNum) TakeNext(message);
    }

    /// <summary>With all that it has held up.</summary>
    private void TakeNext(Message message)
    {
        do
        {
            ExpectedNum++;
            Deliver(message);
        }
        while (early.Remove(ExpectedNum, out message));
        ResendRequested = early.Count > 0;                              // the answer brings all that was missing
        lastStep = NetworkControlFactory.Clock.GetTimestamp();
    }

    private void Ask()
    {
        lastStep = NetworkControlFactory.Clock.GetTimestamp();
        MsgProvider.SendResendRequest(ExpectedNum);
    }

    private static void Deliver(Message message) => MessageReceived.Raise(message.Name, message.Data);
}
