namespace Kelthorn.Tools.Duels;

/// <summary>Prints statistics for groups of battles, such as those on the same layout.</summary>
internal static class Tally
{
    /// <summary>Prints a table with a row for each group.</summary>
    /// <param name="kind">Heading of the first column, which contains the names of the groups.</param>
    /// <param name="groups">Groups of battles. Their keys are the names of the groups.</param>
    /// <param name="output">Where to print the table.</param>
    public static void Print(string kind, IEnumerable<IGrouping<string, Outcome>> groups, TextWriter output)
    {
        output.WriteLine($"\n{kind,-14} battles  hits  opponent hits  turns per side  opponent wins");
        foreach (var same in groups)
        {
            var turns = same
                .SelectMany(static it => it.Turns, static (it, turn) => (turn.IsHit, IsOwn: turn.Shooter == it.Encounter.Subject))
                .ToLookup(static turn => turn.IsOwn);
            int hits = Share(turns[true], static turn => turn.IsHit);
            int opponentHits = Share(turns[false], static turn => turn.IsHit);
            double turnsPerSide = same.Average(static it => it.Turns.Count) / 2;
            int opponentWins = Share(same, static it => !it.IsWon);

            output.WriteLine($"{same.Key,-14} {same.Count(),7} {hits,4}% {opponentHits,13}% {turnsPerSide,15:0.0} {opponentWins,13}%");
        }
    }

    /// <summary>Returns the percentage of items that meet a condition.</summary>
    private static int Share<T>(IEnumerable<T> all, Func<T, bool> which)
    {
        int count = all.Count();
        return count == 0 ? 0 : 100 * all.Count(which) / count;
    }
}
