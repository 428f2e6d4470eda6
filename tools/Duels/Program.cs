using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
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

if (Crew.OwnPart is { } part)
{
    var person = args.Length > 2 ? new Duelist(Bot: null, Error: float.Parse(args[2], CultureInfo.InvariantCulture)) : null;
    using var arena = new Arena();
    Console.WriteLine(JsonSerializer.Serialize(new Series(battles, seed, person).Play(arena, part.Number, part.Count)));
    foreach (string error in arena.Errors.Take(10)) Console.Error.WriteLine(error);
    if (arena.Errors.Count > 10) Console.Error.WriteLine($"... {arena.Errors.Count} errors");
    return arena.Errors.Count > 0 ? 1 : 0;
}

var clock = Stopwatch.StartNew();
var (tallies, succeeded) = Crew.Play(battles, args);
Console.WriteLine($"{tallies.Sum(static tally => tally.Duels)} battles, {battles / clock.Elapsed.TotalSeconds:0.0} a second");
Tally.Print(tallies.Where(static tally => tally.Duels > 0), Console.Out);
return succeeded ? 0 : 1;
