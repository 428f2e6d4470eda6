using System.Collections.Concurrent;
using System.Diagnostics;
using Kelthorn.Server;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Fuzz test that sends invalid messages to game clients and to the service, as a modified client could. Checks that nothing breaks and
/// that memory use doesn't keep growing.
/// </summary>
internal static class FuzzTrial
{
    /// <summary>First room code used by this test.</summary>
    private const int FirstRoom = 20_000_000;

    /// <summary>Maximum number of problems to print.</summary>
    private const int MaxProblems = 20;

    /// <summary>Number of invalid messages that a client receives after each valid one. At a higher rate, duels would end sooner.</summary>
    private const int InvalidMessageRate = 40;

    /// <summary>One in this many invalid messages is sent to the service. The rest go to game clients.</summary>
    private const int ServiceShare = 5;

    /// <summary>Maximum growth of a client's memory use after the warm-up duels, in bytes.</summary>
    private const long MaxMemoryGrowth = 30 * 1024 * 1024;

    /// <summary>Number of duels after which a client's memory use should no longer grow.</summary>
    private const int WarmUpDuels = 4;

    /// <summary>
    /// Substrings of error messages that the service is allowed to log. These errors occur when it rejects a call, or when a player leaves
    /// before a message reaches them.
    /// </summary>
    private static readonly string[] expectedErrors = ["HubException", "TaskCanceledException", "Unexpected target grain"];

    /// <summary>Runs the test and prints any problems. Returns true if there were none.</summary>
    /// <param name="messages">Number of invalid messages to send.</param>
    /// <param name="seed">Random seed for the invalid messages and the duels.</param>
    public static async Task<bool> Run(int messages, int seed)
    {
        var problems = new ConcurrentBag<string>();
        await using var service = await DuelService.Start(new()
        {
            CallsPerSecond = 1_000_000,
            CallBurst = 1_000_000,
            Log = (level, text) =>
            {
                if (level >= LogLevel.Error && !expectedErrors.Any(text.Contains)) problems.Add($"service: {text}");
            },
        });

        var address = new Uri($"http://127.0.0.1:{service.Port}");

        var clock = Stopwatch.StartNew();
        int duels = 0, sent = 0;
        int serviceMessages = messages / ServiceShare;
        var attack = new ServiceFuzzer(address, seed).Send(serviceMessages);
        await Task.WhenAll(Enumerable.Range(0, Math.Max(1, Environment.ProcessorCount / 2)).Select(_ => Task.Run(async () =>
        {
            using var pair = new PlayerPair();
            List<DuelResult[]> results = [];
            while (Volatile.Read(ref sent) < messages - serviceMessages)
            {
                int duel = Interlocked.Increment(ref duels);
                results.Add(await pair.Play(seed + duel, address, FirstRoom + duel, InvalidMessageRate));
                Interlocked.Add(ref sent, results[^1].Sum(static result => result.InvalidMessageCount));
                foreach (string problem in results[^1].SelectMany(static result => result.Problems).Distinct())
                    problems.Add($"{problem} (seed {seed + duel})");
            }

            if (results.Count <= WarmUpDuels) return;
            for (int i = 0; i < 2; i++)
            {
                long growth = results[^1][i].MemoryBytes - results[WarmUpDuels][i].MemoryBytes;
                if (growth > MaxMemoryGrowth)
                    problems.Add($"the memory use of a game has grown by {growth >> 20} MB in {results.Count} duels");
            }
        })));
        await attack;

        Console.WriteLine(
            $"{sent} invalid messages to games in {duels} duels and {serviceMessages} to the service "
            + $"in {clock.Elapsed.TotalMinutes:0.0} minutes; {problems.Count} problems");
        foreach (string problem in problems.Take(MaxProblems)) Console.WriteLine($"\n{problem}");
        return problems.IsEmpty;
    }
}
