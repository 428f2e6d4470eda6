namespace Kelthorn.Tools.Newcomers;

/// <summary>Prints a summary of many newcomers.</summary>
internal static class Summary
{
    /// <summary>Maximum number of seeds to list for each problem.</summary>
    private const int Seeds = 5;

    /// <summary>Prints the summary. Returns whether all newcomers have completed the tutorial without any problems.</summary>
    /// <param name="lives">The newcomers, after they have finished playing.</param>
    /// <param name="taken">Real time that the whole simulation took.</param>
    public static bool Print(Life[] lives, TimeSpan taken)
    {
        Life[] through = [.. lives.Where(static life => life.IsThrough).OrderBy(static life => life.Played)];
        Console.WriteLine(
            $"{through.Length} of {lives.Length} newcomers completed the tutorial, in {lives.Sum(static life => life.Games)} games. "
            + $"This took {taken.TotalMinutes:0.0} minutes.");
        if (through.Length > 0)
        {
            double median = through[through.Length / 2].Played / 60, slowest = through[^1].Played / 60;
            Console.WriteLine($"The median playing time was {median:0.0} minutes, the longest was {slowest:0.0}.");
        }

        var problems = lives
            .SelectMany(static life => life.Problems.Distinct(), static (life, text) => (text, life.Seed))
            .GroupBy(static problem => problem.text, static problem => problem.Seed)
            .OrderByDescending(static problem => problem.Count())
            .ToArray();
        foreach (var problem in problems)
            Console.WriteLine($"\n{problem.Count()} newcomers, seeds {string.Join(", ", problem.Take(Seeds))}: {problem.Key}");
        return through.Length == lives.Length && problems.Length == 0;
    }
}
