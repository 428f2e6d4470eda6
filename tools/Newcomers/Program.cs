using System.Diagnostics;
using Kelthorn.Tools.Newcomers;

const string usage = """
    dotnet run -c Release --project tools/Newcomers --
      N SEED      N new players go through the tutorial; the first has this seed
      one SEED    only the player with this seed, step by step
    """;

switch (args)
{
    case [Session.Command, var folder, var seed, var number]:
        return Session.Play(folder, int.Parse(seed), int.Parse(number));
    case ["one", var seed] when int.TryParse(seed, out int only):
        var alone = new Newcomer(only, Console.WriteLine);
        alone.PlayTutorial();
        return alone.Problems.Count == 0 ? 0 : 1;
    case [var many, var seed] when int.TryParse(many, out int count) && int.TryParse(seed, out int first):
        var clock = Stopwatch.StartNew();
        Newcomer[] newcomers = [.. Enumerable.Range(first, count).Select(static seed => new Newcomer(seed, static _ => { }))];
        Parallel.ForEach(newcomers, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, static newcomer =>
        {
            newcomer.PlayTutorial();
            Console.Error.WriteLine(newcomer);
        });
        return Summary.Print(newcomers, clock.Elapsed) ? 0 : 1;
    default:
        Console.Error.WriteLine(usage);
        return 2;
}
