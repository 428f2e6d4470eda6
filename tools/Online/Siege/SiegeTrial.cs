using System.Diagnostics;

namespace Kelthorn.Tools.Online;

/// <summary>Tests whether duels continue undisturbed while a client attacks their server.</summary>
internal static class SiegeTrial
{
    private const int Duels = 100;

    /// <summary>Maximum number of files that the server may have open, including its connections.</summary>
    private const int MaxOpenFiles = 4096;

    /// <summary>Memory limit for the server during the attack, in bytes.</summary>
    private const long MaxMemoryBytes = 400 << 20;

    /// <summary>Maximum length of the server's log output, in characters.</summary>
    private const long MaxLoggedCharacters = 1 << 20;

    /// <summary>How long to measure latencies before the attack, as a baseline.</summary>
    private static readonly TimeSpan comparisonDuration = TimeSpan.FromSeconds(10);

    /// <summary>Duration of the attack.</summary>
    private static readonly TimeSpan attackDuration = TimeSpan.FromMinutes(1);

    /// <summary>Maximum time that two new players may take to join a duel after the attack.</summary>
    private static readonly TimeSpan joinTimeout = TimeSpan.FromSeconds(2);

    /// <summary>Interval at which the server's memory is measured.</summary>
    private static readonly TimeSpan memoryCheckInterval = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Runs the test. Returns true if no duel was interrupted, new players could join, and the server stayed within its memory and log
    /// limits.
    /// </summary>
    public static async Task<bool> Run()
    {
        int port = ServerProcess.FindFreePort();
        using var server = await ServerProcess.StartServerWithFileLimit(MaxOpenFiles, port);
        using var balancer = new Balancer(port);
        await using var crowd = new Crowd(balancer.Address);
        await crowd.GrowTo(Duels);
        crowd.Latencies.Clear();
        await Task.Delay(comparisonDuration);
        double latencyBefore = crowd.Latencies.GetPercentile(0.99);
        crowd.Latencies.Clear();

        using var attackCancellation = new CancellationTokenSource(attackDuration);
        var attacker = new HostileClient(port, attackCancellation.Token);
        var attack = attacker.Attack();
        long maxMemory = 0;
        for (; !attack.IsCompleted && server.IsAlive; await Task.Delay(memoryCheckInterval)) maxMemory = Math.Max(maxMemory, server.MemoryBytes);
        Console.WriteLine($"{attacker.Description}, all from the same address.");
        if (!server.IsAlive)
        {
            Console.WriteLine("The server has exited.");
            return false;
        }

        double latencyDuringAttack = crowd.Latencies.GetPercentile(0.99);
        long start = Stopwatch.GetTimestamp();
        var first = await Task.WhenAny(crowd.GrowTo(Duels + 1), Task.Delay(joinTimeout));
        bool canPlayersJoin = first.IsCompletedSuccessfully && crowd.Players.All(static player => player.IsPlaying);
        var joinTime = Stopwatch.GetElapsedTime(start);

        await crowd.Finish();
        string[] problems = [.. crowd.GetProblems()];
        int disconnectedPlayers = crowd.Players.Count(static player => player.LongestPause > TimeSpan.Zero);

        Console.WriteLine($"{problems.Length} of {Duels} duels were lost, and {disconnectedPlayers} players were disconnected for a time.");
        Console.WriteLine($"99 % of the messages arrived within {latencyDuringAttack:0.0} ms; before the attack, within {latencyBefore:0.0} ms.");
        Console.WriteLine($"The server used up to {maxMemory >> 20} MB of memory and wrote {server.LoggedCharacters >> 10} KB of log output.");
        Console.WriteLine(canPlayersJoin ? $"Two new players met after {joinTime.TotalSeconds:0.0} s." : "New players couldn't join.");
        foreach (string problem in problems.Take(10)) Console.WriteLine(problem);
        return problems.Length == 0 && disconnectedPlayers == 0 && canPlayersJoin
            && maxMemory < MaxMemoryBytes && server.LoggedCharacters < MaxLoggedCharacters;
    }
}
