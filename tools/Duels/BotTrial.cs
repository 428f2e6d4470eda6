using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Duels;

/// <summary>How well bots of each level play, on each layout.</summary>
/// <param name="person">Whom they meet, with plain arrows only; nobody for their equals, with full quivers.</param>
internal sealed class BotTrial(Duelist? person) : ITrial
{
    public Encounter Arrange(int seed)
    {
        var levels = BotDifficulties.GetDifficultyLevels();
        var (round, at) = Math.DivRem((uint)seed, (uint)levels.Length);
        var bot = new Duelist(levels[(int)at]);
        return Encounter.Draw(person is null ? bot.WithArrows() : bot, person ?? bot.WithArrows(), (Side)(round % 2));
    }

    public void Print(IReadOnlyList<Outcome> battles, TextWriter output)
    {
        output.WriteLine($"{battles.Count} battles");
        Tally.Print("bot", battles.GroupBy(static it => $"{it.Encounter[it.Encounter.Subject].Bot}"), output);
        Tally.Print("layout", battles.GroupBy(static it => Path.GetFileName(it.Encounter.Ground.Layout)).OrderBy(static it => it.Key, StringComparer.Ordinal), output);
    }
}
