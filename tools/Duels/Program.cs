using System.Diagnostics;
using System.Globalization;
using Kelthorn.Arrows;
using Kelthorn.Tools.Duels;

const string usage = """
    dotnet run -c Release --project tools/Duels --
      BATTLES SEED [ERROR]           bots against equal bots; with ERROR, against a simulated player whose aim is off by this many degrees
      arrows BATTLES SEED [KIND...]  how much each kind of arrow is worth; plays BATTLES battles for each kind and each of three skill levels
      first BATTLES SEED             how beginners do in their first duel
      layouts                        whether bots find a way past each layout, at each distance and in any wind
    With "one" instead of BATTLES, only the battle with this seed is played, and all of its turns are printed.
    """;

(ITrial? trial, string count, string seed) = args switch
{
    ["layouts"] => (new LayoutTrial(), "1", "0"),
    ["layouts", "one", var it] => (new LayoutTrial(), "one", it),
    ["first", var many, var from] => (new FirstDuelTrial(), many, from),
    ["arrows", var many, var from, .. var kinds] =>
        (new ArrowTrial(Array.ConvertAll(kinds, static kind => Enum.Parse<ArrowheadType>(kind, ignoreCase: true))), many, from),
    [var many, var from] => (new BotTrial(player: null), many, from),
    [var many, var from, var hand] => (new BotTrial(new(BotLevel: null, float.Parse(hand, CultureInfo.InvariantCulture))), many, from),
    _ => ((ITrial?)null, "", ""),
};

bool isAlone = count == "one";
int battles = 0;
if (trial is null || !int.TryParse(seed, out int first) || (!isAlone && !int.TryParse(count, out battles)))
{
    Console.Error.WriteLine(usage);
    return 2;
}

if (WorkerPool.IsWorker)
{
    WorkerPool.ProcessJobs(job => BattleSimulator.Fight(job, trial.CreateEncounter, trial.OnBattleBegin));
    return 0;
}

SimulationResult[] outcomes;
if (isAlone)
{
    outcomes = [BattleSimulator.Fight(first, trial.CreateEncounter, trial.OnBattleBegin)];
    Console.WriteLine(outcomes[0].Transcript);
}
else
{
    var clock = Stopwatch.StartNew();
    outcomes = WorkerPool.Run<SimulationResult>([.. trial.GetSeeds(first, battles)], args);
    trial.Print(outcomes, Console.Out);
    Console.Error.WriteLine($"{outcomes.Length / clock.Elapsed.TotalMinutes:0} battles per minute");
}
return ProblemReport.Print(outcomes, Console.Out) ? 1 : 0;
