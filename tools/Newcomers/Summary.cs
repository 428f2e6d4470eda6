namespace Kelthorn.Tools.Newcomers;

/// <summary>Prints the combined results of many simulated new players.</summary>
internal static class Summary
{
    /// <summary>Maximum number of seeds to list for each problem.</summary>
    private const int MaxSeeds = 5;

    /// <summary>Prints the summary and returns whether all players completed the tutorial without any problems.</summary>
    /// <param name="newcomers">The simulated players, after they have finished playing.</param>
    /// <param name="duration">Real time taken by the whole simulation.</param>
    public static bool Print(Newcomer[] newcomers, TimeSpan duration)
    {
        Newcomer[] finished = [.. newcomers.Where(static newcomer => newcomer.IsFinished).OrderBy(static newcomer => newcomer.PlayedSeconds)];
        Console.WriteLine(
            $"{finished.Length} of {newcomers.Length} newcomers completed the tutorial, in {newcomers.Sum(static newcomer => newcomer.GameCount)} games. "
            + $"This took {duration.TotalMinutes:0.0} minutes.");
        if (finished.Length > 0)
        {
            double median = finished[finished.Length / 2].PlayedSeconds / 60, slowest = finished[^1].PlayedSeconds / 60;
            Console.WriteLine($"The median playing time was {median:0.0} minutes, the longest was {slowest:0.0}.");
        }

        var problems = newcomers
            .SelectMany(static newcomer => newcomer.Problems.Distinct(), static (newcomer, text) => (text, newcomer.Seed))
            .GroupBy(static problem => problem.text, static problem => problem.Seed)
            .OrderByDescending(static problem => problem.Count())
            .ToArray();
        foreach (var problem in problems)
            Console.WriteLine($"\n{problem.Count()} newcomers, seeds {string.Join(", ", problem.Take(MaxSeeds))}: {problem.Key}");
        return finished.Length == newcomers.Length && problems.Length == 0;
    }
}
