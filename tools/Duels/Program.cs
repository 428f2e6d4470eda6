using System.Diagnostics;
using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Tools.Duels;

const string usage = """
    dotnet run -c Release --project tools/Duels --
      BATTLES SEED [HAND]            bots against their equals; with HAND, a person who errs by so many degrees against the bots
      arrows BATTLES SEED [KIND...]  what each kind of arrow is worth, in so many battles with each of three hands
    "one" in place of BATTLES plays the battle of this seed alone and tells how it goes
    """;

ITrial? trial = args switch
{
    ["arrows", _, _, .. var kinds] => new ArrowTrial(Array.ConvertAll(kinds, static kind => Enum.Parse<ArrowheadType>(kind, ignoreCase: true))),
    [_, _] => new BotTrial(person: null),
    [_, _, var hand] => new BotTrial(new(Bot: null, float.Parse(hand, CultureInfo.InvariantCulture))),
    _ => null,
};
string[] numbers = trial is ArrowTrial ? args[1..] : args;
int battles = 0;
if (trial is null || !int.TryParse(numbers[1], out int first) || (numbers[0] != "one" && !int.TryParse(numbers[0], out battles)))
{
    Console.Error.WriteLine(usage);
    return 2;
}

if (Crew.IsMember)
{
    Crew.Serve(seed => Arena.Fight(seed, trial.Arrange));
    return 0;
}

Outcome[] outcomes;
if (numbers[0] == "one")
{
    outcomes = [Arena.Fight(first, trial.Arrange)];
    Console.WriteLine(outcomes[0].Course);
}
else
{
    var clock = Stopwatch.StartNew();
    outcomes = Crew.Share<Outcome>([.. trial.GetSeeds(first, battles)], args);
    trial.Print(outcomes, Console.Out);
    Console.Error.WriteLine($"{outcomes.Length / clock.Elapsed.TotalMinutes:0} battles a minute");
}
return Problems.Print(outcomes, Console.Out) ? 1 : 0;
