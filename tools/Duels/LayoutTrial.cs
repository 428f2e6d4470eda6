using System.Collections;
using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Checks that bots can shoot past the obstacles of every layout, at every distance, in any wind and from both sides. Every turn of a
/// battle is checked, because many obstacles move between turns.
/// </summary>
internal sealed class LayoutTrial : ITrial
{
    /// <summary>Time between two checks for a free path, in seconds.</summary>
    private const float CheckInterval = 0.5f;

    /// <summary>Number of checks per turn. A single check isn't enough, because a bot can wait for a moving obstacle to pass.</summary>
    private const int ChecksPerTurn = 6;

    /// <summary>Prefix of all problem descriptions from this trial.</summary>
    private const string NoPath = "no free path";

    private static readonly int[] winds = [.. Enumerable.Range(-(int)BattleConstants.MaxWind, 2 * (int)BattleConstants.MaxWind + 1)];

    private static readonly string[] layouts = [.. ObstacleTemplates.Layouts.Where(static name => name != "Birds")];

    private static IReadOnlyList<int> Distances => SettingsProvider.GetLevelSettings().Distances;

    /// <summary>Returns the seeds of all battles in a series.</summary>
    /// <param name="first">First seed of the series.</param>
    /// <param name="battles">Number of battles for each layout and distance.</param>
    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles * layouts.Length * Distances.Count);

    public Encounter CreateEncounter(int seed)
    {
        var options = new RoundRobin(seed);
        string layout = options.Next(layouts);
        var world = Enum.GetValues<World>().FirstOrDefault(world => layout.Contains($"{world}", StringComparison.Ordinal));
        var bot = new Duelist(BotLevel: 1);
        return new(bot, bot, Side.Left, new(world, options.Next(Distances), ObstaclesController.LayoutFolder + layout));
    }

    public void OnBattleBegin(ICollection<string> problems) => TurnController.I.TurnStarted += _ => TurnController.I.StartRoutine(CheckPaths(problems));

    /// <summary>
    /// Prints a table with the number of wind speeds at which an archer had no free path in at least one turn, for each layout and
    /// distance. A wind speed counts twice if it affected both archers.
    /// </summary>
    public void Print(IReadOnlyList<SimulationResult> battles, TextWriter output)
    {
        output.WriteLine($"winds without a free path\n{"layout",-14}{string.Concat(Distances.Select(static distance => $"{distance,4}"))}");
        foreach (var same in battles.GroupBy(static it => Path.GetFileName(it.Encounter.Level.Layout)))
        {
            var missing = same.OrderBy(static it => it.Encounter.Level.Distance)
                .Select(static it => it.Problems.Distinct().Count(static text => text.StartsWith(NoPath, StringComparison.Ordinal)));
            output.WriteLine($"{same.Key,-14}{string.Concat(missing.Select(static count => $"{(count == 0 ? "-" : count),4}"))}");
        }
    }

    /// <summary>
    /// Coroutine that checks during a turn whether both archers have a free path at every wind speed. Adds a problem for each archer and
    /// wind speed without one.
    /// </summary>
    private static IEnumerator CheckPaths(ICollection<string> problems)
    {
        List<Shot> blockedShots =
        [
            .. from side in (Side[])[Side.Left, Side.Right]
            from wind in winds
            from high in (bool[])[false, true]
            select Shot.Find(side, wind, high),
        ];

        for (int check = 0; check < ChecksPerTurn && blockedShots.Count > 0; check++)
        {
            if (check > 0) yield return Wait.Seconds(CheckInterval);

            var free = blockedShots.Where(static shot => shot.IsFree()).Select(static shot => (shot.Side, shot.Wind)).ToHashSet();
            blockedShots.RemoveAll(shot => free.Contains((shot.Side, shot.Wind)));
        }

        var faults = blockedShots.Select(static shot => $"{NoPath} for the {shot.Side} archer in wind {shot.Wind}").Distinct();
        foreach (string text in faults) problems.Add(text);
    }

    /// <summary>A shot that a bot would choose. Bots ignore moving obstacles when they aim.</summary>
    /// <param name="Side">Side of the shooter.</param>
    /// <param name="Wind">Horizontal wind speed. Positive values blow to the right.</param>
    /// <param name="Solution">Aim and force of the shot.</param>
    private sealed record Shot(Side Side, int Wind, BotAimSolution Solution)
    {
        /// <summary>
        /// Returns the points where arrows leave the bow, relative to the archer, for evenly spaced aims from straight down to straight up.
        /// </summary>
        private static Vector2[] GetBowPoints(Side side)
        {
            var points = SettingsProvider.GetAimPoints();
            return [.. (side == Side.Left ? points.Points : points.GetMirroredPoints()).Select(static point => (Vector2)point)];
        }

        /// <summary>Finds the shot that a bot would choose at the given wind speed.</summary>
        /// <param name="side">Side of the shooter.</param>
        /// <param name="wind">Horizontal wind speed. Positive values blow to the right.</param>
        /// <param name="isHigh">True to find the highest shot, false to find the flattest.</param>
        public static Shot Find(Side side, int wind, bool isHigh)
        {
            var archer = RoundController.I.GetArcher(side, 0);
            return CallWithWind(wind, () =>
            {
                archer.Body.Stuff.SetTargetActive(false); // otherwise, the search would find this archer's own target
                var found = BotTrajectorySolver.FindShot(
                    archer.Body.Position, GetBowPoints(side), default, archer.Bow.ForceStat, side == Side.Left, isHigh, ignoreWind: false);
                archer.Body.Stuff.SetTargetActive(true);
                return new Shot(side, wind, found);
            });
        }

        /// <summary>Returns whether a shot was found and no obstacle is currently in its way.</summary>
        public bool IsFree()
        {
            var archer = RoundController.I.GetArcher(Side, 0);
            if (!Solution.Found) return false;

            float force = Solution.Pull * archer.Bow.ForceStat;
            return CallWithWind(Wind, () => !BotTrajectorySolver.IsPathBlocked(
                archer.Body.Position, GetBowPoints(Side), Solution.Aim, force, Side == Side.Left, default, ignoreWind: false));
        }

        /// <summary>Calls a function with a different wind speed, then restores the previous one.</summary>
        private static T CallWithWind<T>(int wind, Func<T> function)
        {
            float previousWind = PlayTerms.I.GetWind();
            PlayTerms.ForceWind(Math.Abs(wind), Math.Sign(wind));
            var answer = function();
            PlayTerms.ForceWind(MathF.Abs(previousWind), MathF.Sign(previousWind));
            return answer;
        }
    }
}
