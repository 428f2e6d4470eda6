namespace Kelthorn.Tools.Duels;

/// <summary>A line for each kind of battle: how well those fought whom the trial is about, and their rivals.</summary>
internal static class Tally
{
    public static void Print(string kind, IEnumerable<IGrouping<string, Outcome>> groups, TextWriter output)
    {
        output.WriteLine($"\n{kind,-14} battles  hits  its rival's  turns of each  rival wins");
        foreach (var same in groups)
        {
            var turns = same.SelectMany(static it => it.Turns, static (it, turn) => (turn.IsHit, IsOwn: turn.Shooter == it.Encounter.Subject)).ToLookup(static turn => turn.IsOwn);
            output.WriteLine(
                $"{same.Key,-14} {same.Count(),7} {Share(turns[true], static turn => turn.IsHit),4}% {Share(turns[false], static turn => turn.IsHit),11}% "
                + $"{same.Average(static it => it.Turns.Count) / 2,14:0.0} {Share(same, static it => !it.IsWon),10}%");
        }
    }

    /// <summary>How many of a hundred.</summary>
    private static int Share<T>(IEnumerable<T> all, Func<T, bool> which)
    {
        int count = all.Count();
        return count == 0 ? 0 : 100 * all.Count(which) / count;
    }
}
