namespace Kelthorn.Tools.Duels;

/// <summary>What went wrong in a series: each sort once, with the first seeds to see it again.</summary>
internal static class Problems
{
    private const int Shown = 20, Seeds = 5;

    /// <returns>Whether there were any.</returns>
    public static bool Print(IEnumerable<Outcome> battles, TextWriter output)
    {
        var sorts = battles.SelectMany(static it => it.Problems.Distinct(), static (it, text) => (Text: text, it.Seed)).GroupBy(static it => it.Text, static it => it.Seed).ToArray();
        foreach (var sort in sorts.OrderByDescending(static it => it.Count()).Take(Shown))
            output.WriteLine($"\n{sort.Count()} battles, seeds {string.Join(", ", sort.Take(Seeds))}: {sort.Key}");
        if (sorts.Length > Shown) output.WriteLine($"\n... and {sorts.Length - Shown} more");
        return sorts.Length > 0;
    }
}
