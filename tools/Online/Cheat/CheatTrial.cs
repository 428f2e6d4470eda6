using System.Collections.Concurrent;
using Kelthorn.Server;

namespace Kelthorn.Tools.Online;

/// <summary>Checks that cheaters never gain more from a turn than they could with an honest shot.</summary>
internal static class CheatTrial
{
    /// <summary>Room code of the first duel. Each further duel uses the next higher code.</summary>
    private const int FirstRoom = 30_000_000;

    /// <summary>Maximum number of problems to print.</summary>
    private const int MaxProblems = 20;

    /// <summary>Plays duels against a cheater and prints any problems. Returns true if there were none.</summary>
    /// <param name="duels">Number of duels to play.</param>
    /// <param name="first">Seed of the first duel. Each further duel uses the next higher seed.</param>
    public static async Task<bool> Run(int duels, int first)
    {
        await using var service = await DuelService.Start(new() { CallsPerSecond = 1_000_000, CallBurst = 1_000_000 });
        var address = new Uri($"http://127.0.0.1:{service.Port}");

        var problems = new ConcurrentBag<string>();
        var cheats = Enum.GetValues<Cheat>();
        int[] falseMessages = new int[cheats.Length];
        int next = -1;

        await Task.WhenAll(Enumerable.Range(0, Math.Clamp(duels, 1, Environment.ProcessorCount)).Select(_ => Task.Run(async () =>
        {
            using var pair = new PlayerPair();
            for (int i = Interlocked.Increment(ref next); i < duels; i = Interlocked.Increment(ref next))
            {
                int seed = first + i;
                int kind = seed % cheats.Length;
                var results = await pair.Play(seed, address, FirstRoom + i, cheat: cheats[kind]);
                Interlocked.Add(ref falseMessages[kind], results[1].InvalidMessageCount);
                foreach (string problem in results[0].Problems.Distinct()) problems.Add($"{cheats[kind]}, seed {seed}: {problem}");
            }
        })));
        string counts = string.Join(", ", cheats.Select(cheat => $"{cheat} {falseMessages[(int)cheat]}"));
        Console.WriteLine($"{duels} duels against a cheater; {problems.Count} problems. False messages: {counts}");
        foreach (string problem in problems.Order().Take(MaxProblems)) Console.WriteLine($"\n{problem}");
        return problems.IsEmpty;
    }
}
