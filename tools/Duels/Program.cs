using System.Diagnostics;
using System.Globalization;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Tools.Duels;

const string usage = """
    dotnet run -c Release --project tools/Duels -- BATTLES SEED [HAND]
      bots against their equals; with HAND, a person who errs by so many degrees against the bots
    """;

if (args is not [var first, var second, ..] || !int.TryParse(first, out int battles) || !int.TryParse(second, out int seed))
{
    Console.Error.WriteLine(usage);
    return 2;
}

var person = args.Length > 2 ? new Duelist(Bot: null, Error: float.Parse(args[2], CultureInfo.InvariantCulture)) : null;
using var arena = new Arena();
Tally[] tallies = [.. BotDifficulties.GetDifficultyLevels().Select(static level => new Tally(level))];
var clock = Stopwatch.StartNew();
for (int i = 0; i < battles; i++)
{
    var tally = tallies[i % tallies.Length];
    int round = i / tallies.Length;
    var bot = new Duelist(tally.Bot);
    var side = (Side)(round % 2);                       // the left one begins
    var duel = arena.Fight(seed + i, side == Side.Left ? bot : person ?? bot, side == Side.Left ? person ?? bot : bot, (World)(round / 2 % 5));
    tally.Add(duel, side);
}
Console.WriteLine($"{battles} battles, {battles / clock.Elapsed.TotalSeconds:0.0} a second");
Tally.Print(tallies.Where(static tally => tally.Duels > 0), Console.Out);
foreach (string error in arena.Errors.Take(20)) Console.Error.WriteLine(error);
if (arena.Errors.Count > 0) Console.Error.WriteLine($"{arena.Errors.Count} errors");
return arena.Errors.Count > 0 ? 1 : 0;
