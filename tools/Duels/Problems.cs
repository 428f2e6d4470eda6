namespace Kelthorn.Tools.Duels;

/// <summary>Prints the problems that occurred in a series of battles.</summary>
internal static class Problems
{
    /// <summary>Maximum number of different problems that are printed.</summary>
    private const int Shown = 20;

    /// <summary>Maximum number of seeds that are printed for each problem.</summary>
    private const int Seeds = 5;

    /// <summary>Prints each problem once, with the number of battles in which it occurred and some of their seeds.</summary>
    /// <returns>Whether there were any problems.</returns>
    public static bool Print(IEnumerable<Outcome> battles, TextWriter output)
    {
        var sorts = battles.SelectMany(static it => it.Problems.Distinct(), static (it, text) => (Text: text, it.Seed))
            .GroupBy(static it => it.Text, static it => it.Seed)
            .ToArray();

        foreach (var sort in sorts.OrderByDescending(static it => it.Count()).Take(Shown))
            output.WriteLine($"\n{sort.Count()} battles, seeds {string.Join(", ", sort.Take(Seeds))}: {sort.Key}");

        if (sorts.Length > Shown) output.WriteLine($"\n... and {sorts.Length - Shown} more");
        return sorts.Length > 0;
    }
}
