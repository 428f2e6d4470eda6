namespace Kelthorn.Tools.Duels;

/// <summary>Prints statistics for groups of battles, such as those on the same layout.</summary>
internal static class GroupStatistics
{
    /// <summary>Prints a table of hit rates, turns and opponent wins, with a row for each group.</summary>
    /// <param name="heading">Heading of the first column, which contains the group names.</param>
    /// <param name="groups">Groups of battles, keyed by group name.</param>
    /// <param name="output">Writer that receives the table.</param>
    public static void Print(string heading, IEnumerable<IGrouping<string, SimulationResult>> groups, TextWriter output)
    {
        output.WriteLine($"\n{heading,-14} battles  hits  opponent hits  turns per side  opponent wins");
        foreach (var group in groups)
        {
            var turns = group
                .SelectMany(static it => it.Turns, static (it, turn) => (turn.IsHit, IsOwn: turn.Shooter == it.Encounter.Subject))
                .ToLookup(static turn => turn.IsOwn);
            int hits = GetPercentage(turns[true], static turn => turn.IsHit);
            int opponentHits = GetPercentage(turns[false], static turn => turn.IsHit);
            double turnsPerSide = group.Average(static it => it.Turns.Count) / 2;
            int opponentWins = GetPercentage(group, static it => !it.IsWon);

            output.WriteLine($"{group.Key,-14} {group.Count(),7} {hits,4}% {opponentHits,13}% {turnsPerSide,15:0.0} {opponentWins,13}%");
        }
    }

    /// <summary>Returns the percentage of items that meet a condition.</summary>
    private static int GetPercentage<T>(IEnumerable<T> all, Func<T, bool> condition)
    {
        int count = all.Count();
        return count == 0 ? 0 : 100 * all.Count(condition) / count;
    }
}
