using System.Diagnostics;

namespace Kelthorn.Tools.Online;

/// <summary>Checks that duels continue after their server is killed.</summary>
internal static class KillTrial
{
    /// <summary>Number of duels to run at the same time.</summary>
    private const int Duels = 200;

    /// <summary>Number of times to kill a server in each test.</summary>
    private const int Kills = 3;

    /// <summary>Number of duels that are running when Redis loses its data.</summary>
    private const int DuelsWithoutRedis = 100;

    /// <summary>How many of the <see cref="Duels"/> are played by real game clients. The others replay a recorded duel.</summary>
    private const int RealDuels = 6;

    /// <summary>First room code used by the real game clients.</summary>
    private const int FirstRoom = 50_000_000;

    /// <summary>Server arguments that raise the limit on calls. Headless clients run too fast for the normal limit.</summary>
    private static readonly string[] unlimitedCalls = ["--calls", "1000000"];

    /// <summary>How long duels run undisturbed between two kills. Also the maximum time for a server to shut down by itself.</summary>
    private static readonly TimeSpan undisturbedTime = TimeSpan.FromSeconds(12);

    /// <summary>How long a server stays down before it is restarted. Starting up takes another second.</summary>
    private static readonly TimeSpan downtime = TimeSpan.FromSeconds(1.5);

    /// <summary>Runs the test with two servers, then with one. Returns true if no duel was lost.</summary>
    public static async Task<bool> Run() => await TestTwoServers() & await TestOneServer();

    /// <summary>Kills two servers that share a Redis database, one at a time. Then restarts Redis without its data.</summary>
    private static async Task<bool> TestTwoServers()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-online-").FullName;
        int storePort = ServerProcess.FindFreePort();
        var store = await ServerProcess.StartRedis(storePort, folder);
        int[] ports = [ServerProcess.FindFreePort(), ServerProcess.FindFreePort()];
        var servers = new[] { await Serve(ports[0]), await Serve(ports[1]) };

        try { return await TestKills("Two servers", ports, servers, Serve) & await TestDataLoss(ports, servers, Serve, RestartRedis); }
        finally
        {
            foreach (var server in servers) server.Dispose();
            store.Dispose();
            Directory.Delete(folder, recursive: true);
        }

        Task<ServerProcess> Serve(int port) => ServerProcess.StartServer(port, [
            "--cluster", $"127.0.0.1:{storePort}",
            "--advertise", "127.0.0.1",
            "--cluster-port", $"{ServerProcess.FindFreePort()}",
            .. unlimitedCalls,
        ]);

