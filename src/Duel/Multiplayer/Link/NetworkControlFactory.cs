using System.Collections;
using Kelthorn.App;
using Kelthorn.Profile;

namespace Kelthorn.Multiplayer;

/// <summary>Makes what the game talks to others with.</summary>
public static class NetworkControlFactory
{
    /// <summary>The way to other games: <see cref="CreateRealLink"/>, or that of a test. Where nobody has set it, as in most tools, there are only bots.</summary>
    public static Func<IRealtime>? CreateLink { get; set; }

    /// <summary>Starts a service in this game, for this machine (false) or the whole home network. The program hands it in; without one this game can't serve others.</summary>
    public static Func<bool, Task<ILanHost>> StartHomeService { get; set; } = static _ => throw new NotSupportedException("The program has none.");

    /// <summary>What waits for the link are measured with: a game without a window passes through seconds of its own in a moment.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>For routines. It goes on while the game stands still.</summary>
    /// <param name="happened">Ends it sooner.</param>
    public static IEnumerator Wait(double seconds, Func<bool>? happened = null)
    {
        var clock = Clock;
        for (long start = clock.GetTimestamp(); happened?.Invoke() != true && clock.GetElapsedTime(start).TotalSeconds < seconds;) yield return null;
    }

    public static INetworkControl Create(IRealtime link) => new NetworkControl(link);

    public static IRealtime CreateRealLink()
    {
        string address = ClientSettings.Current.Online;
        IServiceFinder finder = address == "" ? new LanServiceFinder(new(StartHomeService, Clock), AppState.Version, Clock) : new FixedServiceFinder(new(address));
        return new RealtimeClient(finder, PlayerSecret.Read(), Clock);
    }
}
