namespace Kelthorn.Tools.Economy.Players;

/// <summary>When players get on: their own levels, and those of the pass.</summary>
internal sealed partial class Crowd
{
    private const int Fortnight = 14, LongestLevel = 7, MostIdleDays = 3;

    /// <summary>The first season, in which all are new, and a later one: first day, and the day after the last.</summary>
    private static readonly (string Name, int From, int To)[] seasons = [("first", 0, 31), ("fifth", 120, 151)];

    private void WriteLevels()
    {
        output.WriteLine("\nday on which players reach each level (10, 50, 90 of 100), and how many days it takes the middle one");
        for (int level = 2; level <= Way.Count; level++)
        {
            output.Write($"{level,3}: {Spread(level, s => s.Level, 0, Days)}{DaysOn(level - 1),4} |{(level % 6 == 1 ? "\n" : "")}");
        }
        foreach (var (name, from, to) in seasons)
        {
            output.WriteLine($"\nday of the {name} season on which they reach each level of the pass (10, 50, 90 of 100)");
            for (int level = 2; level <= Pass.Levels; level++) output.Write($"{level,3}: {Spread(level, s => s.PassLevel, from, to)} |{(level % 8 == 1 ? "\n" : "")}");
        }
        output.WriteLine();
    }

    /// <summary>Nobody waits for something that doesn't come.</summary>
    private void WriteGoals()
    {
        int[] reached = [.. Enumerable.Range(1, Way.Count - 1).Where(level => DayOf(Players / 2, level, s => s.Level, 0, Days) <= Days)];
        int slowest = reached.MaxBy(DaysOn);
        Book[] first = [.. Between(0, Fortnight).Select(s => s.Book).Where(b => b.Duels > 0)];
        double idle = 100.0 * first.Count(b => b.Upgrades == 0) / first.Length;
        output.WriteLine($"\nGoal: until day {Days} no level takes the middle player more than {LongestLevel} days. Level {slowest} takes {DaysOn(slowest)}: {Judge(DaysOn(slowest) <= LongestLevel)}");
        output.WriteLine($"Goal: in the first fortnight at most {MostIdleDays} of 100 days without an upgrade. There are {idle:0.0}: {Judge(idle <= MostIdleDays)}");

        static string Judge(bool isReached) => isReached ? "reached" : "MISSED";
    }

    /// <summary>How long the middle player is on a level. Who is still on it on the last day has been there for so long at least.</summary>
    private int DaysOn(int level)
    {
        int[] days = [.. Enumerable.Range(0, Players)
            .Select(player => (From: Reach(player, level, s => s.Level, 0, Days), To: Reach(player, level + 1, s => s.Level, 0, Days)))
            .Where(way => way.From <= Days).Select(way => Math.Min(way.To, Days) - way.From).Order()];
        return days.Length == 0 ? 0 : days[days.Length / 2];
    }

    private string Spread(int goal, Func<State, int> value, int from, int to) =>
        string.Concat(new[] { Tenth, Players / 2, Players - Tenth }.Select(place => DayOf(place, goal, value, from, to) is var day && day <= to - from ? $"{day,4}" : "   -"));

    /// <summary>Of all players in the order in which they get there, the one at this place.</summary>
    private int DayOf(int place, int goal, Func<State, int> value, int from, int to) => Enumerable.Range(0, Players).Select(player => Reach(player, goal, value, from, to)).Order().ElementAt(place);

    /// <summary>Counted from 1; the day after the last if he doesn't get there.</summary>
    private int Reach(int player, int goal, Func<State, int> value, int from, int to)
    {
        int day = from;
        while (day < to && value(states[day, player]) < goal) day++;
        return day - from + 1;
    }
}
