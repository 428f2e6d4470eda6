namespace Kelthorn.Server;

/// <summary>
/// Monitors the running service. Once a minute, it logs the player and duel counts if they have changed, and how often errors have
/// recurred.
/// </summary>
internal sealed class ServiceMonitor(
    PlayerConnections connections,
    ConnectionLimiter limiter,
    Journal journal,
    TimeProvider clock,
    ClusterMonitor? cluster = null)
{
    private static readonly TimeSpan checkInterval = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan reportInterval = TimeSpan.FromMinutes(1);

    private string lastReport = "";

    /// <summary>Whether the service can accept new duels. Current duels continue even if it can't.</summary>
    public bool CanMeet => !limiter.IsFull && cluster is not { CanMeet: false };

    public async Task Run(CancellationToken stop)
    {
        long lastReportTime = clock.GetTimestamp();
        while (!stop.IsCancellationRequested)
        {
            if (cluster is not null) await cluster.Check();
            await Task.Delay(checkInterval, clock, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (clock.GetElapsedTime(lastReportTime) < reportInterval) continue;
            lastReportTime = clock.GetTimestamp();
            Report();
        }
    }

    private void Report()
    {
        // Only the master's server counts a duel, because the two players may be on different servers.
        int duels = connections.Values.Count(static player => player.IsDuelMaster);
        string servers = cluster is null ? "" : $", {cluster.ServerCount} servers";
        string report = $"{connections.Count} players, {duels} duels{servers}";
        if (report != lastReport) journal.Write(report);
        lastReport = report;
        journal.WriteCounts();
    }
}
