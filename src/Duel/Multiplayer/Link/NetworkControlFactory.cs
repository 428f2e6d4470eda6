using System.Collections;
using Kelthorn.App;
using Kelthorn.Profile;

namespace Kelthorn.Multiplayer;

/// <summary>Creates the multiplayer connection and provides the clock for network timeouts.</summary>
public static class NetworkControlFactory
{
    /// <summary>
    /// Factory for the multiplayer connection. Set to <see cref="CreateRealLink"/>, or to a substitute in tests. If this is null, the
    /// player only meets bots.
    /// </summary>
    public static Func<IRealtime>? CreateLink { get; set; }

    /// <summary>
    /// Callback that hosts a multiplayer service in this process, for the whole local network (true) or only for this machine (false). Set
    /// by programs that support hosting.
    /// </summary>
    public static Func<bool, Task<ILanHost>> StartLanHost { get; set; } = static _ => throw new NotSupportedException("This program can't host a service.");

    /// <summary>
    /// Clock for network timeouts. Game time isn't suitable, because it can run much faster than real time when the game has no window.
    /// </summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Coroutine that waits until the given time has passed or a condition is met, even while the game is paused.</summary>
    /// <param name="seconds">Maximum waiting time in seconds.</param>
    /// <param name="condition">Condition that ends the wait early, or null.</param>
    public static IEnumerator Wait(double seconds, Func<bool>? condition = null)
    {
        var clock = Clock;
        long start = clock.GetTimestamp();
        while (condition?.Invoke() != true && clock.GetElapsedTime(start).TotalSeconds < seconds) yield return null;
    }

    public static INetworkControl Create(IRealtime link) => new NetworkControl(link);

    /// <summary>Creates a connection to the server in the client settings, or one over the local network if no server is set.</summary>
    public static IRealtime CreateRealLink()
    {
        string address = ClientSettings.Current.Online;
        IServiceFinder finder = address == ""
            ? new LanServiceFinder(new(StartLanHost, Clock), AppState.Version, Clock)
            : new FixedServiceFinder(new(address));
        return new RealtimeClient(finder, PlayerSecret.Read(), Clock);
    }
}
