using Kelthorn.Protocol;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.AspNetCore.SignalR;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>
/// A running duel service, which matches players and relays events between them. Hosted by a dedicated server or by a client.
/// </summary>
public sealed class DuelService : IAsyncDisposable
{
    /// <summary>How long to wait for a clean shutdown before forcing it.</summary>
    private static readonly TimeSpan shutdownTimeout = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Log categories to ignore. Some report every call that is retried after a server dies, or every player who leaves during a call.
    /// Others repeat what is already logged more clearly elsewhere.
    /// </summary>
    private static readonly string[] mutedCategories =
    [
        "Orleans.Messaging",
        "Orleans.Persistence",
        "Orleans.Runtime.GrainCallCancellationManager",
        "Orleans.Runtime.HostedClient",
        "Orleans.Runtime.MembershipService.MembershipTableManager",
        "Polly",
    ];

    private readonly WebApplication application;

    private DuelService(WebApplication application) => this.application = application;

    public int Port => new Uri(application.Urls.First().Replace("[::]", "localhost")).Port;

    /// <summary>Starts a duel service with the given settings.</summary>
    /// <exception cref="IOException">The port is already in use.</exception>
    public static async Task<DuelService> Start(ServiceOptions options)
    {
        var application = Build(options);
        var monitor = application.Services.GetRequiredService<ServiceMonitor>();
        MapRequests(application, options, monitor);
        try
        {
            await application.StartAsync();
            _ = monitor.Run(application.Lifetime.ApplicationStopping);
            return new(application);
        }
        catch
        {
            await application.DisposeAsync();
            throw;
        }
    }

    /// <summary>Waits until this process is asked to stop or a fatal cluster error occurs.</summary>
    /// <returns>
    /// True if this process was asked to stop; false if this server is no longer part of the cluster and must be restarted.
    /// </returns>
    public async Task<bool> WaitForEnd()
    {
        var stopRequest = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        using var registration = application.Lifetime.ApplicationStopping.Register(stopRequest.SetResult);
        var fatalError = application.Services.GetService<FatalErrorHandler>()?.Failure;
        return await Task.WhenAny(stopRequest.Task, fatalError ?? stopRequest.Task) == stopRequest.Task;
    }

    public async ValueTask DisposeAsync()
    {
        using var timeout = new CancellationTokenSource(shutdownTimeout);
        await application.StopAsync(timeout.Token);
        await application.DisposeAsync();
    }

    private static WebApplication Build(ServiceOptions options)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        var journal = new Journal(options.Log);
        builder.Logging.SetMinimumLevel(LogLevel.Warning).AddFilter("Orleans", LogLevel.Error);
        foreach (string category in mutedCategories) builder.Logging.AddFilter(category, LogLevel.None);
        builder.Logging.AddProvider(new JournalLoggerProvider(journal));

        builder.WebHost.UseKestrelCore()
            .UseSockets(static sockets =>
            {
                sockets.IOQueueCount = 0;
                sockets.UnsafePreferInlineScheduling = true;
            })
            .ConfigureKestrel(kestrel =>
            {
                kestrel.Listen(
                    options.Listen, options.Port,
                    port => port.Use(kestrel.ApplicationServices.GetRequiredService<ConnectionLimiter>().LimitConnection));
                kestrel.Limits.KeepAliveTimeout = kestrel.Limits.RequestHeadersTimeout = ConnectionLimiter.SignInTimeout;
            });

        builder.Services.AddRoutingCore()
            .AddSingleton(options)
            .AddSingleton(journal)
            .AddSingleton(TimeProvider.System)
            .AddSingleton<PlayerConnections>()
            .AddSingleton<ConnectionLimiter>()
            .AddSingleton<ServiceMonitor>()
            .AddSingleton<IConnectionListenerFactory>(static services =>
                new LimitedListenerFactory(
                    ActivatorUtilities.CreateInstance<SocketTransportFactory>(services),
                    services.GetRequiredService<ConnectionLimiter>()));

        builder.Services.AddSignalR(hub =>
        {
            hub.MaximumReceiveMessageSize = Limits.EventBytes + 1024;
            // SignalR would send keep-alives to all idle players at the same time. PlayerConnection spreads them out instead.
            hub.KeepAliveInterval = TimeSpan.FromDays(1);
            hub.ClientTimeoutInterval = TimeSpan.FromSeconds(6);
            hub.AddFilter(new CallBudget(options, journal, TimeProvider.System));
        }).AddMessagePackProtocol();

        builder.UseOrleans(silo =>
        {
            if (options.Cluster is { } redis) Cluster.JoinOthers(silo, options, redis);
            else Cluster.StandAlone(silo);
        });
        return builder.Build();
    }

    private static void MapRequests(WebApplication application, ServiceOptions options, ServiceMonitor monitor)
    {
        application.Use(application.Services.GetRequiredService<ConnectionLimiter>().HandleRequest);
        application.UseRouting();
        application.MapHub<DuelHub>(ServiceAddress.Duels);
        application.MapGet(ServiceAddress.Regions, context => context.Response.WriteAsJsonAsync(options.Regions));
        application.MapGet(ServiceAddress.Ping, context =>
        {
            if (!monitor.CanMeet) context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
            return Task.CompletedTask;
        });
    }
}
