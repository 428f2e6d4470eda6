using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>Measures how well bots play, grouped by bot level and by obstacle layout.</summary>
/// <param name="player">
/// Simulated player that the bots fight, with only plain arrows on both sides. Pass null to make bots of the same level fight each other
/// with full quivers.
/// </param>
internal sealed class BotTrial(Duelist? player) : ITrial
{
    private static readonly Side[] sides = [Side.Left, Side.Right];

    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles);

    public Encounter CreateEncounter(int seed)
    {
        var options = new RoundRobin(seed);
        var bot = new Duelist(options.Next(BotDifficulties.GetDifficultyLevels()));
        var side = options.Next(sides);
        return player is null
            ? Encounter.Create(bot.WithFullQuiver(), bot.WithFullQuiver(), side, BattleLevel.PickRandomOrBoss())
            : Encounter.Create(bot, player, side, BattleLevel.PickRandom());
    }

    public void Print(IReadOnlyList<SimulationResult> battles, TextWriter output)
    {
        output.WriteLine($"{battles.Count} battles");
        GroupStatistics.Print("bot", battles.GroupBy(static it => $"{it.Encounter[it.Encounter.Subject].BotLevel,3}").OrderBy(static it => it.Key), output);

        var layouts = battles.GroupBy(static it => Path.GetFileName(it.Encounter.Level.Layout));
        GroupStatistics.Print("layout", layouts.OrderBy(static it => it.Key, StringComparer.Ordinal), output);

        if (player is null) ArrowStatistics.Print([.. battles.SelectMany(static it => it.Turns)], output);
    }
}
