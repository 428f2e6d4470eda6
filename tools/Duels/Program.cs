using System.Diagnostics;
using System.Globalization;
using Kelthorn.Tools.Duels;

const string usage = """
    dotnet run -c Release --project tools/Duels -- BATTLES SEED [HAND]
      bots against their equals; with HAND, a person who errs by so many degrees against the bots
    "one" in place of BATTLES plays the battle of this seed alone and tells how it goes
    """;

if (args is not [var count, var first, ..] || !int.TryParse(first, out int seed) || (!int.TryParse(count, out int battles) && count != "one"))
{
    Console.Error.WriteLine(usage);
    return 2;
}

ITrial trial = new BotTrial(args.Length > 2 ? new(Bot: null, Error: float.Parse(args[2], CultureInfo.InvariantCulture)) : null);
if (Crew.IsMember)
{
    Crew.Serve(seed => Arena.Fight(seed, trial.Arrange));
    return 0;
}

var clock = Stopwatch.StartNew();
Outcome[] outcomes = count == "one" ? [Arena.Fight(seed, trial.Arrange)] : Crew.Share<Outcome>([.. Enumerable.Range(seed, battles)], args);
if (count == "one") Console.WriteLine(outcomes[0].Course);
else trial.Print(outcomes, Console.Out);
Console.Error.WriteLine($"{60 * outcomes.Length / clock.Elapsed.TotalSeconds:0} battles a minute");
return Problems.Print(outcomes, Console.Out) ? 1 : 0;
