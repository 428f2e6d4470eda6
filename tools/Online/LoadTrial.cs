namespace Kelthorn.Tools.Online;

/// <summary>How many duels one core of a server carries, or whatever is behind an address.</summary>
internal static class LoadTrial
{
    /// <summary>What a player doesn't feel, in milliseconds, for all but one of a hundred messages.</summary>
    private const double Fluent = 50;

    private const double Growth = 1.25;

    /// <summary>At first the server still compiles what it does often.</summary>
    private static readonly TimeSpan warmUp = TimeSpan.FromSeconds(20), settling = TimeSpan.FromSeconds(3), measuring = TimeSpan.FromSeconds(15);

    /// <param name="address">That of somebody's own servers; without it, one is started.</param>
    /// <returns>Whether the first number was carried.</returns>
    public static async Task<bool> Run(int first, Uri? address = null)
    {
        int port = ServerProcess.FreePort(), carried = 0;
        using var server = address is null ? await ServerProcess.ServeOnOneCore(port) : null;
        await using var crowd = new Crowd(address ?? new($"http://127.0.0.1:{port}"));
        Console.WriteLine($"   duels  messages/s    half within   99 of 100 within{(server is null ? "" : "   server's core")}");
        for (int duels = first; ; duels = (int)(duels * Growth))
        {
            await crowd.GrowTo(duels);
            await Task.Delay(duels == first ? warmUp : settling);
            crowd.Latencies.Clear();
            var used = server?.UsedTime;
            await Task.Delay(measuring);
            double half = crowd.Latencies.Within(0.5), most = crowd.Latencies.Within(0.99);
            Console.WriteLine($"{duels,8}{crowd.Latencies.Count / measuring.TotalSeconds,12:0}{half,12:0.0} ms{most,16:0.0} ms{(server?.UsedTime - used) / measuring,15:P0}");
            foreach (string problem in crowd.Players.Select(static player => player.Failure).OfType<string>().Take(5)) Console.WriteLine(problem);
            if (most > Fluent || crowd.Players.Any(static player => player.Failure is not null)) break;
            carried = duels;
        }
        string who = server is null ? "They" : "One core";
        Console.WriteLine(carried > 0 ? $"{who} carried {carried} duels." : $"{who} didn't carry {first} duels.");
        return carried > 0;
    }
}
