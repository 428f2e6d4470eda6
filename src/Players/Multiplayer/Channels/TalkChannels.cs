using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

// What isn't part of the battle.

/// <summary>Who says more than the chat lets anybody say isn't heard.</summary>
public sealed class ChatChannel : RecordChannel<ChatMessage>
{
    /// <summary>Seconds by which messages can come closer together on their way.</summary>
    private const float Haste = 1;

    private readonly Queue<long> heard = [];

    public override bool IsTimed => false;

    private static TimeProvider Clock => NetworkControlFactory.Clock;

    protected override bool IsPossible(ChatMessage data)
    {
        if (!MultiplayerStuff.HasRemoteOpponent || !MultiplayerStuff.I.OpponentDataReceived) return false;
        var brought = MultiplayerStuff.I.GetOpponentData().Customization;
        bool? isHis = data.MsgType == ChatMsgType.Emoji ? brought.emoji?.Contains((EmojiType)data.Value) : brought.phrases?.Contains((PhraseType)data.Value);
        var settings = SettingsProvider.GetChatSettings();
        while (heard.TryPeek(out long time) && Clock.GetElapsedTime(time).TotalSeconds > settings.SpamTimeDuration - Haste) heard.Dequeue();
        return isHis == true && settings.GetMood(data) is not null && heard.Count < settings.MaxSpamMessages;
    }

    protected override void Apply(ChatMessage data)
    {
        heard.Enqueue(Clock.GetTimestamp());
        ChatController.I.ReceiveMessage(data);
    }
}

/// <summary>About this player. One of each kind counts in a duel.</summary>
public sealed class ComplaintsChannel : RecordChannel<int>
{
    private readonly HashSet<int> heard = [];

    public override bool IsTimed => false;

    protected override bool IsPossible(int data) => MultiplayerStuff.HasRemoteOpponent && Enum.IsDefined((ComplaintType)data) && !heard.Contains(data);

    protected override void Apply(int data)
    {
        heard.Add(data);
        ProfileManager.AddComplaint((ComplaintType)data, 1, reset: false);
    }
}

/// <summary>The other player's game sleeps, or has woken up. Who sleeps for too long counts as gone.</summary>
public sealed class OnSuspendChannel : RecordChannel<bool>, IDebugLogger
{
    private TaskInfo waiting;

    public override bool IsTimed => false;

    public override bool IsUnnumbered => true;

    protected override bool IsPossible(bool sleeps) => MultiplayerStuff.HasRemoteOpponent && (!sleeps || (RoundController.Exists && !RoundController.I.IsEnded));

    protected override void Apply(bool sleeps)
    {
        waiting.Stop();
        MultiplayerStuff.I.Resolver.SetWaiting(sleeps);
        if (sleeps) waiting = Tasks.StartAsync(Wait());
    }

    private IEnumerator Wait()
    {
        this.LogDebug($"OnSuspendChannel:: Wait Other Reconnect {GlobalValues.NetworkWaitTime}");
        yield return NetworkControlFactory.Wait(GlobalValues.NetworkWaitTime);
        this.LogDebug("OnSuspendChannel:: Other Disconnected");
        MultiplayerStuff.DeclareRealtimeDisconnect();
    }
}

/// <summary>The dispatcher has acted on it already.</summary>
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
