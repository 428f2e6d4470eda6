namespace Kelthorn.Tools.Newcomers;

/// <summary>What is told about many newcomers in the end.</summary>
internal static class Summary
{
    private const int Seeds = 5;

    /// <returns>Whether all have got through without a fault.</returns>
    public static bool Print(Life[] lives, TimeSpan taken)
    {
        Life[] through = [.. lives.Where(static life => life.IsThrough).OrderBy(static life => life.Played)];
        Console.WriteLine($"{through.Length} of {lives.Length} newcomers got through, in {lives.Sum(static life => life.Games)} games. This took {taken.TotalMinutes:0.0} minutes.");
        if (through.Length > 0) Console.WriteLine($"Half of them had played for {through[through.Length / 2].Played / 60:0.0} minutes, the slowest for {through[^1].Played / 60:0.0}.");
        var sorts = lives.SelectMany(static life => life.Problems.Distinct(), static (life, text) => (text, life.Seed)).GroupBy(static it => it.text, static it => it.Seed).OrderByDescending(static sort => sort.Count()).ToArray();
        foreach (var sort in sorts) Console.WriteLine($"\n{sort.Count()} newcomers, seeds {string.Join(", ", sort.Take(Seeds))}: {sort.Key}");
        return through.Length == lives.Length && sorts.Length == 0;
    }
}
