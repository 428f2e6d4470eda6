using System.Collections.Concurrent;
using Kelthorn.Server;

namespace Kelthorn.Tools.Online;

/// <summary>Whether an honest player is safe from one whose game is changed: that one never gets more than an honest shot would have given him.</summary>
internal static class CheatTrial
{
    private const int FirstRoom = 30_000_000, Shown = 20;

    /// <returns>Whether all went well.</returns>
    public static async Task<bool> Run(int duels, int first)
    {
        await using var service = await DuelService.Start(new() { CallsPerSecond = 1_000_000, CallBurst = 1_000_000 });
        var address = new Uri($"http://127.0.0.1:{service.Port}");
        var problems = new ConcurrentBag<string>();
        var cheats = Enum.GetValues<Cheat>();
        int[] lies = new int[cheats.Length];
        int next = -1;
        await Task.WhenAll(Enumerable.Range(0, Math.Clamp(duels, 1, Environment.ProcessorCount)).Select(_ => Task.Run(async () =>
        {
            using var pair = new PlayerPair();
            for (int i = Interlocked.Increment(ref next); i < duels; i = Interlocked.Increment(ref next))
            {
                int seed = first + i, kind = seed % cheats.Length;
                var views = await pair.Play(seed, address, FirstRoom + i, cheat: cheats[kind]);
                Interlocked.Add(ref lies[kind], views[1].Lies);
                foreach (string problem in views[0].Problems.Distinct()) problems.Add($"{cheats[kind]}, seed {seed}: {problem}");
            }
        })));
        Console.WriteLine($"{duels} duels against a cheater; {problems.Count} problems. His lies: {string.Join(", ", cheats.Select(cheat => $"{cheat} {lies[(int)cheat]}"))}");
        foreach (string problem in problems.Order().Take(Shown)) Console.WriteLine($"\n{problem}");
        return problems.IsEmpty;
    }
}
