/*
 * Simulates 200 players for 180 days and prints tables about the game's economy. The constructor
 * does the simulating: each player runs through the days in order, and a snapshot of every evening
 * goes into a grid of days and players. The reports then only read that grid and the aim errors,
 * so they need no further simulation. GetStates picks the snapshots of a period, and the report
 * methods average, sum or sort them. Days count from 0 in the code and from 1 in the printed text.
 */
namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates many players over several months, and reports their progress.</summary>
internal sealed partial class Crowd
{
    /// <summary>
    /// Tenth is 20 players. It serves both as a percentile position in a sorted row of all players
    /// and as a group size, so Players must be at least 10. Days must stay above 150 to keep the
    /// report days ascending.
    /// </summary>
    private const int Players = 200, Days = 180, Tenth = Players / 10;

    /// <summary>Days for which the report shows the players' state. The first day is 1.</summary>
    private static readonly int[] reportDays = [1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 75, 90, 120, 150, Days];

    /// <summary>Snapshot of a player at the end of a day.</summary>
    private sealed record State(
        DayStatistics Statistics, int Level, int Strength, int Coins, int Gems, int Dust, int Items, int Arena, int Rating, int PassLevel, int Heart);

    /// <summary>
    /// The first index is the day, the second the player. Each simulation fills only its own
    /// column, so the parallel runs never write to the same element.
    /// </summary>
    private readonly State[,] states = new State[Days, Players];
    /// <summary>
    /// Indexed by player, like the second dimension of the grid, so that a player's aim can be
    /// matched with their snapshots.
    /// </summary>
    private readonly float[] aimErrors = new float[Players];
    private readonly TextWriter output;

    /// <summary>
    /// Parallel.For returns only when every player is done, so the grid is full before a report can
    /// read it. All players share the same habits.
    /// </summary>
    public Crowd(Habits habits, TextWriter output)
    {
        this.output = output;
        Parallel.For(0, Players, i => Simulate(i, habits));
    }

    private void Simulate(int index, Habits habits)
    {
        var player = new Player(1000 + index, habits);
        var routine = new DailyRoutine(player);
        aimErrors[index] = player.BaseAimError;
        for (int day = 0; day < Days; day++)
        {
            routine.Simulate(day);
            // The snapshot keeps a reference to the statistics, not a copy. Each day still has its
            // own, because the routine gives the player a new statistics object at the start of
            // every day, even on a day off.
            states[day, index] = new(
                player.Statistics, player.Level, Strength.Of(player.UpgradeLevels),
                player.GetAmount(ResourceType.Coins), player.GetAmount(ResourceType.Gems), player.GetAmount(ResourceType.Dust),
                player.Items.Count, player.HighestArena, player.Rating, routine.PassLevel, player.UpgradeLevels.Heart);
        }
    }

    public void Report()
    {
        WriteStates();
        WriteDays();
        WriteWins();
        WriteSources();
        WriteArenas();
        WriteLevels();
        WriteQuests();
        WriteGoals();
    }

    /// <summary>Reports how many gems players save by buying every offer.</summary>
    public void ReportOffers()
    {
        output.WriteLine("\nplayers who buy every offer: daily averages");
        output.WriteLine("  days   | gems  offers     gems saved  share of income");
        // The first four periods follow each other without a gap, and the last one covers the
        // whole simulation. The pair (7, 30) prints as 8-30.
        foreach (var (from, to) in new[] { (0, 7), (7, 30), (30, 90), (90, Days), (0, Days) })
        {
            DayStatistics[] books = [.. GetStates(from, to).Select(s => s.Statistics)];
            // Adds up the gems from all sources for each player and day, then averages. Days off
            // count too.
            double gems = books.Average(b => b.Gains.Where(g => g.Key.What == ResourceType.Gems).Sum(g => g.Value));
            double saved = books.Average(b => b.GemsSaved);
            // Saving 12 gems a day at an income of 80 prints as 15 %.
            output.WriteLine($"{from + 1,3}-{to,-4} |{gems,5:0.0}{books.Average(b => b.OffersBought),8:0.00}{saved,15:0.00}{100 * saved / gems,15:0} %");
        }
    }

    /// <summary>
    /// Returns the players' end-of-day snapshots for a period. Days are counted from 0, and <paramref name="to"/> is exclusive. Includes
    /// all players if <paramref name="players"/> is null.
    /// </summary>
    private IEnumerable<State> GetStates(int from, int to, IEnumerable<int>? players = null) =>
        Enumerable.Range(from, to - from).SelectMany(day => (players ?? Enumerable.Range(0, Players)).Select(player => states[day, player]));