        // Restarts Redis without its data.
        async Task RestartRedis()
        {
            store.Dispose();
            Directory.Delete(folder, recursive: true);
            Directory.CreateDirectory(folder);
            await Task.Delay(downtime);
            store = await ServerProcess.StartRedis(storePort, folder);
        }
    }

    /// <summary>Kills a standalone server several times. It loses all its data each time.</summary>
    private static async Task<bool> TestOneServer()
    {
        int port = ServerProcess.FindFreePort();
        var servers = new[] { await ServerProcess.StartServer(port, unlimitedCalls) };
        try { return await TestKills("A single server", [port], servers, static port => ServerProcess.StartServer(port, unlimitedCalls)); }
        finally { servers[0].Dispose(); }
    }

    /// <summary>Runs duels and kills the servers, one at a time. Returns true if no duel was lost.</summary>
    /// <param name="name">Description of the servers for the output.</param>
    /// <param name="ports">Ports of the servers.</param>
    /// <param name="servers">The running servers. When a server is restarted, its new process replaces the old one.</param>
    /// <param name="startServer">Starts a server on a port.</param>
    private static async Task<bool> TestKills(string name, int[] ports, ServerProcess[] servers, Func<int, Task<ServerProcess>> startServer)
    {
        using var balancer = new Balancer(ports);
        await using var crowd = new Crowd(balancer.Address);
        await crowd.GrowTo(Duels - RealDuels);
        using var stop = new CancellationTokenSource();
        var games = Enumerable.Range(0, RealDuels).Select(i => Task.Run(() => PlayRealDuels(i, balancer.Address, stop.Token))).ToArray();

        var downtimes = new TimeSpan[Kills];
        for (int death = 0; death < Kills; death++)
        {
            await Task.Delay(undisturbedTime);
            int index = death % servers.Length;
            servers[index].Dispose();
            long killed = Stopwatch.GetTimestamp();
            await Task.Delay(downtime);
            servers[index] = await startServer(ports[index]);
            downtimes[death] = Stopwatch.GetElapsedTime(killed);
        }

        await Task.Delay(undisturbedTime);
        await stop.CancelAsync();
        await crowd.Finish();
        var played = await Task.WhenAll(games);

        string[] problems = [.. crowd.GetProblems(), .. played.SelectMany(static game => game.Problems)];
        int realDuels = played.Sum(static game => game.Duels);
        string seconds = string.Join(", ", downtimes.Select(static time => $"{time.TotalSeconds:0.0}"));
        Console.WriteLine(
            $"{name}, killed {Kills} times and back after {seconds} s: {problems.Length} of {Duels - RealDuels + realDuels} duels lost. "
            + $"{realDuels} of the duels were between real games; {played.Sum(static game => game.Interrupted)} more hadn't started when a server was killed. "
            + crowd.PauseSummary);
        foreach (string problem in problems.Take(10)) Console.WriteLine(problem);
        return problems.Length == 0;
    }

    /// <summary>
    /// Restarts Redis without its data while duels are running. The servers should then shut down by themselves, and are started again.
    /// Returns true if they did and no duel was lost.
    /// </summary>
    /// <param name="ports">Ports of the servers.</param>
    /// <param name="servers">The running servers. The new processes replace the old ones.</param>
    /// <param name="startServer">Starts a server on a port.</param>
    /// <param name="restartRedis">Restarts Redis without its data.</param>
    private static async Task<bool> TestDataLoss(int[] ports, ServerProcess[] servers, Func<int, Task<ServerProcess>> startServer, Func<Task> restartRedis)
    {
        using var balancer = new Balancer(ports);
        await using var crowd = new Crowd(balancer.Address);
        await crowd.GrowTo(DuelsWithoutRedis);

        await restartRedis();
        bool[] haveEnded = await Task.WhenAll(servers.Select(static server => server.ExitsWithin(undisturbedTime)));
        await Task.Delay(downtime);
        for (int i = 0; i < servers.Length; i++)
        {
            servers[i].Dispose();
            servers[i] = await startServer(ports[i]);
        }

        await Task.Delay(undisturbedTime);
        await crowd.Finish();
        string[] problems = [.. crowd.GetProblems()];
        Console.WriteLine(
            $"Redis restarted without its data, and {haveEnded.Count(static hasEnded => hasEnded)} of {servers.Length} servers shut down by themselves: "
            + $"{problems.Length} of {DuelsWithoutRedis} duels lost. {crowd.PauseSummary}");
        foreach (string problem in problems.Take(10)) Console.WriteLine(problem);
        return problems.Length == 0 && haveEnded.All(static hasEnded => hasEnded);
    }

    /// <summary>Plays one duel after another between two real game clients. After cancellation, finishes the current duel.</summary>
    /// <param name="pairIndex">Index of this pair of clients. Each pair has its own seeds and rooms.</param>
    /// <param name="service">Address of the servers.</param>
    /// <param name="cancellation">Cancelled when no more duels should start.</param>
    /// <returns>Number of duels, number of duels that were interrupted before their first turn, and all problems.</returns>
    private static async Task<(int Duels, int Interrupted, List<string> Problems)> PlayRealDuels(int pairIndex, Uri service, CancellationToken cancellation)
    {
        using var pair = new PlayerPair();
        List<string> problems = [];
        int duels = 0, interrupted = 0;

        while (!cancellation.IsCancellationRequested)
        {
            // These seeds don't simulate bad connections. The killed servers cause enough interruptions.
            int seed = 4 * ((pairIndex * 1000) + duels + interrupted);
            var results = await pair.Play(seed, service, FirstRoom + seed);
            // Before the first turn, a client waits only 3 s for its opponent. An interruption then doesn't count as a lost duel.
            if (results.Any(static result => result.Turns.Count == 0))
            {
                interrupted++;
                DuelLogs.Delete(seed);
                continue;
            }

            duels++;
            if (BattleTrial.Compare(results).ToArray() is [_, ..] found)
                problems.Add($"real games, seed {seed}: {string.Join("; ", found)} (logged in {DuelLogs.Folder})");
            else
                DuelLogs.Delete(seed);
        }
        return (duels, interrupted, problems);
    }
}
