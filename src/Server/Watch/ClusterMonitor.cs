using Microsoft.Extensions.Logging;
using Orleans.Clustering.Redis;
using StackExchange.Redis;

namespace Kelthorn.Server;

/// <summary>Monitors the other servers and the Redis instance that they all share.</summary>
internal sealed class ClusterMonitor(
    IClusterMembershipService members,
    IMembershipTable table,
    ILocalSiloDetails self,
    Journal journal,
    FatalErrorHandler fatalErrors,
    TimeProvider clock,
    ConfigurationOptions address)
    : IAsyncDisposable
{
    private static readonly TimeSpan redisTimeout = TimeSpan.FromSeconds(2);

    private IConnectionMultiplexer? redis;
    private Task<bool> redisCheck = Task.FromResult(true);

    /// <summary>Addresses of the other servers, or null before the first successful check.</summary>
    private HashSet<string>? otherServers;

    /// <summary>Most recently logged Redis error, or null if Redis is healthy.</summary>
    private string? lastProblem;

    /// <summary>Timestamp of when Redis became unavailable, or 0 if it is available.</summary>
    private long unavailableSince;

    /// <summary>Whether players can find opponents for new duels. False while Redis is unavailable.</summary>
    public bool CanMeet => Volatile.Read(ref unavailableSince) == 0;

    /// <summary>Number of servers, including this one.</summary>
    public int ServerCount => (otherServers?.Count ?? 0) + 1;

    /// <summary>
    /// Checks Redis and updates the list of servers. This also helps the server notice quickly if the others have removed it from the
    /// cluster.
    /// </summary>
    public async Task Check()
    {
        try
        {
            // If the last check is still running, wait for it again instead of starting another one.
            if (redisCheck.IsCompleted) redisCheck = CheckRedis();
            bool isKnown = await redisCheck.WaitAsync(redisTimeout, clock);

            if (unavailableSince != 0)
                journal.Write($"Redis is back after {clock.GetElapsedTime(unavailableSince).TotalSeconds:0} s.");
            Volatile.Write(ref unavailableSince, 0);
            lastProblem = null;
            if (!isKnown) fatalErrors.Fail("Redis has lost all its data.");
        }
        catch (Exception error)
        {
            if (unavailableSince == 0) Volatile.Write(ref unavailableSince, clock.GetTimestamp());

            // One error can directly follow another. For example, Redis may come back with a full disk.
            string problem = Describe(error);
            if (problem != lastProblem) journal.Write(problem, LogLevel.Error);
            lastProblem = problem;
        }
    }

    public async ValueTask DisposeAsync()
    {
        if (redis is not null) await redis.DisposeAsync();
    }

    private static string Describe(Exception error) => error.GetBaseException() switch
    {
        RedisServerException refusal => $"Redis isn't accepting data ({refusal.Message}). Current duels continue, but new players can't meet.",
        _ => "Redis isn't responding. Current duels continue, but new players can't meet.",
    };

    /// <summary>Writes a test value to Redis and updates the list of other servers.</summary>
    /// <returns>Whether this server is still registered in Redis.</returns>
    private async Task<bool> CheckRedis()
    {
        redis ??= await ConnectionMultiplexer.ConnectAsync(address);
        // Don't just read: if its disk is full, Redis still responds but can't save any rooms.
        await redis.GetDatabase().StringSetAsync("kelthorn/alive", self.SiloAddress.Endpoint.ToString(), expiry: TimeSpan.FromMinutes(1));
        if (!await IsKnown()) return false;

        await members.Refresh();
        var active = members.CurrentSnapshot.Members.Values.Where(it => it.Status == SiloStatus.Active && !it.SiloAddress.Equals(self.SiloAddress));
        HashSet<string> servers = [.. active.Select(static it => it.SiloAddress.Endpoint.ToString())];
        foreach (string server in servers.Except(otherServers ?? [])) journal.Write($"Server {server} has joined.");
        foreach (string server in (otherServers ?? []).Except(servers)) journal.Write($"Server {server} has left.");
        otherServers = servers;
        return true;
    }

    /// <summary>
    /// Returns whether this server is in the cluster's membership table in Redis. If Redis loses its data, the next server to start creates
    /// a new table. Older servers are missing from that table and would never see the new server.
    /// </summary>
    private async Task<bool> IsKnown()
    {
        try { return (await table.ReadRowAsync(self.SiloAddress)).Members.Count > 0; }
        catch (RedisClusteringException) { return false; }
    }
}