    private void WriteStates()
    {
        (string Name, Func<State, int> Value)[] columns =
        [
            ("level", s => s.Level), ("strength", s => s.Strength), ("coins", s => s.Coins), ("gems", s => s.Gems), ("dust", s => s.Dust),
            ("items owned", s => s.Items), ("arena", s => s.Arena), ("rating", s => s.Rating),
            ("pass level", s => s.PassLevel), ("heart", s => s.Heart),
        ];
        output.WriteLine("10th percentile, median and 90th percentile at the end of the day");
        output.WriteLine($"day {string.Concat(columns.Select(c => $"|{c.Name,20} "))}");
        foreach (int day in reportDays)
        {
            output.WriteLine($"{day,3} {string.Concat(columns.Select(c => Span(day, c.Value)))}");
        }

        // Takes a day counted from 1, so day 7 reads row 6 of the grid. Of the 200 sorted values,
        // it shows those at index 20, 100 and 180.
        string Span(int day, Func<State, int> value)
        {
            int[] all = [.. GetStates(day - 1, day).Select(value).Order()];
            return $"|{all[Tenth],6} {all[Players / 2],6} {all[^Tenth],6} ";
        }
    }

    private void WriteDays()
    {
        output.WriteLine("\ndaily averages of a player (idle: days of play without an upgrade; poor: upgrades that lack only coins)");
        output.WriteLine("  days   | duels wins% upgrades levels  poor   idle%   | coins  gems  dust "
            + "| chests doubles bought quests | gifts lost  wins without token  duels in lower arena");

        // Exclusive end of the previous period, counted from 0. After report day 3, the row for
        // day 5 covers the indices 3 and 4 and prints as 4-5.
        int last = 0;
        foreach (int day in reportDays)
        {
            DayStatistics[] books = [.. GetStates(last, day).Select(s => s.Statistics)];
            double Mean(Func<DayStatistics, int> of) => books.Average(of);
            double Gained(ResourceType what) => Mean(b => b.Gains.Where(g => g.Key.What == what).Sum(g => g.Value));

            // Dividing the two averages gives total wins by total duels. Averaging daily
            // percentages instead would give a day with one duel the weight of a day with ten, and
            // fail on days off.
            output.Write($"{last + 1,3}-{day,-4} |{Mean(b => b.Duels),6:0.0}{100 * Mean(b => b.Wins) / Mean(b => b.Duels),6:0}");
            output.Write($"{Mean(b => b.Upgrades),9:0.0}{Mean(b => b.LevelUps),7:0.0}{Mean(b => b.UnaffordableUpgrades),6:0.0}");
            // A day off has no duels and counts as 0 here, but remains in the divisor. With 10
            // idle days among 100, of which 5 were days off, this prints 10.
            output.Write($"{100 * Mean(b => b.Upgrades == 0 && b.Duels > 0 ? 1 : 0),8:0}   ");
            output.Write($"|{Gained(ResourceType.Coins),6:0}{Gained(ResourceType.Gems),6:0.0}{Gained(ResourceType.Dust),6:0.0} ");
            output.Write($"|{Mean(b => b.Chests),6:0.0}{Mean(b => b.Duplicates),8:0.0}"
                + $"{Mean(b => b.Purchases),7:0.0}{Mean(b => b.RecordedQuests.Count),7:0.0} ");
            output.WriteLine($"|{Mean(b => b.LostGifts),11:0.00}{Mean(b => b.WinsWithoutToken),20:0.00}{Mean(b => b.DuelsInLowerArena),22:0.00}");
            last = day;
        }
    }

    private void WriteWins()
    {
        // Sorts player indices, not errors, so the groups can be passed to GetStates. The smallest
        // error comes first.
        int[] byAim = [.. Enumerable.Range(0, Players).OrderBy(i => aimErrors[i])];
        // With 200 players this is 90, so the middle group holds the ranks 90 to 109, between the
        // groups 0 to 19 and 180 to 199.
        int middle = (Players - Tenth) / 2;
        int[][] groups = [byAim[..Tenth], byAim[middle..(middle + Tenth)], byAim[^Tenth..]];
        output.WriteLine("\npercentage of duels won by the 10 % of the players with the best, the average and the worst aim");
        foreach (var (from, to) in new[] { (0, 1), (1, 7), (7, 14), (14, 30), (30, 60) })
        {
            string Won(int[] players)
            {
                DayStatistics[] books = [.. GetStates(from, to, players).Select(s => s.Statistics)];
                // Sums over the group before dividing, so players with many duels weigh more. The
                // float factor prevents an integer division, which would cut the fraction to 0.
                return $" {100f * books.Sum(b => b.Wins) / books.Sum(b => b.Duels):0}%";
            }

            output.WriteLine($"  days {from + 1}-{to}:{string.Concat(groups.Select(Won))}");
        }
    }

