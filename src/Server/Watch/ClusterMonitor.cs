using Microsoft.Extensions.Logging;
using Orleans.Clustering.Redis;
using StackExchange.Redis;

namespace Kelthorn.Server;

/// <summary>The other servers and the Redis that all share.</summary>
internal sealed class Neighbours(IClusterMembershipService members, IMembershipTable table, ILocalSiloDetails self, Journal journal, Verdict verdict, TimeProvider clock, ConfigurationOptions address) : IAsyncDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    private IConnectionMultiplexer? redis;
    private Task<bool> asking = Task.FromResult(true);
    private HashSet<string>? others;
    private string? trouble;
    private long awaySince;

    /// <summary>Without the Redis nobody new finds anybody.</summary>
    public bool CanMeet => Volatile.Read(ref awaySince) == 0;

    /// <summary>With this one.</summary>
    public int Servers => (others?.Count ?? 0) + 1;

    /// <summary>Also lets this server find out soon that the others have given it up.</summary>
    public async Task Look()
    {
        try
        {
            // One that takes its time isn't asked again meanwhile.
            if (asking.IsCompleted) asking = Ask();
            bool isKnown = await asking.WaitAsync(patience, clock);
            if (awaySince != 0) journal.Tell($"The Redis is back after {clock.GetElapsedTime(awaySince).TotalSeconds:0} s.");
            Volatile.Write(ref awaySince, 0);
            trouble = null;
            if (!isKnown) verdict.Fall("The Redis has lost all that it knew.");
        }
        catch (Exception error)
        {
            if (awaySince == 0) Volatile.Write(ref awaySince, clock.GetTimestamp());
            string now = Describe(error);
            // It may be back with another one, such as a full disk.
            if (now != trouble) journal.Tell(now, LogLevel.Error);
            trouble = now;
        }
    }

    public async ValueTask DisposeAsync()
    {
        if (redis is not null) await redis.DisposeAsync();
    }

    private static string Describe(Exception error) => error.GetBaseException() switch
    {
        RedisServerException refusal => $"The Redis takes no data ({refusal.Message}). Duels go on, but nobody new can meet.",
        _ => "The Redis doesn't answer. Duels go on, but nobody new can meet.",
    };

    /// <returns>Whether the Redis knows this server.</returns>
    private async Task<bool> Ask()
    {
        redis ??= await ConnectionMultiplexer.ConnectAsync(address);
        // One with a full disk still answers, but keeps no rooms.
        await redis.GetDatabase().StringSetAsync("kelthorn/alive", self.SiloAddress.Endpoint.ToString(), expiry: TimeSpan.FromMinutes(1));
        if (!await IsKnown()) return false;
        await members.Refresh();
        HashSet<string> now = [.. members.CurrentSnapshot.Members.Values.Where(it => it.Status == SiloStatus.Active && !it.SiloAddress.Equals(self.SiloAddress)).Select(static it => it.SiloAddress.Endpoint.ToString())];
        foreach (string server in now.Except(others ?? [])) journal.Tell($"{server} serves, too.");
        foreach (string server in (others ?? []).Except(now)) journal.Tell($"{server} has gone.");
        others = now;
        return true;
    }

    /// <summary>Who starts first fills an empty Redis anew. Those who served before are missing there, and would never see him.</summary>
    private async Task<bool> IsKnown()
    {
        try { return (await table.ReadRowAsync(self.SiloAddress)).Members.Count > 0; }
        catch (RedisClusteringException) { return false; }
    }
}
