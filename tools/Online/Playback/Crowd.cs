using System.Diagnostics;
using System.Globalization;
using System.Security.Cryptography;

namespace Kelthorn.Tools.Online;

/// <summary>Simulated players who all replay the same recorded duel at the same time, two per room.</summary>
internal sealed class Crowd : IAsyncDisposable
{
    /// <summary>Maximum number of players to connect at once. <see cref="GrowTo"/> adds players in batches of this size.</summary>
    private const int MaxNewPlayers = 50;

    /// <summary>How long to wait for players to connect before printing a warning, and for outstanding messages when finishing.</summary>
    private static readonly TimeSpan timeout = TimeSpan.FromSeconds(20);

    private readonly DuelRecording recording = DuelRecording.Read();
    private readonly List<ReplayPlayer> players = [];
    private readonly List<Thread> threads = [];
    private readonly Uri service;

    /// <summary>Room number of the first duel. Random, because rooms from an earlier run may still exist.</summary>
    private readonly int firstRoom = RandomNumberGenerator.GetInt32(10_000_000, 90_000_000);

    private volatile bool isOver;

    /// <summary>Whether players send new messages. Lost messages are resent either way.</summary>
    private volatile bool sendsMessages = true;

    /// <summary>Creates a crowd without any players. Call <see cref="GrowTo"/> to add them.</summary>
    /// <param name="service">Address of the server or load balancer to connect to.</param>
    public Crowd(Uri service)
    {
        this.service = service;
        for (int i = 0; i < ThreadCount; i++)
        {
            int index = i;
            threads.Add(new(() => UpdatePlayers(index)) { IsBackground = true });
            threads[i].Start();
        }
    }

    public Latencies Latencies { get; } = new();

    public IReadOnlyList<ReplayPlayer> Players => players;

    private static int ThreadCount => Math.Max(Environment.ProcessorCount / 2, 1);

    /// <summary>Sentence for the console output that states the median and the longest duel interruption.</summary>
    public string PauseSummary
    {
        get
        {
            double[] pauses = [.. players.Select(static player => player.LongestPause.TotalSeconds).Order()];
            return $"Half of the players never had to wait longer than {pauses[pauses.Length / 2]:0.0} s, and nobody longer than {pauses[^1]:0.0} s.";
        }
    }

    /// <summary>Adds players until the given number of duels is running.</summary>
    public async Task GrowTo(int duels)
    {
        while (players.Count < duels * 2)
        {
            lock (players)
            {
                for (int i = 0; i < MaxNewPlayers && players.Count < duels * 2; i++)
                {
                    string room = (firstRoom + (players.Count / 2)).ToString(CultureInfo.InvariantCulture);
                    players.Add(new(recording, players.Count % 2, room, service, Latencies));
                }
            }
            await WaitUntilAllPlay();
        }
    }

    /// <summary>Stops sending new messages and waits until all earlier ones have arrived, for up to 20 seconds.</summary>
    public async Task Finish()
    {
        sendsMessages = false;
        long start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start) < timeout && GetProblems().Any()) await Task.Delay(100);
    }

    /// <summary>Returns a problem description for each duel that was interrupted for too long or is missing messages.</summary>
    public IEnumerable<string> GetProblems()
    {
        for (int i = 0; i < players.Count; i += 2)
        {
            var (one, other) = (players[i], players[i + 1]);
            if ((Problem(one, other) ?? Problem(other, one)) is { } problem) yield return $"duel {i / 2}: {problem}";
        }

        static string? Problem(ReplayPlayer player, ReplayPlayer other) =>
            player.Failure ?? (player.ReceivedCount == other.SentCount ? null : $"only {player.ReceivedCount} of {other.SentCount} messages have arrived");
    }

    public async ValueTask DisposeAsync()
    {
        isOver = true;
        foreach (var thread in threads) thread.Join();
        await Task.WhenAll(players.Select(static player => player.DisposeAsync().AsTask()));
    }

    private async Task WaitUntilAllPlay()
    {
        long start = Stopwatch.GetTimestamp();
        for (bool isWarned = false; players.Exists(static player => !player.IsPlaying); await Task.Delay(10))
        {
            if (isWarned || Stopwatch.GetElapsedTime(start) < timeout) continue;
            Console.WriteLine("Some players can't connect. Do the servers allow enough connections from one address (--per-address)?");
            isWarned = true;
        }
    }

    /// <summary>Thread loop that updates a share of the players until the crowd is disposed.</summary>
    /// <param name="threadIndex">Index of the thread. Determines which players it updates.</param>
    private void UpdatePlayers(int threadIndex)
    {
        while (!isOver)
        {
            // Pick up newly added players every 100 updates.
            ReplayPlayer[] ownPlayers;
            lock (players) ownPlayers = [.. players.Where((_, i) => i % ThreadCount == threadIndex)];
            for (int i = 0; i < 100 && !isOver; i++)
            {
                foreach (var player in ownPlayers) player.Update(sendsMessages);
                Thread.Sleep(1);
            }
        }
    }
}
