using Kelthorn.Content;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Sends numbered messages to the opponent's client, and keeps recent ones in case they have to be sent again.</summary>
public static class MsgProvider
{
    private static SendState state = new();

    /// <summary>Sends a message and keeps it in case it has to be sent again.</summary>
    /// <param name="code">The kind of message.</param>
    /// <param name="data">The serialized payload, or null if there is none.</param>
    public static void Send(MsgCodeName code, byte[]? data)
    {
        if (code != MsgCodeName.ShotTimerUpdate) WriteLog($"SendMessage: {code}");
        var message = new Message(MessageType.Reliable, code, state.NextNumber, MsgDispatcher.RoomId, data);
        if (!MsgRouter.GetChannel(code).IsUnnumbered) state.NextNumber++;
        state.Pending.Add(message);
        Send(message);
    }

    /// <summary>Asks the opponent's client to resend all messages from the given sequence number on.</summary>
    public static void SendResendRequest(uint from) => Send(new(MessageType.ResendPls, default, from, MsgDispatcher.RoomId));

    /// <summary>
    /// Resends all messages from the given sequence number on, and discards the earlier ones, which have already arrived. Nothing is sent
    /// if requests follow each other too quickly.
    /// </summary>
    public static void Resend(uint from)
    {
        // Unnumbered messages share their number with the next numbered one, so the last match is the missing message.
        int start = state.Pending.FindLastIndex(message => message.Num == from);
        if (start < 0) start = state.Pending.FindIndex(message => message.Num > from);
        state.Pending.RemoveRange(0, start < 0 ? state.Pending.Count : start);

        if (state.Pending.Count == 0 || !state.MayResend(from)) return;
        foreach (var message in state.Pending) Send(message);
    }

    /// <summary>Called when either player has reconnected. The next resend request is then answered immediately.</summary>
    public static void OnReconnected() => state.OnReconnected();

    /// <summary>
    /// Called when the opponent's client has finished a turn. Discards the stored messages from before this client's most recent turn.
    /// </summary>
    public static void PruneBeforeLastCamFinish()
    {
        int last = FindTurnEnd(state.Pending.Count);
        if (FindTurnEnd(last) is > 0 and var before) state.Pending.RemoveRange(0, before);
    }

    /// <summary>
    /// Called when both players are in the room. Restarts the message numbering, unless a player has returned to a running battle.
    /// </summary>
    public static void OnRoomConnected()
    {
        if (MultiplayerStuff.HasRemoteOpponent && MultiplayerStuff.I.State == ConnectionState.Connected) return;
        WriteLog("MsgProvider OnRoomConnected");
        state = new();
        Task.Run(ByteUtilityExtensions.PreparePayloads);
    }

    public static void OnDisconnected()
    {
        WriteLog("MsgProvider OnDisconnected");
        state = new();
    }

    public static byte[] Serialize(Message message) => SettingsProvider.GetCipherSettings().MessageCipher.Encode(message.ToBytes());

    /// <summary>Decrypts and deserialises a received message.</summary>
    /// <exception cref="BadRecordException">The data isn't a valid message.</exception>
    public static Message Parse(byte[] received) => SettingsProvider.GetCipherSettings().MessageCipher.Decode(received).FromBytes<Message>();

    private static void Send(Message message) => NetworkFacade.Send(Serialize(message));

    /// <summary>Returns the index of the most recent message that ended one of this client's turns, or -1 if there is none.</summary>
    /// <param name="before">Only messages before this index are searched.</param>
    private static int FindTurnEnd(int before) =>
        before <= 0 ? -1 : state.Pending.FindLastIndex(before - 1, static message => message.Name == MsgCodeName.OnCamFinishMoving);

    private static void WriteLog(string text) => GameLogger.Log(text, LogChannel.Debug);
}
