using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Kelthorn.Tools.Duels;

/// <summary>Shares a series among several processes, because one process has one stage. Each is this program with a part to play; it writes its tallies, and its errors go where this one's go.</summary>
internal static class Crew
{
    private const string Part = "KELTHORN_DUELS_PART";

    /// <summary>Fewer are not worth a start.</summary>
    private const int LeastBattles = 20;

    /// <summary>The part that this process has to play: its number and how many there are.</summary>
    public static (int Number, int Count)? OwnPart =>
        Environment.GetEnvironmentVariable(Part)?.Split('/') is [var number, var count] ? (Parse(number), Parse(count)) : null;

    /// <returns>The tallies of all, and whether all went well.</returns>
    public static (Tally[] Tallies, bool Succeeded) Play(int battles, string[] args)
    {
        int count = Math.Clamp(battles / LeastBattles, 1, Math.Max(1, Environment.ProcessorCount / 2));
        Process[] crew = [.. Enumerable.Range(0, count).Select(number => Start($"{number}/{count}", args))];
        var parts = crew.Select(static one => one.StandardOutput.ReadToEndAsync()).ToArray();
        foreach (var one in crew) one.WaitForExit();
        var tallies = parts.Where(static part => part.Result != "").SelectMany(static part => JsonSerializer.Deserialize<Tally[]>(part.Result)!);
        return ([.. tallies.GroupBy(static tally => tally.Bot).Select(static same => same.Aggregate(static (a, b) => a + b))], crew.All(static one => one.ExitCode == 0));
    }

    private static Process Start(string part, string[] args)
    {
        string program = Environment.ProcessPath!;
        bool isHost = Path.GetFileNameWithoutExtension(program) == "dotnet";
        var start = new ProcessStartInfo(program, isHost ? [typeof(Crew).Assembly.Location, .. args] : args) { RedirectStandardOutput = true };
        start.Environment[Part] = part;
        return Process.Start(start)!;
    }

    private static int Parse(string number) => int.Parse(number, CultureInfo.InvariantCulture);
}
