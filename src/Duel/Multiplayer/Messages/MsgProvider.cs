using Kelthorn.Content;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Numbers the messages to the other player's game and keeps them for a while, so that what was lost on the way can be sent again.</summary>
public static class MsgProvider
{
    private static SendState state = new();

    /// <param name="code">What it says.</param>
    /// <param name="data">The payload in its byte form.</param>
    public static void Send(MsgCodeName code, byte[]? data)
    {
        if (code != MsgCodeName.ShotTimerUpdate) Tell($"SendMessage: {code}");
        var message = new Message(MessageType.Reliable, code, state.NextNumber, MsgDispatcher.RoomId, data);
        if (!MsgRouter.GetChannel(code).IsUnnumbered) state.NextNumber++;
        state.Pending.Add(message);
        Send(message);
    }

    /// <summary>Asks for all messages from this number on.</summary>
    public static void SendResendRequest(uint from) => Send(new(MessageType.ResendPls, default, from, MsgDispatcher.RoomId));

    /// <summary>Sends all from this number on once more. Whoever asks has all before it, and if he has asked for it just now the answer is on its way.</summary>
    public static void Resend(uint from)
    {
        int start = state.Pending.FindLastIndex(message => message.Num == from);
        if (start < 0) start = state.Pending.FindIndex(message => message.Num > from);
        state.Pending.RemoveRange(0, start < 0 ? state.Pending.Count : start);
        if (state.Pending.Count == 0 || !state.MayResend(from)) return;
        foreach (var message in state.Pending) Send(message);
    }

    /// <summary>Whoever asks again now doesn't ask too soon.</summary>
    public static void OnReconnected() => state.OnReconnected();

    /// <summary>The other player's game has come to the next turn: only what this one has sent in its last turn and since is kept.</summary>
    public static void PruneBeforeLastCamFinish()
    {
        int last = FindTurnEnd(state.Pending.Count);
        if (FindTurnEnd(last) is > 0 and var before) state.Pending.RemoveRange(0, before);
    }

    /// <summary>A battle that goes on keeps its numbers.</summary>
    public static void OnRoomConnected()
    {
        if (MultiplayerStuff.HasRemoteOpponent && MultiplayerStuff.I.State == ConnectionState.Connected) return;
        Tell("MsgProvider OnRoomConnected");
        state = new();
        Task.Run(ByteUtilityExtensions.PreparePayloads);
    }

    public static void OnDisconnected()
    {
        Tell("MsgProvider OnDisconnected");
        state = new();
    }

    public static byte[] Serialize(Message message) => SettingsProvider.GetCipherSettings().MessageCipher.Encode(message.ToBytes());

    /// <exception cref="BadRecordException">The bytes are no message.</exception>
    public static Message Parse(byte[] received) => SettingsProvider.GetCipherSettings().MessageCipher.Decode(received).FromBytes<Message>();

    private static void Send(Message message) => NetworkFacade.Send(Serialize(message));

    /// <summary>Where this game has last handed over the turn, before this place in the list; -1 if it is not in there.</summary>
    private static int FindTurnEnd(int before) =>
        before <= 0 ? -1 : state.Pending.FindLastIndex(before - 1, static message => message.Name == MsgCodeName.OnCamFinishMoving);

    private static void Tell(string text) => GameLogger.Log(text, LogChannel.Debug);
}
