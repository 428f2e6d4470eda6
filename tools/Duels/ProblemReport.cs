namespace Kelthorn.Tools.Duels;

/// <summary>Prints the problems that occurred in a series of battles.</summary>
internal static class ProblemReport
{
    /// <summary>Maximum number of different problems to print.</summary>
    private const int MaxProblems = 20;

    /// <summary>Maximum number of seeds to print for each problem.</summary>
    private const int MaxSeeds = 5;

    /// <summary>Prints each problem once, with the number of battles in which it occurred and some of their seeds.</summary>
    /// <returns>Whether there were any problems.</returns>
    public static bool Print(IEnumerable<SimulationResult> battles, TextWriter output)
    {
        var groups = battles.SelectMany(static it => it.Problems.Distinct(), static (it, text) => (Text: text, it.Seed))
            .GroupBy(static it => it.Text, static it => it.Seed)
            .ToArray();

        foreach (var group in groups.OrderByDescending(static it => it.Count()).Take(MaxProblems))
            output.WriteLine($"\n{group.Count()} battles, seeds {string.Join(", ", group.Take(MaxSeeds))}: {group.Key}");

        if (groups.Length > MaxProblems) output.WriteLine($"\n... and {groups.Length - MaxProblems} more");
        return groups.Length > 0;
    }
}
