using System.Diagnostics;
using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Tools.Duels;

const string usage = """
    dotnet run -c Release --project tools/Duels --
      BATTLES SEED [HAND]            bots against their equals; with HAND, a person who errs by so many degrees against the bots
      arrows BATTLES SEED [KIND...]  what each kind of arrow is worth, in so many battles with each of three hands
      first BATTLES SEED             how a beginner does in his first duel
      layouts                        whether bots find a way past each layout, at each distance and in each wind
    "one" in place of BATTLES plays the battle of this seed alone and tells how it goes
    """;

(ITrial? trial, string count, string seed) = args switch
{
    ["layouts"] => (new WayTrial(), "1", "0"),
    ["layouts", "one", var it] => (new WayTrial(), "one", it),
    ["first", var many, var from] => (new FirstTrial(), many, from),
    ["arrows", var many, var from, .. var kinds] => (new ArrowTrial(Array.ConvertAll(kinds, static kind => Enum.Parse<ArrowheadType>(kind, ignoreCase: true))), many, from),
    [var many, var from] => (new BotTrial(person: null), many, from),
    [var many, var from, var hand] => (new BotTrial(new(Bot: null, float.Parse(hand, CultureInfo.InvariantCulture))), many, from),
    _ => ((ITrial?)null, "", ""),
};
bool isAlone = count == "one";
int battles = 0;
if (trial is null || !int.TryParse(seed, out int first) || (!isAlone && !int.TryParse(count, out battles)))
{
    Console.Error.WriteLine(usage);
    return 2;
}

if (Crew.IsMember)
{
    Crew.Serve(job => Arena.Fight(job, trial.Arrange, trial.Watch));
    return 0;
}

Outcome[] outcomes;
if (isAlone)
{
    outcomes = [Arena.Fight(first, trial.Arrange, trial.Watch)];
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
