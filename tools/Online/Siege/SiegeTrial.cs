using System.Diagnostics;

namespace Kelthorn.Tools.Online;

/// <summary>Whether duels go on while somebody attacks their server.</summary>
internal static class SiegeTrial
{
    private const int Duels = 100, Files = 4096;

    private const long MostMemory = 400 << 20, MostLogged = 1 << 20;

    private static readonly TimeSpan peace = TimeSpan.FromSeconds(10), siege = TimeSpan.FromMinutes(1), atOnce = TimeSpan.FromSeconds(2), step = TimeSpan.FromSeconds(1);

    /// <returns>Whether none of them was disturbed.</returns>
    public static async Task<bool> Run()
    {
        int port = ServerProcess.FreePort();
        using var server = await ServerProcess.ServeWithFiles(Files, port);
        using var balancer = new Balancer(port);
        await using var crowd = new Crowd(balancer.Address);
        await crowd.GrowTo(Duels);
        crowd.Latencies.Clear();
        await Task.Delay(peace);
        double before = crowd.Latencies.Within(0.99);
        crowd.Latencies.Clear();

        using var over = new CancellationTokenSource(siege);
        var besieger = new Besieger(port, over.Token);
        var attack = besieger.Attack();
        long memory = 0;
        for (; !attack.IsCompleted && server.IsAlive; await Task.Delay(step)) memory = Math.Max(memory, server.Memory);
        Console.WriteLine($"{besieger.Deeds}, all from one address.");
        if (!server.IsAlive)
        {
            Console.WriteLine("The server has ended.");
            return false;
        }

        double most = crowd.Latencies.Within(0.99);
        long start = Stopwatch.GetTimestamp();
        bool isOpen = await Task.WhenAny(crowd.GrowTo(Duels + 1), Task.Delay(atOnce)) is var first && first.IsCompletedSuccessfully && crowd.Players.All(static player => player.IsPlaying);
        var entry = Stopwatch.GetElapsedTime(start);
        await crowd.Finish();
        string[] problems = [.. crowd.Problems()];
        int torn = crowd.Players.Count(static player => player.LongestPause > TimeSpan.Zero);
        Console.WriteLine($"{problems.Length} of {Duels} duels lost, {torn} players torn from theirs; 99 of 100 messages arrived within {most:0.0} ms, before the siege within {before:0.0} ms.");
        Console.WriteLine($"The server took {memory >> 20} MB at most and wrote {server.Logged >> 10} KB. {(isOpen ? $"Two new players met after {entry.TotalSeconds:0.0} s." : "Nobody new gets in.")}");
        foreach (string problem in problems.Take(10)) Console.WriteLine(problem);
        return problems.Length == 0 && torn == 0 && isOpen && memory < MostMemory && server.Logged < MostLogged;
    }
}
