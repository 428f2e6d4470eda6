using Kelthorn.Battle;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// How a battle tells the other player's game what happens, and where what that one tells is carried out. Without another game it does nothing, so that nobody
/// has to ask.
/// </summary>
public static class MsgRouter
{
    /// <summary>More than ten times what a game says at a moment. Whoever says more could keep this one so busy that it counts as gone.</summary>
    internal const int MaxBytes = 4 * 1024;

    private static readonly MsgChannel?[] channels = new MsgChannel?[MsgCodeNameInfo.Count];

    private static bool isConnected;

    /// <summary>Makes who answers for such messages. The game hands it in when it starts.</summary>
    public static Func<MsgCodeName, MsgChannel> CreateChannel { private get; set; } = static code => throw new NotSupportedException($"Nobody has been named who answers for {code}.");

    /// <exception cref="UnsupportedValueException">Nobody answers for such messages.</exception>
    public static MsgChannel GetChannel(MsgCodeName code) => channels[(int)code] ??= CreateChannel(code);

    public static void Send(MsgCodeName code)
    {
        if (MultiplayerStuff.HasRemoteOpponent) SendBytes(code, null);
    }

    /// <summary>The record can be changed again as soon as this returns.</summary>
    public static void Send<T>(MsgCodeName code, T data) where T : notnull
    {
        if (MultiplayerStuff.HasRemoteOpponent) SendBytes(code, data.ToBytes());
    }

    /// <summary>Both players are in the room, for the first time or again. Called before anybody sends anything there.</summary>
    public static void RoomConnectedHandler()
    {
        Tell("RoomConnectedHandler");
        if (!isConnected) MsgDispatcher.MessageReceived += GotMessage;
        isConnected = true;
        MsgProvider.OnRoomConnected();
    }

    /// <summary>The battle is over for this player.</summary>
    public static void DisposeRoom()
    {
        Tell("DisposeRoom");
        MsgDispatcher.MessageReceived -= GotMessage;
        isConnected = false;
        Array.Clear(channels);
        MsgProvider.OnDisconnected();
    }

    /// <summary>What belongs to a moment of the turn waits for the shot timer, the rest is carried out now.</summary>
    public static void GotMessage(MsgCodeName code, byte[]? data)
    {
        Tell($"GotMessage: {code}");
        var channel = GetChannel(code);
        if (!channel.IsTimed) channel.Receive(data);
        else if (ReadTime(code, data) is { } message) ShotTimerController.I.AddMessage(message);
    }

    private static void SendBytes(MsgCodeName code, byte[]? data)
    {
        var channel = GetChannel(code);
        if (channel.IsTimed) data = new TimeredData(ShotTimerController.I.TakeSyncTime(), code, data).ToBytes();
        MsgProvider.Send(code, data);
    }

    /// <summary>Nothing for one that is not possible: none is of another kind than what carries it, and none is of a time that no turn reaches.</summary>
    private static TimeredData? ReadTime(MsgCodeName code, byte[]? data)
    {
        try
        {
            if (data?.Length > MaxBytes) throw new BadRecordException($"it has {data.Length} bytes.");
            var message = (data ?? []).FromBytes<TimeredData>();
            if (ShotTimerController.Exists && message.CodeName == code && message.Time is >= 0 and <= ShotTimerController.MaxTurnSeconds) return message;
        }
        catch (BadRecordException) { }
        Tell($"{code} is refused: it belongs to no moment of a turn.");
        return null;
    }

    private static void Tell(string text) => GameLogger.Log($"MsgRouter {text}", LogChannel.Debug);
}
