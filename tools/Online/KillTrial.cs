using System.Diagnostics;

namespace Kelthorn.Tools.Online;

/// <summary>Whether duels outlive the servers through which they run.</summary>
internal static class KillTrial
{
    private const int Duels = 200, Deaths = 3, DuelsWithoutRedis = 100;

    /// <summary>Those of the duels that real games play, one after the other; the rest is played back.</summary>
    private const int RealDuels = 6, FirstRoom = 50_000_000;

    /// <summary>Games without a window say in a second what others say in a minute.</summary>
    private static readonly string[] freely = ["--calls", "1000000"];

    /// <summary>Between two deaths, and until a server is started again. It takes a second more until it is back.</summary>
    private static readonly TimeSpan peace = TimeSpan.FromSeconds(12), repair = TimeSpan.FromSeconds(1.5);

    /// <returns>Whether none was lost.</returns>
    public static async Task<bool> Run() => await TwoServers() & await OneServer();

    /// <summary>They share a Redis, and one of them dies again and again. Then the Redis does, with all that it knew.</summary>
    private static async Task<bool> TwoServers()
    {
        string folder = Directory.CreateTempSubdirectory("kelthorn-online-").FullName;
        int storePort = ServerProcess.FreePort();
        var store = await ServerProcess.Store(storePort, folder);
        int[] ports = [ServerProcess.FreePort(), ServerProcess.FreePort()];
        Task<ServerProcess> Serve(int port) => ServerProcess.Serve(port, ["--cluster", $"127.0.0.1:{storePort}", "--advertise", "127.0.0.1", "--cluster-port", $"{ServerProcess.FreePort()}", .. freely]);
        var servers = new[] { await Serve(ports[0]), await Serve(ports[1]) };
        try { return await Play("Two servers", ports, servers, Serve) & await Forget(ports, servers, Serve, Empty); }
        finally
        {
            foreach (var server in servers) server.Dispose();
            store.Dispose();
            Directory.Delete(folder, recursive: true);
        }

        async Task Empty()
        {
            store.Dispose();
            Directory.Delete(folder, recursive: true);
            Directory.CreateDirectory(folder);
            await Task.Delay(repair);
            store = await ServerProcess.Store(storePort, folder);
        }
    }

    /// <summary>It keeps nothing.</summary>
    private static async Task<bool> OneServer()
    {
        int port = ServerProcess.FreePort();
        var servers = new[] { await ServerProcess.Serve(port, freely) };
        try { return await Play("A single server", [port], servers, static port => ServerProcess.Serve(port, freely)); }
        finally { servers[0].Dispose(); }
    }

    private static async Task<bool> Play(string name, int[] ports, ServerProcess[] servers, Func<int, Task<ServerProcess>> serve)
    {
        using var balancer = new Balancer(ports);
        await using var crowd = new Crowd(balancer.Address);
        await crowd.GrowTo(Duels - RealDuels);
        using var over = new CancellationTokenSource();
        var games = Enumerable.Range(0, RealDuels).Select(i => Task.Run(() => Duel(i, balancer.Address, over.Token))).ToArray();
        var absences = new TimeSpan[Deaths];
        for (int death = 0; death < Deaths; death++)
        {
            await Task.Delay(peace);
            int which = death % servers.Length;
            servers[which].Dispose();
            long killed = Stopwatch.GetTimestamp();
            await Task.Delay(repair);
            servers[which] = await serve(ports[which]);
            absences[death] = Stopwatch.GetElapsedTime(killed);
        }
        await Task.Delay(peace);
        await over.CancelAsync();
        await crowd.Finish();
        var played = await Task.WhenAll(games);
        string[] problems = [.. crowd.Problems(), .. played.SelectMany(static it => it.Problems)];
        Console.WriteLine($"{name}, killed {Deaths} times and back after {string.Join(", ", absences.Select(static it => $"{it.TotalSeconds:0.0}"))} s: {problems.Length} of {Duels - RealDuels + played.Sum(static it => it.Duels)} duels lost, {played.Sum(static it => it.Duels)} of them between real games; {played.Sum(static it => it.Unbegun)} more hadn't begun when a server died. {crowd.Pauses}");
        foreach (string problem in problems.Take(10)) Console.WriteLine(problem);
        return problems.Length == 0;
    }

    /// <summary>Servers that their Redis doesn't know any more end by themselves, and are started again.</summary>
    private static async Task<bool> Forget(int[] ports, ServerProcess[] servers, Func<int, Task<ServerProcess>> serve, Func<Task> empty)
    {
        using var balancer = new Balancer(ports);
        await using var crowd = new Crowd(balancer.Address);
        await crowd.GrowTo(DuelsWithoutRedis);
        await empty();
        bool[] haveEnded = await Task.WhenAll(servers.Select(static server => server.Ends(peace)));
        await Task.Delay(repair);
        for (int i = 0; i < servers.Length; i++)
        {
            servers[i].Dispose();
            servers[i] = await serve(ports[i]);
        }
        await Task.Delay(peace);
        await crowd.Finish();
        string[] problems = [.. crowd.Problems()];
        Console.WriteLine($"Their Redis came back empty, and {haveEnded.Count(static it => it)} of {servers.Length} ended by themselves: {problems.Length} of {DuelsWithoutRedis} duels lost. {crowd.Pauses}");
        foreach (string problem in problems.Take(10)) Console.WriteLine(problem);
        return problems.Length == 0 && haveEnded.All(static it => it);
    }

    /// <summary>Two real games duel until it is over, and finish the last.</summary>
    private static async Task<(int Duels, int Unbegun, List<string> Problems)> Duel(int which, Uri service, CancellationToken over)
    {
        using var pair = new PlayerPair();
        List<string> problems = [];
        int duels = 0, unbegun = 0;
        while (!over.IsCancellationRequested)
        {
            // Every fourth seed tears links of its own.
            int seed = 4 * ((which * 1000) + duels + unbegun);
            var views = await pair.Play(seed, service, FirstRoom + seed);
            // Before its first turn nobody waits for a rival longer than 3 s: there is no duel to lose yet.
            if (views.Any(static view => view.Turns.Count == 0))
            {
                unbegun++;
                DuelLogs.Drop(seed);
                continue;
            }
            duels++;
            if (BattleTrial.Compare(views).ToArray() is [_, ..] found) problems.Add($"real games, seed {seed}: {string.Join("; ", found)} (logged in {DuelLogs.Folder})");
            else DuelLogs.Drop(seed);
        }
        return (duels, unbegun, problems);
    }
}
