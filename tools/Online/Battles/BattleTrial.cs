using System.Collections.Concurrent;
using System.Diagnostics;
using Kelthorn.Server;

namespace Kelthorn.Tools.Online;

/// <summary>Whether two games that play the same duel agree on it.</summary>
internal static class BattleTrial
{
    private const int FirstRoom = 10_000_000, Shown = 20, Seeds = 5;

    /// <summary>On a busy machine a game can get no processor for seconds. Here that is no lost rival.</summary>
    private const int Patience = 4;

    /// <returns>Whether all went well.</returns>
    public static async Task<bool> Run(int battles, int first, bool isTold)
    {
        // Games without a window say in a second what others say in a minute.
        await using var service = await DuelService.Start(new() { CallsPerSecond = 1_000_000, CallBurst = 1_000_000 });
        var address = new Uri($"http://127.0.0.1:{service.Port}");
        var clock = Stopwatch.StartNew();
        var problems = new ConcurrentBag<(int Seed, string Text)>();
        int next = -1, turns = 0;
        await Task.WhenAll(Enumerable.Range(0, Math.Clamp(battles, 1, Environment.ProcessorCount)).Select(_ => Task.Run(async () =>
        {
            using var pair = new PlayerPair();
            for (int i = Interlocked.Increment(ref next); i < battles; i = Interlocked.Increment(ref next))
            {
                int seed = first + i;
                var views = await pair.Play(seed, address, FirstRoom + i, patience: Patience);
                Interlocked.Add(ref turns, views[0].Turns.Count);
                string[] found = [.. Compare(views)];
                foreach (string problem in found) problems.Add((seed, problem));
                if (found.Length == 0 && !isTold) DuelLogs.Drop(seed);
                if (isTold) Tell(views);
            }
        })));
        Console.WriteLine($"{battles} duels with {turns} turns, {battles / clock.Elapsed.TotalMinutes:0} a minute; {problems.Select(static it => it.Seed).Distinct().Count()} with problems");
        Print(problems);
        if (isTold || !problems.IsEmpty) Console.WriteLine($"\nWhat the games logged: {DuelLogs.Folder}");
        return problems.IsEmpty;
    }

    /// <summary>What one game has seen otherwise than the other, and what has gone wrong in either.</summary>
    public static IEnumerable<string> Compare(BattleView[] views)
    {
        foreach (string problem in views.SelectMany(static view => view.Problems).Distinct()) yield return problem;
        var (one, other) = (views[0], views[1]);
        int agreed = one.Turns.Zip(other.Turns).TakeWhile(static turn => turn.First == turn.Second).Count();
        if (agreed < Math.Min(one.Turns.Count, other.Turns.Count)) yield return $"they differ: {Difference(one.Turns[agreed], other.Turns[agreed])}";
        else if (one.Turns.Count != other.Turns.Count) yield return "one has had more turns than the other";
        if (one.Winner != other.Winner) yield return "both have a winner of their own";
    }

    /// <summary>Without the numbers, so that equal sorts are counted together.</summary>
    private static string Difference(string one, string other)
    {
        string[] left = one.Split('\n'), right = other.Split('\n');
        int at = left.Zip(right).TakeWhile(static line => line.First == line.Second).Count();
        return $"{left.ElementAtOrDefault(at)}  |  {right.ElementAtOrDefault(at)}";
    }

    private static void Tell(BattleView[] views)
    {
        for (int i = 0; i < Math.Max(views[0].Turns.Count, views[1].Turns.Count); i++)
        {
            var (one, other) = (views[0].Turns.ElementAtOrDefault(i), views[1].Turns.ElementAtOrDefault(i));
            Console.WriteLine(one == other ? one : $"ONE\n{one}\nTHE OTHER\n{other}");
        }
        Console.WriteLine($"{views[0].Winner} and {views[1].Winner} win");
    }

    /// <summary>Each sort once, with the first seeds to see it again.</summary>
    private static void Print(IEnumerable<(int Seed, string Text)> problems)
    {
        var sorts = problems.GroupBy(static it => it.Text, static it => it.Seed).OrderByDescending(static it => it.Count()).ToArray();
        foreach (var sort in sorts.Take(Shown)) Console.WriteLine($"\n{sort.Count()} duels, seeds {string.Join(", ", sort.Order().Take(Seeds))}: {sort.Key}");
        if (sorts.Length > Shown) Console.WriteLine($"\n... and {sorts.Length - Shown} more");
    }
}
