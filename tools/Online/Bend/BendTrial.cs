using System.Collections.Concurrent;
using System.Diagnostics;
using Kelthorn.Server;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Tools.Online;

/// <summary>Whether a game and a service stand whatever a changed game may send them.</summary>
internal static class BendTrial
{
    private const int FirstRoom = 20_000_000, Shown = 20;

    /// <summary>For each right message. Duels that are told more end sooner.</summary>
    private const int Lies = 40;

    /// <summary>One of so many goes to the service.</summary>
    private const int ServiceShare = 5;

    /// <summary>What a process may hold more after all duels than after its first ones.</summary>
    private const long MostGrowth = 30 * 1024 * 1024;

    /// <summary>Until then it still reads what it keeps for good.</summary>
    private const int FirstDuels = 4;

    /// <summary>What a service logs when it turns a call away, and when somebody leaves while it is about to tell him something.</summary>
    private static readonly string[] expected = ["HubException", "TaskCanceledException", "Unexpected target grain"];

    /// <returns>Whether all went well.</returns>
    public static async Task<bool> Run(int messages, int seed)
    {
        var problems = new ConcurrentBag<string>();
        await using var service = await DuelService.Start(new()
        {
            CallsPerSecond = 1_000_000, CallBurst = 1_000_000,
            Log = (level, text) =>
            {
                if (level >= LogLevel.Error && !expected.Any(text.Contains)) problems.Add($"the service: {text}");
            },
        });
        var address = new Uri($"http://127.0.0.1:{service.Port}");
        var clock = Stopwatch.StartNew();
        int duels = 0, sent = 0, rest = messages / ServiceShare;
        var attack = new ServiceBender(address, seed).Send(rest);
        await Task.WhenAll(Enumerable.Range(0, Math.Max(1, Environment.ProcessorCount / 2)).Select(_ => Task.Run(async () =>
        {
            using var pair = new PlayerPair();
            List<BattleView[]> views = [];
            while (Volatile.Read(ref sent) < messages - rest)
            {
                int duel = Interlocked.Increment(ref duels);
                views.Add(await pair.Play(seed + duel, address, FirstRoom + duel, Lies));
                Interlocked.Add(ref sent, views[^1].Sum(static view => view.Lies));
                foreach (string problem in views[^1].SelectMany(static view => view.Problems).Distinct()) problems.Add($"{problem} (seed {seed + duel})");
            }
            for (int i = 0; i < 2; i++)
                if (views.Count > FirstDuels && views[^1][i].Memory - views[FirstDuels][i].Memory is > MostGrowth and var more) problems.Add($"a game holds {more >> 20} MB more after {views.Count} duels");
        })));
        await attack;
        Console.WriteLine($"{sent} wrong messages to games in {duels} duels and {rest} to the service in {clock.Elapsed.TotalMinutes:0.0} minutes; {problems.Count} problems");
        foreach (string problem in problems.Take(Shown)) Console.WriteLine($"\n{problem}");
        return problems.IsEmpty;
    }
}
