using Kelthorn.Protocol;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.AspNetCore.SignalR;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Orleans.Configuration;
using StackExchange.Redis;

namespace Kelthorn.Server;

/// <summary>A running service, by which players find each other and their games talk. It lives in a server program or in one of the games.</summary>
public sealed class DuelService : IAsyncDisposable
{
    private static readonly TimeSpan farewell = TimeSpan.FromSeconds(1);

    private readonly WebApplication application;

    private DuelService(WebApplication application) => this.application = application;

    public int Port => new Uri(application.Urls.First().Replace("[::]", "localhost")).Port;

    /// <exception cref="IOException">The port is taken.</exception>
    public static async Task<DuelService> Start(ServiceOptions options)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        // Those tell of each call that has to be tried again because a server has died, and of each player who left while he was told something.
        builder.Logging.SetMinimumLevel(LogLevel.Warning).AddFilter("Orleans", LogLevel.Error)
            .AddFilter("Orleans.Messaging", LogLevel.None).AddFilter("Orleans.Runtime.HostedClient", LogLevel.None).AddFilter("Polly", LogLevel.None);
        if (options.Log is { } log) builder.Logging.AddProvider(new ServiceLog(log));
        builder.WebHost.UseKestrelCore().UseSockets(static sockets => (sockets.IOQueueCount, sockets.UnsafePreferInlineScheduling) = (0, true)).ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(options.Listen, options.Port);
            (kestrel.Limits.MaxConcurrentConnections, kestrel.Limits.MaxConcurrentUpgradedConnections) = (options.MaxConnections * 2L, options.MaxConnections);
        });
        builder.Services.AddRoutingCore().AddSingleton(options).AddSingleton<Gates>().AddSingleton(TimeProvider.System);
        builder.Services.AddSignalR(hub =>
        {
            hub.MaximumReceiveMessageSize = Limits.EventBytes + 1024;
            // These would go to all silent players at the same moment; Gate spreads them.
            hub.KeepAliveInterval = TimeSpan.FromDays(1);
            hub.ClientTimeoutInterval = TimeSpan.FromSeconds(6);
            hub.AddFilter(new CallBudget(options, TimeProvider.System));
        }).AddMessagePackProtocol();
        builder.UseOrleans(silo =>
        {
            if (options.Cluster is { } redis) JoinOthers(silo, options, redis);
            else StandAlone(silo);
        });

        var application = builder.Build();
        application.UseRouting();
        application.MapHub<DuelHub>(ServiceAddress.Duels);
        application.MapGet(ServiceAddress.Regions, context => context.Response.WriteAsJsonAsync(options.Regions));
        application.MapGet(ServiceAddress.Ping, static _ => Task.CompletedTask);
        try
        {
            await application.StartAsync();
            return new(application);
        }
        catch
        {
            await application.DisposeAsync();
            throw;
        }
    }

    public Task WaitForEnd() => application.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        using var patience = new CancellationTokenSource(farewell);
        await application.StopAsync(patience.Token);
        await application.DisposeAsync();
    }

    private static void StandAlone(ISiloBuilder silo)
    {
        silo.UseLocalhostClustering().AddMemoryGrainStorage(RoomGrain.Storage);
        foreach (var listener in silo.Services.Where(static it => it.IsKeyedService && it.ServiceType == typeof(IConnectionListenerFactory)).ToArray())
        {
            silo.Services.Remove(listener);
            silo.Services.AddKeyedSingleton<IConnectionListenerFactory>(listener.ServiceKey, new NoListener());
        }
    }

    private static void JoinOthers(ISiloBuilder silo, ServiceOptions options, string address)
    {
        var redis = ConfigurationOptions.Parse(address);
        silo.Configure<ClusterOptions>(static cluster => cluster.ClusterId = cluster.ServiceId = "kelthorn")
            .UseRedisClustering(clustering => clustering.ConfigurationOptions = redis)
            .AddRedisGrainStorage(RoomGrain.Storage, storage => (storage.ConfigurationOptions, storage.EntryExpiry) = (redis, TimeSpan.FromDays(1)))
            .ConfigureEndpoints(options.Advertise, options.ClusterPort, gatewayPort: 0, listenOnAnyHostAddress: false)
            // A dead server has to be known as such within seconds: until then its rooms are not to be had.
            .Configure<ClusterMembershipOptions>(static members => (members.ProbeTimeout, members.NumMissedProbesLimit, members.NumVotesForDeathDeclaration) = (TimeSpan.FromSeconds(1), 2, 1));
    }
}
