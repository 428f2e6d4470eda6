namespace Kelthorn.Tools.Online;

/// <summary>Measures how many duels a server can handle on one core. Can also measure your own servers.</summary>
internal static class LoadTrial
{
    /// <summary>Maximum 99th-percentile message latency, in milliseconds. Players don't notice latencies up to this value.</summary>
    private const double MaxLatency = 50;

    /// <summary>Factor by which the number of duels increases after each measurement.</summary>
    private const double GrowthFactor = 1.25;

    /// <summary>Time before the first measurement. The server needs it for the JIT compilation of its most frequently used code.</summary>
    private static readonly TimeSpan warmUpTime = TimeSpan.FromSeconds(20);

    /// <summary>Time to wait before each further measurement.</summary>
    private static readonly TimeSpan settlingTime = TimeSpan.FromSeconds(3);

    /// <summary>Duration of each measurement.</summary>
    private static readonly TimeSpan measuringTime = TimeSpan.FromSeconds(15);

    /// <summary>Adds duels until the servers can't handle any more. Returns true if they could handle the initial number.</summary>
    /// <param name="initialDuels">Initial number of duels.</param>
    /// <param name="address">Address of your own servers, or null to start a server on one core.</param>
    public static async Task<bool> Run(int initialDuels, Uri? address = null)
    {
        int port = ServerProcess.FindFreePort(), handledDuels = 0;
        using var server = address is null ? await ServerProcess.StartServerOnOneCore(port) : null;
        await using var crowd = new Crowd(address ?? new($"http://127.0.0.1:{port}"));
        Console.WriteLine($"   duels  messages/s         median    99th percentile{(server is null ? "" : "     server CPU")}");
        for (int duels = initialDuels; ; duels = (int)(duels * GrowthFactor))
        {
            await crowd.GrowTo(duels);
            await Task.Delay(duels == initialDuels ? warmUpTime : settlingTime);

            crowd.Latencies.Clear();
            var used = server?.ProcessorTime;
            await Task.Delay(measuringTime);
            double median = crowd.Latencies.GetPercentile(0.5), percentile99 = crowd.Latencies.GetPercentile(0.99);
            double messagesPerSecond = crowd.Latencies.Count / measuringTime.TotalSeconds;
            var load = (server?.ProcessorTime - used) / measuringTime;
            Console.WriteLine($"{duels,8}{messagesPerSecond,12:0}{median,12:0.0} ms{percentile99,16:0.0} ms{load,15:P0}");

            string[] failures = [.. crowd.Players.Select(static player => player.Failure).OfType<string>()];
            foreach (string problem in failures.Take(5)) Console.WriteLine(problem);
            if (percentile99 > MaxLatency || failures.Length > 0) break;
            handledDuels = duels;
        }

        string subject = server is null ? "The servers" : "One core";
        Console.WriteLine(handledDuels > 0 ? $"{subject} handled {handledDuels} duels." : $"{subject} couldn't handle {initialDuels} duels.");
        return handledDuels > 0;
    }
}
