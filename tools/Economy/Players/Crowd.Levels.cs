namespace Kelthorn.Tools.Economy.Players;

// The part of the report that shows how quickly players gain levels, both their own and those of the battle pass.
internal sealed partial class Crowd
{
    private const int Fortnight = 14;

    /// <summary>Maximum number of days that the median player should spend on one level.</summary>
    private const int MaxDaysPerLevel = 7;

    /// <summary>Target for the first fortnight: maximum percentage of days of play without an upgrade.</summary>
    private const int MaxIdlePercentage = 3;

    /// <summary>
    /// Seasons compared in the battle pass report: the first one, in which all players are new, and a later one. Days are counted from 0,
    /// and <c>To</c> is exclusive.
    /// </summary>
    private static readonly (string Name, int From, int To)[] seasons = [("first", 0, 31), ("fifth", 120, 151)];

    private void WriteLevels()
    {
        const int levelsPerLine = 6;
        const int passLevelsPerLine = 8;

        output.WriteLine("\nday on which 10, 50 and 90 % of the players have reached each level, and the median number of days since the level before");
        for (int level = 2; level <= PlayerLevels.Count; level++)
        {
            string lineEnd = level % levelsPerLine == 1 ? "\n" : "";
            output.Write($"{level,3}: {FormatDays(level, s => s.Level, 0, Days)}{GetMedianDaysOnLevel(level - 1),4} |{lineEnd}");
        }

        foreach (var (name, from, to) in seasons)
        {
            output.WriteLine($"\nday of the {name} season on which 10, 50 and 90 % of the players have reached each level of the battle pass");
            for (int level = 2; level <= BattlePass.LevelCount; level++)
            {
                string lineEnd = level % passLevelsPerLine == 1 ? "\n" : "";
                output.Write($"{level,3}: {FormatDays(level, s => s.PassLevel, from, to)} |{lineEnd}");
            }
        }
        output.WriteLine();
    }

    /// <summary>
    /// Reports whether players progress steadily enough: no level may take too long, and few days may pass without an upgrade.
    /// </summary>
    private void WriteGoals()
    {
        int[] reached = [.. Enumerable.Range(1, PlayerLevels.Count - 1).Where(level => FindDayOfRank(Players / 2, level, s => s.Level, 0, Days) <= Days)];
        int slowest = reached.MaxBy(GetMedianDaysOnLevel);
        string levelResult = Judge(GetMedianDaysOnLevel(slowest) <= MaxDaysPerLevel);
        output.WriteLine($"\nGoal: no level takes the median player more than {MaxDaysPerLevel} days. "
            + $"Level {slowest} takes {GetMedianDaysOnLevel(slowest)}: {levelResult}");

        DayStatistics[] playedDays = [.. GetStates(0, Fortnight).Select(s => s.Statistics).Where(b => b.Duels > 0)];
        double idle = 100.0 * playedDays.Count(b => b.Upgrades == 0) / playedDays.Length;
        string idleResult = Judge(idle <= MaxIdlePercentage);
        output.WriteLine($"Goal: in the first fortnight, at most {MaxIdlePercentage} % of the days pass without an upgrade. It is {idle:0.0} %: {idleResult}");

        static string Judge(bool isReached) => isReached ? "reached" : "MISSED";
    }

    /// <summary>
    /// Returns the median number of days that players spend on a level. Players still on that level count with their days so far.
    /// </summary>
    private int GetMedianDaysOnLevel(int level)
    {
        int[] days =
        [
            .. Enumerable.Range(0, Players)
                .Select(player => (From: FindDay(player, level, s => s.Level, 0, Days), To: FindDay(player, level + 1, s => s.Level, 0, Days)))
                .Where(stay => stay.From <= Days)
                .Select(stay => Math.Min(stay.To, Days) - stay.From)
                .Order(),
        ];
        return days.Length == 0 ? 0 : days[days.Length / 2];
    }

    /// <summary>
    /// Formats the days by which 10, 50 and 90% of the players have reached a goal, such as a level. A dash means that the goal wasn't
    /// reached within the given period.
    /// </summary>
    private string FormatDays(int goal, Func<State, int> value, int from, int to) =>
        string.Concat(new[] { Tenth, Players / 2, Players - Tenth }
            .Select(rank => FindDayOfRank(rank, goal, value, from, to) is var day && day <= to - from ? $"{day,4}" : "   -"));

    /// <summary>Returns the day on which the player with the given rank reaches a goal. Rank 0 is the first player to reach it.</summary>
    private int FindDayOfRank(int rank, int goal, Func<State, int> value, int from, int to) =>
        Enumerable.Range(0, Players).Select(player => FindDay(player, goal, value, from, to)).Order().ElementAt(rank);

    /// <summary>
    /// Returns the day on which a player's value reaches a goal, counted from 1 at the start of the period. If the goal isn't reached,
    /// returns the day after the period.
    /// </summary>
    private int FindDay(int player, int goal, Func<State, int> value, int from, int to)
    {
        int day = from;
        while (day < to && value(states[day, player]) < goal) day++;
        return day - from + 1;
    }
}
