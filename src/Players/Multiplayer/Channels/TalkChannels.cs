using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

// Channels for messages that aren't part of a turn, such as chat messages and complaints.

/// <summary>Passes the opponent's chat messages on to the chat. Drops messages that exceed the chat's rate limit.</summary>
public sealed class ChatChannel : RecordChannel<ChatMessage>
{
    /// <summary>How much network delays can shorten the time between two messages, in seconds.</summary>
    private const float TimeTolerance = 1;

    /// <summary>Timestamps of the recent messages that count towards the rate limit.</summary>
    private readonly Queue<long> messageTimes = [];

    public override bool IsTimed => false;

    private static TimeProvider Clock => NetworkControlFactory.Clock;

    protected override bool IsPossible(ChatMessage data)
    {
        if (!MultiplayerStuff.HasRemoteOpponent || !MultiplayerStuff.I.OpponentDataReceived) return false;

        var customization = MultiplayerStuff.I.GetOpponentData().Customization;
        bool? isOwned = data.MsgType == ChatMsgType.Emoji
            ? customization.emoji?.Contains((EmojiType)data.Value)
            : customization.phrases?.Contains((PhraseType)data.Value);

        var settings = SettingsProvider.GetChatSettings();
        while (messageTimes.TryPeek(out long time) && Clock.GetElapsedTime(time).TotalSeconds > settings.SpamTimeDuration - TimeTolerance)
            messageTimes.Dequeue();
        return isOwned == true && settings.GetMood(data) is not null && messageTimes.Count < settings.MaxSpamMessages;
    }

    protected override void Apply(ChatMessage data)
    {
        messageTimes.Enqueue(Clock.GetTimestamp());
        ChatController.I.ReceiveMessage(data);
    }
}

/// <summary>Records the opponent's complaints about this player. Each type only counts once per battle.</summary>
public sealed class ComplaintsChannel : RecordChannel<int>
{
    private readonly HashSet<int> receivedTypes = [];

    public override bool IsTimed => false;

    protected override bool IsPossible(int data) => MultiplayerStuff.HasRemoteOpponent && Enum.IsDefined((ComplaintType)data) && !receivedTypes.Contains(data);

    protected override void Apply(int data)
    {
        receivedTypes.Add(data);
        ProfileManager.AddComplaint((ComplaintType)data, 1, reset: false);
    }
}

/// <summary>
/// Pauses the battle while the opponent's client is suspended. If that client doesn't resume in time, the opponent counts as disconnected.
/// </summary>
public sealed class OnSuspendChannel : RecordChannel<bool>, IDebugLogger
{
    private TaskInfo timeoutTask;

    public override bool IsTimed => false;

    public override bool IsUnnumbered => true;

    protected override bool IsPossible(bool isSuspended) =>
        MultiplayerStuff.HasRemoteOpponent && (!isSuspended || (RoundController.Exists && !RoundController.I.IsEnded));

    protected override void Apply(bool isSuspended)
    {
        timeoutTask.Stop();
        MultiplayerStuff.I.Resolver.SetWaiting(isSuspended);
        if (isSuspended) timeoutTask = Tasks.StartAsync(AwaitTimeout());
    }

    /// <summary>Declares the opponent disconnected after a timeout.</summary>
    private IEnumerator AwaitTimeout()
    {
        this.LogDebug($"OnSuspendChannel:: Wait Other Reconnect {GlobalValues.NetworkWaitTime}");
        yield return NetworkControlFactory.Wait(GlobalValues.NetworkWaitTime);
        this.LogDebug("OnSuspendChannel:: Other Disconnected");
        MultiplayerStuff.DeclareRealtimeDisconnect();
    }
}

/// <summary>Does nothing, because <see cref="MsgDispatcher"/> has already handled the message.</summary>
public sealed class SurrenderChannel : PlainChannel
{
    public override bool IsTimed => false;

    public override bool IsUnnumbered => true;

    protected override bool IsPossible => true;

    protected override void Apply() { }
}

public sealed class PingChannel : PlainChannel
{
    public override bool IsTimed => false;

    protected override bool IsPossible => true;

    protected override void Apply() { }
}
