using Kelthorn.Battle;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Sends battle messages to the opponent's client and passes received ones to the matching <see cref="MsgChannel"/>. Without a remote
/// opponent, sending is a no-op, so callers don't need to check.
/// </summary>
public static class MsgRouter
{
    /// <summary>
    /// Maximum size of a message during a battle, in bytes. This is over ten times the normal size. Larger messages could keep this client
    /// so busy that it seems disconnected.
    /// </summary>
    internal const int MaxBytes = 4 * 1024;

    private static readonly MsgChannel?[] channels = new MsgChannel?[MsgCodeNameInfo.Count];

    private static bool isConnected;

    /// <summary>Factory for the channel that handles a given kind of message. Must be set when the game starts.</summary>
    public static Func<MsgCodeName, MsgChannel> CreateChannel { private get; set; } =
        static code => throw new NotSupportedException($"There is no channel for {code}, because no channel factory has been set.");

    /// <summary>Returns the channel that handles a kind of message, and creates it on first use.</summary>
    /// <exception cref="UnsupportedValueException">There is no channel for this kind of message.</exception>
    public static MsgChannel GetChannel(MsgCodeName code) => channels[(int)code] ??= CreateChannel(code);

    public static void Send(MsgCodeName code)
    {
        if (MultiplayerStuff.HasRemoteOpponent) SendBytes(code, null);
    }

    /// <summary>Sends a message with a payload. The payload is serialized immediately, so the caller can change it afterwards.</summary>
    public static void Send<T>(MsgCodeName code, T data) where T : notnull
    {
        if (MultiplayerStuff.HasRemoteOpponent) SendBytes(code, data.ToBytes());
    }

    /// <summary>
    /// Starts handling received messages. Called when both players are in the room, before either of them sends anything.
    /// </summary>
    public static void RoomConnectedHandler()
    {
        WriteLog("RoomConnectedHandler");
        if (!isConnected) MsgDispatcher.MessageReceived += GotMessage;
        isConnected = true;
        MsgProvider.OnRoomConnected();
    }

    /// <summary>Stops handling messages and discards all channels. Called when the battle is over for this player.</summary>
    public static void DisposeRoom()
    {
        WriteLog("DisposeRoom");
        MsgDispatcher.MessageReceived -= GotMessage;
        isConnected = false;
        Array.Clear(channels);
        MsgProvider.OnDisconnected();
    }

    /// <summary>Handles a received message immediately, or passes it to the shot timer if it is timed.</summary>
    public static void GotMessage(MsgCodeName code, byte[]? data)
    {
        WriteLog($"GotMessage: {code}");
        var channel = GetChannel(code);
        if (!channel.IsTimed) channel.Receive(data);
        else if (ReadTimedData(code, data) is { } message) ShotTimerController.I.AddMessage(message);
    }

    private static void SendBytes(MsgCodeName code, byte[]? data)
    {
        var channel = GetChannel(code);
        if (channel.IsTimed) data = new TimeredData(ShotTimerController.I.TakeSyncTime(), code, data).ToBytes();
        MsgProvider.Send(code, data);
    }

    /// <summary>Deserializes a timed message. Returns null if it is malformed, too large or not valid for the current turn.</summary>
    private static TimeredData? ReadTimedData(MsgCodeName code, byte[]? data)
    {
        try
        {
            if (data?.Length > MaxBytes) throw new BadRecordException($"it is too large ({data.Length} bytes).");
            var message = (data ?? []).FromBytes<TimeredData>();
            bool isValid = ShotTimerController.Exists && message.CodeName == code && message.Time is >= 0 and <= ShotTimerController.MaxTurnSeconds;
            if (isValid) return message;
        }
        catch (BadRecordException) { }
        WriteLog($"{code} is refused: it isn't a valid message for this turn.");
        return null;
    }

    private static void WriteLog(string text) => GameLogger.Log($"MsgRouter {text}", LogChannel.Debug);
}
