using System.Collections.Concurrent;
using System.Diagnostics;
using Kelthorn.Server;

namespace Kelthorn.Tools.Online;

/// <summary>Checks that both clients in an online duel always agree on its state.</summary>
internal static class BattleTrial
{
    /// <summary>Room code of the first duel. Each further duel uses the next higher code.</summary>
    private const int FirstRoom = 10_000_000;

    /// <summary>Maximum number of problems to print.</summary>
    private const int MaxProblems = 100;

    /// <summary>Maximum number of seeds to print for each problem.</summary>
    private const int MaxSeeds = 5;

    /// <summary>Factor by which network timeouts are extended. On a busy machine, a client can freeze for several seconds.</summary>
    private const int TimeoutFactor = 4;

    /// <summary>Plays duels and prints any problems. Returns true if there were none.</summary>
    /// <param name="battles">Number of duels to play.</param>
    /// <param name="first">Seed of the first duel. Each further duel uses the next higher seed.</param>
    /// <param name="isVerbose">Whether to print the details of every turn.</param>
    public static async Task<bool> Run(int battles, int first, bool isVerbose)
    {
        // Headless clients run very fast, so they make many more calls than normal ones.
        await using var service = await DuelService.Start(new() { CallsPerSecond = 1_000_000, CallBurst = 1_000_000 });
        var address = new Uri($"http://127.0.0.1:{service.Port}");
        var clock = Stopwatch.StartNew();
        var problems = new ConcurrentBag<(int Seed, string Text)>();
        var differences = new DifferenceCheck();
        int next = -1, turns = 0;

        await Task.WhenAll(Enumerable.Range(0, Math.Clamp(battles, 1, Environment.ProcessorCount)).Select(_ => Task.Run(async () =>
        {
            using var pair = new PlayerPair();
            for (int i = Interlocked.Increment(ref next); i < battles; i = Interlocked.Increment(ref next))
            {
                int seed = first + i;
                var results = await pair.Play(seed, address, FirstRoom + i, timeoutFactor: TimeoutFactor);
                Interlocked.Add(ref turns, results[0].Turns.Count);

                string[] found = [.. Compare(results)];
                foreach (string problem in found) problems.Add((seed, problem));
                bool isSuspicious = found.Length > 0 || await differences.Add(seed, results, isVerbose ? null : Repeat);
                if (!isSuspicious && !isVerbose) DuelLogs.Delete(seed);
                if (isVerbose) PrintTurns(results);

                Task<DuelResult[]> Repeat(int number) =>
                    pair.Play(seed, address, FirstRoom + number * battles + i, timeoutFactor: TimeoutFactor);
            }
        })));

        foreach (var problem in differences.Problems) problems.Add(problem);
        int failed = problems.Select(static problem => problem.Seed).Distinct().Count();
        Console.WriteLine($"{battles} duels with {turns} turns, {battles / clock.Elapsed.TotalMinutes:0} per minute; {failed} with problems");
        PrintProblems(problems);
        if (differences.Coincidences.Any())
        {
            Console.WriteLine("\nNot a problem, because both players noticed it when the duel was repeated, or in another duel:");
            PrintProblems(differences.Coincidences);
        }
        if (isVerbose || !problems.IsEmpty) Console.WriteLine($"\nLogs of the games: {DuelLogs.Folder}");
        return problems.IsEmpty;
    }

    /// <summary>Returns the problems reported by both clients, and any differences between their results.</summary>
    /// <param name="results">The duel's results from both clients.</param>
    public static IEnumerable<string> Compare(DuelResult[] results)
    {
        foreach (string problem in results.SelectMany(static result => result.Problems).Distinct()) yield return problem;
        var (one, other) = (results[0], results[1]);
        int agreed = one.Turns.Zip(other.Turns).TakeWhile(static turn => turn.First == turn.Second).Count();
        if (agreed < Math.Min(one.Turns.Count, other.Turns.Count))
            yield return $"the games disagree: {FindDifference(one.Turns[agreed], other.Turns[agreed])}";
        else if (one.Turns.Count != other.Turns.Count)
            yield return "one game has played more turns than the other";
        if (one.Winner != other.Winner) yield return "the games disagree on the winner";
        if (one.HasExplanation != other.HasExplanation) yield return "only one player has read an explanation of the result";
    }

    /// <summary>Returns the first line that differs between two descriptions of the battle state, in both versions.</summary>
    private static string FindDifference(string one, string other)
    {
        string[] left = one.Split('\n'), right = other.Split('\n');
        int index = left.Zip(right).TakeWhile(static line => line.First == line.Second).Count();
        return $"{left.ElementAtOrDefault(index)}  |  {right.ElementAtOrDefault(index)}";
    }

    /// <summary>Prints the battle state at the start of every turn. Where the clients disagree, prints both versions.</summary>
    private static void PrintTurns(DuelResult[] results)
    {
        for (int i = 0; i < Math.Max(results[0].Turns.Count, results[1].Turns.Count); i++)
        {
            var (one, other) = (results[0].Turns.ElementAtOrDefault(i), results[1].Turns.ElementAtOrDefault(i));
            Console.WriteLine(one == other ? one : $"FIRST GAME\n{one}\nSECOND GAME\n{other}");
        }
        Console.WriteLine($"Winner: {results[0].Winner} in the first game, {results[1].Winner} in the second");
    }

    /// <summary>Prints each distinct problem with the first seeds that reproduce it.</summary>
    private static void PrintProblems(IEnumerable<(int Seed, string Text)> problems)
    {
        var groups = problems
            .GroupBy(static problem => problem.Text, static problem => problem.Seed)
            .OrderByDescending(static group => group.Count())
            .ToArray();
        foreach (var group in groups.Take(MaxProblems))
            Console.WriteLine($"\n{group.Count()} duels, seeds {string.Join(", ", group.Order().Take(MaxSeeds))}: {group.Key}");
        if (groups.Length > MaxProblems) Console.WriteLine($"\n... and {groups.Length - MaxProblems} more");
    }
}
