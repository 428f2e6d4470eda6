namespace Kelthorn.Multiplayer;

/// <summary>Makes what the game talks to others with.</summary>
public static class NetworkControlFactory
{
    /// <summary>The way to other games. Tests put another in its place.</summary>
    public static Func<IRealtime> CreateLink { get; set; } = static () => throw new NotSupportedException("There is no way to other players' games yet.");

    /// <summary>What waits for the link are measured with: a game without a window passes through seconds of its own in a moment.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    public static INetworkControl Create(IRealtime link) => new NetworkControl(link);
}
