using Microsoft.AspNetCore.Connections;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Orleans.Configuration;
using StackExchange.Redis;

namespace Kelthorn.Server;

/// <summary>Configures where rooms are hosted: in this process alone, or across all servers that share a Redis instance.</summary>
internal static class Cluster
{
    /// <summary>
    /// How long Redis keeps a room after its most recent save. Active rooms are saved again before then, so only rooms from dead servers
    /// expire.
    /// </summary>
    public static readonly TimeSpan RoomExpiry = TimeSpan.FromMinutes(10);

    public static void StandAlone(ISiloBuilder silo)
    {
        silo.UseLocalhostClustering().AddMemoryGrainStorage(RoomGrain.Storage);

        // By default, Orleans opens ports for other servers. A standalone server doesn't need them.
        var listeners = silo.Services.Where(static it => it.IsKeyedService && it.ServiceType == typeof(IConnectionListenerFactory)).ToArray();
        foreach (var listener in listeners)
        {
            silo.Services.Remove(listener);
            silo.Services.AddKeyedSingleton<IConnectionListenerFactory>(listener.ServiceKey, new NullListenerFactory());
        }
    }

    /// <summary>Shares rooms with all other servers that use the same Redis instance.</summary>
    /// <param name="silo">Orleans host to configure.</param>
    /// <param name="options">Settings of this server.</param>
    /// <param name="address">Redis connection string.</param>
    public static void JoinOthers(ISiloBuilder silo, ServiceOptions options, string address)
    {
        var redis = ConfigurationOptions.Parse(address);
        silo.Configure<ClusterOptions>(static cluster => cluster.ClusterId = cluster.ServiceId = "kelthorn")
            .UseRedisClustering(clustering => clustering.ConfigurationOptions = redis)
            .AddRedisGrainStorage(RoomGrain.Storage, storage =>
            {
                storage.ConfigurationOptions = redis;
                storage.EntryExpiry = RoomExpiry;
                storage.DeleteStateOnClear = true;
            })
            .ConfigureEndpoints(options.Advertise, options.ClusterPort, gatewayPort: 0, listenOnAnyHostAddress: false)
            // Detect a dead server within seconds, because its rooms are unavailable until then.
            .Configure<ClusterMembershipOptions>(static members =>
            {
                members.ProbeTimeout = TimeSpan.FromSeconds(1);
                members.MaxProbeTimeout = TimeSpan.FromSeconds(2);
                members.NumMissedProbesLimit = 2;
                members.NumVotesForDeathDeclaration = 1;
            });

        silo.Services.AddSingleton<FatalErrorHandler>()
            .AddSingleton<IFatalErrorHandler>(static services => services.GetRequiredService<FatalErrorHandler>())
            .AddSingleton(services => ActivatorUtilities.CreateInstance<ClusterMonitor>(services, redis));
    }
}
