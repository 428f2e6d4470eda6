using System.Collections;
using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>Whether a bot finds a way past every layout: at each distance, in each wind and from both sides, flat or high. It looks in every turn of a battle, because much of it moves.</summary>
internal sealed class WayTrial : ITrial
{
    /// <summary>Seconds between two looks at what moves by itself, and how many there are: so long a bot can wait until its way is free.</summary>
    private const float Pause = 0.5f;
    private const int Looks = 6;

    private const string NoWay = "no way";

    private static readonly int[] winds = [.. Enumerable.Range(-(int)BattleConstants.MaxWind, 2 * (int)BattleConstants.MaxWind + 1)];

    private static readonly string[] layouts = [.. ObstacleTemplates.Layouts.Where(static name => name != "Birds")];

    private static IReadOnlyList<int> Distances => SettingsProvider.GetLevelSettings().Distances;

    /// <summary>Each layout at each distance.</summary>
    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles * layouts.Length * Distances.Count);

    public Encounter Arrange(int seed)
    {
        var rota = new Rota(seed);
        string layout = rota.Next(layouts);
        var world = Enum.GetValues<World>().FirstOrDefault(world => layout.Contains($"{world}", StringComparison.Ordinal));
        var bot = new Duelist(Bot: 1);
        return new(bot, bot, Side.Left, new(world, rota.Next(Distances), ObstaclesController.LayoutFolder + layout));
    }

    public void Watch(ICollection<string> problems) => TurnController.I.TurnStarted += _ => TurnController.I.StartRoutine(Look(problems));

    /// <summary>In how many winds, counted for both sides, there was a turn without a way.</summary>
    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        output.WriteLine($"winds without a way\n{"layout",-14}{string.Concat(Distances.Select(static distance => $"{distance,4}"))}");
        foreach (var same in battles.GroupBy(static it => Path.GetFileName(it.Encounter.Ground.Layout)))
        {
            var missing = same.OrderBy(static it => it.Encounter.Ground.Distance).Select(static it => it.Problems.Distinct().Count(static text => text.StartsWith(NoWay, StringComparison.Ordinal)));
            output.WriteLine($"{same.Key,-14}{string.Concat(missing.Select(static count => $"{(count == 0 ? "-" : count),4}"))}");
        }
    }

    private static IEnumerator Look(ICollection<string> problems)
    {
        List<Shot> barred = [.. from side in (Side[])[Side.Left, Side.Right] from wind in winds from high in (bool[])[false, true] select Shot.Find(side, wind, high)];
        for (int look = 0; look < Looks && barred.Count > 0; look++)
        {
            if (look > 0) yield return Wait.Seconds(Pause);
            var free = barred.Where(static shot => shot.IsFree()).Select(static shot => (shot.Side, shot.Wind)).ToHashSet();
            barred.RemoveAll(shot => free.Contains((shot.Side, shot.Wind)));
        }
        foreach (string text in barred.Select(static shot => $"{NoWay} for the {shot.Side} archer in wind {shot.Wind}").Distinct()) problems.Add(text);
    }

    /// <summary>What a bot would shoot.</summary>
    private sealed record Shot(Side Side, int Wind, BotAimSolution Solution)
    {
        private static Vector2[] BowPoints(Side side) =>
            [.. (side == Side.Left ? SettingsProvider.GetAimPoints().Points : SettingsProvider.GetAimPoints().GetMirroredPoints()).Select(static point => (Vector2)point)];

        public static Shot Find(Side side, int wind, bool isHigh)
        {
            var archer = RoundController.I.GetArcher(side, 0);
            return In(wind, () =>
            {
                archer.Body.Stuff.SetTargetActive(false);                   // the search would end there
                var found = BotTrajectorySolver.FindShot(archer.Body.Position, BowPoints(side), default, archer.Bow.ForceStat, side == Side.Left, isHigh, ignoreWind: false);
                archer.Body.Stuff.SetTargetActive(true);
                return new Shot(side, wind, found);
            });
        }

        public bool IsFree()
        {
            var archer = RoundController.I.GetArcher(Side, 0);
            return Solution.Found && In(Wind, () => !BotTrajectorySolver.IsPathBlocked(
                archer.Body.Position, BowPoints(Side), Solution.Aim, Solution.Pull * archer.Bow.ForceStat, Side == Side.Left, default, ignoreWind: false));
        }

        private static T In<T>(int wind, Func<T> ask)
        {
            float former = PlayTerms.I.GetWind();
            PlayTerms.ForceWind(Math.Abs(wind), Math.Sign(wind));
            var answer = ask();
            PlayTerms.ForceWind(MathF.Abs(former), MathF.Sign(former));
            return answer;
        }
    }
}
