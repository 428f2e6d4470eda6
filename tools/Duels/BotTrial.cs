using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>Measures how well bots play, for each bot level and each obstacle layout.</summary>
/// <param name="person">
/// Simulated player that the bots fight, with plain arrows on both sides. Pass null to let bots fight equal bots, with full quivers.
/// </param>
internal sealed class BotTrial(Duelist? person) : ITrial
{
    private static readonly Side[] sides = [Side.Left, Side.Right];

    public IEnumerable<int> GetSeeds(int first, int battles) => Enumerable.Range(first, battles);

    public Encounter Arrange(int seed)
    {
        var rota = new Rota(seed);
        var bot = new Duelist(rota.Next(BotDifficulties.GetDifficultyLevels()));
        var side = rota.Next(sides);
        return person is null
            ? Encounter.Between(bot.WithArrows(), bot.WithArrows(), side, Ground.DrawWithBosses())
            : Encounter.Between(bot, person, side, Ground.Draw());
    }

    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        output.WriteLine($"{battles.Count} battles");
        Tally.Print("bot", battles.GroupBy(static it => $"{it.Encounter[it.Encounter.Subject].Bot,3}").OrderBy(static it => it.Key), output);

        var layouts = battles.GroupBy(static it => Path.GetFileName(it.Encounter.Ground.Layout));
        Tally.Print("layout", layouts.OrderBy(static it => it.Key, StringComparer.Ordinal), output);

        if (person is null) ArrowUse.Print([.. battles.SelectMany(static it => it.Turns)], output);
    }
}
