using System.Diagnostics;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Tools.Duels;

const string usage = "dotnet run -c Release --project tools/Duels -- BATTLES SEED";

if (args is not [var first, var second] || !int.TryParse(first, out int battles) || !int.TryParse(second, out int seed))
{
    Console.Error.WriteLine(usage);
    return 2;
}

using var arena = new Arena();
var clock = Stopwatch.StartNew();
int turns = 0, shots = 0, hits = 0;
for (int i = 0; i < battles; i++)
{
    var duelist = new Duelist(Bot: null, Error: 4.8f);
    var duel = arena.Fight(seed + i, duelist, duelist, (World)(i % 5));
    turns += duel.Turns;
    foreach (var side in (ReadOnlySpan<Side>)[Side.Left, Side.Right]) (shots, hits) = (shots + duel.ShotsOf(side), hits + duel.HitsOf(side));
}
Console.WriteLine($"{battles} battles, {battles / clock.Elapsed.TotalSeconds:0.0} a second, {(double)turns / battles:0.0} turns each, {100.0 * hits / shots:0}% hits");
foreach (string error in arena.Errors.Take(20)) Console.Error.WriteLine(error);
if (arena.Errors.Count > 0) Console.Error.WriteLine($"{arena.Errors.Count} errors");
return arena.Errors.Count > 0 ? 1 : 0;