    private void WriteSources()
    {
        const int month = 30; // days
        DayStatistics[] first = [.. GetStates(0, month).Select(s => s.Statistics)];
        // Covers the day indices 150 to 179. The two months stay apart as long as Days is at least
        // 60.
        DayStatistics[] last = [.. GetStates(Days - month, Days).Select(s => s.Statistics)];
        output.WriteLine("\nsources of each resource, per day: first month / last month");
        ResourceType[] shown =
        [
            ResourceType.Coins, ResourceType.Gems, ResourceType.Dust, ResourceType.RedMoss,
            ResourceType.YewStave, ResourceType.SteelPlate, ResourceType.Feather, ResourceType.BannerSilk,
        ];
        foreach (ResourceType what in shown)
        {
            string From(Source source)
            {
                // A source that gave nothing on a day counts as 0, so this is an average over all
                // 600 snapshots of the month, not only over days with a gain.
                double Mean(DayStatistics[] books) => books.Average(b => b.Gains.GetValueOrDefault((what, source)));
                return $" {source} {Mean(first):0.0}/{Mean(last):0.0} ";
            }

            output.WriteLine($"{what,-11}{string.Concat(Enum.GetValues<Source>().Select(From))}");
        }
    }

    private void WriteArenas()
    {
        output.Write("\nday on which each arena has opened for 10, 50 and 90 % of the players: ");
        foreach (int arena in Arena.All.Skip(1).Select(a => a.Number)) output.Write($"  {arena}:{FormatDays(arena, s => s.Arena, 0, Days)}");

        output.WriteLine("\nstrength for which each arena is meant, and strength of the players whose highest arena it is "
            + "(10th percentile, median, 90th percentile); * if the median is too strong for it");
        foreach (Arena arena in Arena.All)
        {

            // Each day counts separately: a player whose highest arena stays the same for 30 days
            // adds 30 values. The arena is the highest one reached, even if the player fought in a
            // lower one.
            int[] all = [.. GetStates(0, Days).Where(s => s.Arena == arena.Number).Select(s => s.Strength).Order()];
            int median = all[all.Length / 2];
            // A median equal to the upper limit gets no mark.
            string mark = median > arena.Strength.To ? "*" : "";
            output.Write($"  {arena.Number}: {arena.Strength.From,5}-{arena.Strength.To,-5}");
            output.WriteLine($"{all[all.Length / 10],6}{median,6}{all[all.Length * 9 / 10],6}{mark}");
        }
    }

    /// <summary>Reports how many duels each kind of quest takes. An asterisk marks quests that take longer than planned.</summary>
    private void WriteQuests()
    {
        output.WriteLine("\nduels that a quest takes, median and 90th percentile; "
            + $"planned are at most {Quests.MaxDuels[0]} (easy), {Quests.MaxDuels[1]} (medium) and {Quests.MaxDuels[2]} (hard)");

        // The key is a pair, so rows are sorted by its first part, then by its second. The records
        // include overlong quests left unfinished at the end of a season, so slow quests aren't
        // missing from the percentiles.
        foreach (var kind in GetStates(0, Days).SelectMany(s => s.Statistics.RecordedQuests).GroupBy(q => q.Kind).OrderBy(g => g.Key))
        {
            output.Write($"  {kind.Key.Item1,-11}{kind.Key.Item2,-8}");
            for (int i = 0; i < Quests.MaxDuels.Length; i++)
            {
                // The loop index is both the numeric value of the difficulty and the position in
                // MaxDuels, so the two must keep the same order.
                int[] duels = [.. kind.Where(q => (int)q.Difficulty == i).Select(q => q.Duels).Order()];
                // An empty array has no median to read, so a dash fills the column.
                if (duels.Length == 0)
                {
                    output.Write($"{"-",10}");
                    continue;
                }

                // With 10 quests, these are the values at index 5 and 9; with a single quest, both
                // are index 0.
                int median = duels[duels.Length / 2], percentile90 = duels[duels.Length * 9 / 10];
                output.Write($"{median,6}{percentile90,4}{(percentile90 > Quests.MaxDuels[i] ? "*" : " ")}");
            }
            output.WriteLine();
        }
    }
}
