namespace Kelthorn.Multiplayer;

/// <summary>How a battle tells the other player's game what happens. Without one it does nothing, so that nobody has to ask.</summary>
public static class MsgRouter
{
    public static void Send(MsgCodeName code)
    {
        if (MultiplayerStuff.HasRemoteOpponent) throw Unreachable(code);
    }

    public static void Send<T>(MsgCodeName code, T data) where T : notnull
    {
        if (MultiplayerStuff.HasRemoteOpponent) throw Unreachable(code);
    }

    private static InvalidOperationException Unreachable(MsgCodeName code) => new($"{code} can't be sent: there is no way to another player's game yet.");
}
