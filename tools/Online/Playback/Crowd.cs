using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography;

namespace Kelthorn.Tools.Online;

/// <summary>Many duels played back at once.</summary>
internal sealed class Crowd : IAsyncDisposable
{
    /// <summary>Players that sign in at a time.</summary>
    private const int Batch = 50;

    /// <summary>In which players have to meet, and the last messages to arrive.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(20);

    private readonly Recording recording = Recording.Read();
    private readonly List<PlayedPlayer> players = [];
    private readonly List<Thread> threads = [];
    private readonly Uri service;

    /// <summary>Rooms of a crowd that was here before may still be kept.</summary>
    private readonly int firstRoom = RandomNumberGenerator.GetInt32(10_000_000, 90_000_000);

    private volatile bool isOver, speaks = true;

    public Crowd(Uri service)
    {
        this.service = service;
        for (int i = 0; i < Threads; i++)
        {
            int part = i;
            threads.Add(new(() => Step(part)) { IsBackground = true });
            threads[i].Start();
        }
    }

    public Latencies Latencies { get; } = new();

    public IReadOnlyList<PlayedPlayer> Players => players;

    private static int Threads => Math.Max(Environment.ProcessorCount / 2, 1);

    /// <summary>How long players had to wait for each other.</summary>
    public string Pauses
    {
        get
        {
            double[] pauses = [.. players.Select(static player => player.LongestPause.TotalSeconds).Order()];
            return $"The longest pause of a player was {pauses[pauses.Length / 2]:0.0} s for half of them, {pauses[^1]:0.0} s at most.";
        }
    }

    /// <returns>Once all are playing.</returns>
    public async Task GrowTo(int duels)
    {
        while (players.Count < duels * 2)
        {
            lock (players)
                for (int i = 0; i < Batch && players.Count < duels * 2; i++)
                    players.Add(new(recording, players.Count % 2, (firstRoom + (players.Count / 2)).ToString(CultureInfo.InvariantCulture), service, Latencies));
            await UntilAllPlay();
        }
    }

    /// <summary>Nobody says anything new, and all that was said arrives.</summary>
    public async Task Finish()
    {
        speaks = false;
        long start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start) < patience && Problems().Any()) await Task.Delay(100);
    }

    /// <summary>One line for each duel that couldn't go on, or in which something never arrived.</summary>
    public IEnumerable<string> Problems()
    {
        for (int i = 0; i < players.Count; i += 2)
            if ((Problem(players[i], players[i + 1]) ?? Problem(players[i + 1], players[i])) is { } problem) yield return $"duel {i / 2}: {problem}";

        static string? Problem(PlayedPlayer player, PlayedPlayer other) =>
            player.Failure ?? (player.Received == other.Sent ? null : $"{player.Received} of {other.Sent} messages have arrived");
    }

    public async ValueTask DisposeAsync()
    {
        isOver = true;
        foreach (var thread in threads) thread.Join();
        await Task.WhenAll(players.Select(static player => player.DisposeAsync().AsTask()));
    }

    private async Task UntilAllPlay()
    {
        long start = Stopwatch.GetTimestamp();
        for (bool isTold = false; players.Exists(static player => !player.IsPlaying); await Task.Delay(10))
        {
            if (isTold || Stopwatch.GetElapsedTime(start) < patience) continue;
            Console.WriteLine("Some players don't get in. Do the servers take so many connections from one address (--per-address)?");
            isTold = true;
        }
    }

    private void Step(int part)
    {
        while (!isOver)
        {
            PlayedPlayer[] mine;
            lock (players) mine = [.. players.Where((_, i) => i % Threads == part)];
            for (int i = 0; i < 100 && !isOver; i++)
            {
                foreach (var player in mine) player.Step(speaks);
                Thread.Sleep(1);
            }
        }
    }
}
