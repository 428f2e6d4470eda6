using System.Diagnostics;
using System.Globalization;
using System.Text.Json;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Distributes jobs among several worker processes, because a process can only run one battle at a time. Each worker runs this program with
/// the same arguments and receives one job at a time.
/// </summary>
internal static class WorkerPool
{
    /// <summary>Name of the environment variable that marks a process as a worker.</summary>
    private const string WorkerVariable = "KELTHORN_DUELS_CREW";

    /// <summary>Minimum number of jobs per worker. Starting a process for fewer jobs isn't worth it.</summary>
    private const int MinJobs = 10;

    /// <summary>Whether this process is a worker. If so, it must call <see cref="ProcessJobs"/>.</summary>
    public static bool IsWorker => Environment.GetEnvironmentVariable(WorkerVariable) is not null;

    /// <summary>Processes jobs from the main process until there are none left.</summary>
    /// <param name="processJob">Processes a single job. The result is sent back as JSON.</param>
    public static void ProcessJobs<T>(Func<int, T> processJob)
    {
        while (Console.ReadLine() is { } job)
            Console.WriteLine(JsonSerializer.Serialize(processJob(int.Parse(job, CultureInfo.InvariantCulture))));
    }

    /// <summary>Runs jobs in worker processes and waits until all of them are finished.</summary>
    /// <param name="jobs">Numbers that describe the jobs, such as seeds.</param>
    /// <param name="args">Command-line arguments of this program, passed on to the workers.</param>
    /// <returns>The results, in the same order as the jobs.</returns>
    public static T[] Run<T>(IReadOnlyList<int> jobs, string[] args)
    {
        var results = new T[jobs.Count];
        int next = -1;
        int count = Math.Clamp(jobs.Count / MinJobs, 1, Environment.ProcessorCount);

        var workers = Enumerable.Range(0, count).Select(_ => Task.Run(() =>
        {
            using var worker = Start(args);
            for (int i = Interlocked.Increment(ref next); i < jobs.Count; i = Interlocked.Increment(ref next))
            {
                worker.StandardInput.WriteLine(jobs[i].ToString(CultureInfo.InvariantCulture));
                string result = worker.StandardOutput.ReadLine()
                    ?? throw new InvalidOperationException($"The worker crashed in the battle with seed {jobs[i]}.");
                results[i] = JsonSerializer.Deserialize<T>(result)!;
            }
            worker.StandardInput.Close();
            worker.WaitForExit();
        }));

        Task.WhenAll(workers).GetAwaiter().GetResult();
        return results;
    }

    private static Process Start(string[] args)
    {
        string program = Environment.ProcessPath!;
        bool isHost = Path.GetFileNameWithoutExtension(program) == "dotnet";
        var start = new ProcessStartInfo(program, isHost ? [typeof(WorkerPool).Assembly.Location, .. args] : args)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment[WorkerVariable] = "";
        return Process.Start(start)!;
    }
}
