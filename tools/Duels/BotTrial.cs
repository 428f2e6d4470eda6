using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>How well bots of each level play, on each layout.</summary>
/// <param name="person">Whom they meet, with plain arrows only; nobody for their equals, with full quivers.</param>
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
        Tally.Print("layout", battles.GroupBy(static it => Path.GetFileName(it.Encounter.Ground.Layout)).OrderBy(static it => it.Key, StringComparer.Ordinal), output);
        if (person is null) ArrowUse.Print([.. battles.SelectMany(static it => it.Turns)], output);
    }
}
