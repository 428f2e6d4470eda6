using System.Diagnostics;
using System.Security.Cryptography;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;

namespace Kelthorn.Server.Tests;

/// <summary>A player with a real connection to the service. Records everything that the connection reports.</summary>
internal sealed class Player : IAsyncDisposable
{
    public static readonly RoomPlan AnyRoom = new(60_000, 0, new(Strength: 120, Rating: 1000, "1.0", Low: 100, High: 200));

    public static readonly RoomFilter Anybody = new(Low: 100, High: null, RatingFrom: 900, RatingTo: 1100, "1.0");

    private static readonly TimeSpan timeout = TimeSpan.FromSeconds(60);

    /// <summary>Creates a player who isn't connected yet.</summary>
    /// <param name="finder">Locates the service to connect to.</param>
    /// <param name="secret">Secret that identifies a returning player, or null for a new one.</param>
    public Player(IServiceFinder finder, byte[]? secret = null)
    {
        Secret = secret ?? RandomNumberGenerator.GetBytes(Limits.SecretBytes);
        Link = new RealtimeClient(finder, Secret, TimeProvider.System);
        Link.Disconnected += cause => DisconnectCause = cause;
        Link.JoinFailed += error => Error = error;
        Link.EventReceived += (_, data) => Events.Add(data[0]);
        Link.PlayerLeft += player => PresenceChanges.Add(player.IsAway ? "away" : "left");
        Link.PlayerEntered += _ => PresenceChanges.Add("entered");
    }

    public byte[] Secret { get; }

    public RealtimeClient Link { get; }

    public DisconnectReason? DisconnectCause { get; set; }

    public JoinError? Error { get; private set; }

    /// <summary>First byte of each event received from the opponent.</summary>
    public List<byte> Events { get; } = [];

    /// <summary>Changes in the opponent's presence: "away", "left" or "entered".</summary>
    public List<string> PresenceChanges { get; } = [];

    /// <summary>Processes the messages that the given players receive until a condition is true. Fails the test after a minute.</summary>
    public static async Task WaitUntil(Func<bool> condition, params Player[] players)
    {
        for (long start = Stopwatch.GetTimestamp(); !condition(); await Task.Delay(1))
        {
            foreach (var player in players) player.Link.Pump();
            if (Stopwatch.GetElapsedTime(start) > timeout)
                Assert.Fail($"Timed out. {string.Join("; ", players.Select(static it => it.ToString()))}");
        }
    }

    public async Task SignIn(string version = "1.0", string? room = null)
    {
        await WaitUntil(() => { Link.Connect(new(version, Room: room)); return Link.State == LinkState.Ready; }, this);
    }

    public override string ToString() =>
        $"{Link.State} {Link.Room} lost {DisconnectCause} error {Error} "
        + $"heard {string.Join(",", PresenceChanges)} events {string.Join(",", Events)}";

    public ValueTask DisposeAsync() => Link.DisposeAsync();
}
