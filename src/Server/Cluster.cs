using Microsoft.AspNetCore.Connections;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Orleans.Configuration;
using StackExchange.Redis;

namespace Kelthorn.Server;

/// <summary>Where rooms live: in this process alone, or in those of all servers that share a Redis.</summary>
internal static class Cluster
{
    /// <summary>How long the Redis keeps a room whose server has died and to which nobody has come back. A living one is written anew in time.</summary>
    public static readonly TimeSpan RoomExpiry = TimeSpan.FromMinutes(10);

    public static void StandAlone(ISiloBuilder silo)
    {
        silo.UseLocalhostClustering().AddMemoryGrainStorage(RoomGrain.Storage);
        foreach (var listener in silo.Services.Where(static it => it.IsKeyedService && it.ServiceType == typeof(IConnectionListenerFactory)).ToArray())
        {
            silo.Services.Remove(listener);
            silo.Services.AddKeyedSingleton<IConnectionListenerFactory>(listener.ServiceKey, new NoListener());
        }
    }

    public static void JoinOthers(ISiloBuilder silo, ServiceOptions options, string address)
    {
        var redis = ConfigurationOptions.Parse(address);
        silo.Configure<ClusterOptions>(static cluster => cluster.ClusterId = cluster.ServiceId = "kelthorn")
            .UseRedisClustering(clustering => clustering.ConfigurationOptions = redis)
            .AddRedisGrainStorage(RoomGrain.Storage, storage => (storage.ConfigurationOptions, storage.EntryExpiry, storage.DeleteStateOnClear) = (redis, RoomExpiry, true))
            .ConfigureEndpoints(options.Advertise, options.ClusterPort, gatewayPort: 0, listenOnAnyHostAddress: false)
            // A dead server has to be known as such within seconds: until then its rooms are not to be had.
            .Configure<ClusterMembershipOptions>(static members =>
            {
                (members.ProbeTimeout, members.MaxProbeTimeout) = (TimeSpan.FromSeconds(1), TimeSpan.FromSeconds(2));
                (members.NumMissedProbesLimit, members.NumVotesForDeathDeclaration) = (2, 1);
            });
        silo.Services.AddSingleton<Verdict>().AddSingleton<IFatalErrorHandler>(static services => services.GetRequiredService<Verdict>())
            .AddSingleton(services => ActivatorUtilities.CreateInstance<Neighbours>(services, redis));
    }
}
