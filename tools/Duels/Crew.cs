using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Kelthorn.Tools.Duels;

/// <summary>Shares work among several processes, because one process has one stage. Each is this program with the same arguments; it is handed one job after the other.</summary>
internal static class Crew
{
    private const string Mark = "KELTHORN_DUELS_CREW";

    /// <summary>Fewer jobs are not worth a start.</summary>
    private const int LeastJobs = 10;

    /// <summary>This process is one of them.</summary>
    public static bool IsMember => Environment.GetEnvironmentVariable(Mark) is not null;

    /// <summary>What a member does until there is no more.</summary>
    public static void Serve<T>(Func<int, T> work)
    {
        while (Console.ReadLine() is { } job) Console.WriteLine(JsonSerializer.Serialize(work(int.Parse(job, CultureInfo.InvariantCulture))));
    }

    /// <returns>What came of each job, in their order.</returns>
    public static T[] Share<T>(IReadOnlyList<int> jobs, string[] args)
    {
        var results = new T[jobs.Count];
        int next = -1;
        var members = Enumerable.Range(0, Math.Clamp(jobs.Count / LeastJobs, 1, Environment.ProcessorCount)).Select(_ => Task.Run(() =>
        {
            using var member = Start(args);
            for (int i = Interlocked.Increment(ref next); i < jobs.Count; i = Interlocked.Increment(ref next))
            {
                member.StandardInput.WriteLine(jobs[i].ToString(CultureInfo.InvariantCulture));
                string result = member.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"Seed {jobs[i]} has brought down its process.");
                results[i] = JsonSerializer.Deserialize<T>(result)!;
            }
            member.StandardInput.Close();
            member.WaitForExit();
        }));
        Task.WhenAll(members).GetAwaiter().GetResult();
        return results;
    }

    private static Process Start(string[] args)
    {
        string program = Environment.ProcessPath!;
        bool isHost = Path.GetFileNameWithoutExtension(program) == "dotnet";
        var start = new ProcessStartInfo(program, isHost ? [typeof(Crew).Assembly.Location, .. args] : args) { RedirectStandardInput = true, RedirectStandardOutput = true };
        start.Environment[Mark] = "";
        return Process.Start(start)!;
    }
}
