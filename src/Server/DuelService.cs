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

/// <summary>A running service, by which players find each other and their games talk. It lives in a server program or in one of the games.</summary>
public sealed class DuelService : IAsyncDisposable
{
    private static readonly TimeSpan farewell = TimeSpan.FromSeconds(1);

    /// <summary>They tell of each call that has to be tried again because a server has died, of each player who left while he was told something, and what others tell better.</summary>
    private static readonly string[] chatters =
    [
        "Orleans.Messaging", "Orleans.Persistence", "Orleans.Runtime.GrainCallCancellationManager", "Orleans.Runtime.HostedClient", "Orleans.Runtime.MembershipService.MembershipTableManager", "Polly",
    ];

    private readonly WebApplication application;

    private DuelService(WebApplication application) => this.application = application;

    public int Port => new Uri(application.Urls.First().Replace("[::]", "localhost")).Port;

    /// <exception cref="IOException">The port is taken.</exception>
    public static async Task<DuelService> Start(ServiceOptions options)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Logging.SetMinimumLevel(LogLevel.Warning).AddFilter("Orleans", LogLevel.Error);
        foreach (string chatter in chatters) builder.Logging.AddFilter(chatter, LogLevel.None);
        var journal = new Journal(options.Log);
        builder.Logging.AddProvider(new ServiceLog(journal));
        builder.WebHost.UseKestrelCore().UseSockets(static sockets => (sockets.IOQueueCount, sockets.UnsafePreferInlineScheduling) = (0, true)).ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(options.Listen, options.Port, port => port.Use(kestrel.ApplicationServices.GetRequiredService<Doorkeeper>().Guard));
            kestrel.Limits.KeepAliveTimeout = kestrel.Limits.RequestHeadersTimeout = Doorkeeper.Patience;
        });
        builder.Services.AddRoutingCore().AddSingleton(options).AddSingleton(journal).AddSingleton(TimeProvider.System).AddSingleton<Gates>().AddSingleton<Doorkeeper>()
            .AddSingleton<Watchman>()
            .AddSingleton<IConnectionListenerFactory>(static services => new Turnstile(ActivatorUtilities.CreateInstance<SocketTransportFactory>(services), services.GetRequiredService<Doorkeeper>()));
        builder.Services.AddSignalR(hub =>
        {
            hub.MaximumReceiveMessageSize = Limits.EventBytes + 1024;
            // These would go to all silent players at the same moment; Gate spreads them.
            hub.KeepAliveInterval = TimeSpan.FromDays(1);
            hub.ClientTimeoutInterval = TimeSpan.FromSeconds(6);
            hub.AddFilter(new CallBudget(options, journal, TimeProvider.System));
        }).AddMessagePackProtocol();
        builder.UseOrleans(silo =>
        {
            if (options.Cluster is { } redis) Cluster.JoinOthers(silo, options, redis);
            else Cluster.StandAlone(silo);
        });

        var application = builder.Build();
        application.Use(application.Services.GetRequiredService<Doorkeeper>().Receive);
        application.UseRouting();
        application.MapHub<DuelHub>(ServiceAddress.Duels);
        application.MapGet(ServiceAddress.Regions, context => context.Response.WriteAsJsonAsync(options.Regions));
        var watchman = application.Services.GetRequiredService<Watchman>();
        application.MapGet(ServiceAddress.Ping, context =>
        {
            if (!watchman.CanMeet) context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
            return Task.CompletedTask;
        });
        try
        {
            await application.StartAsync();
            _ = watchman.Watch(application.Lifetime.ApplicationStopping);
            return new(application);
        }
        catch
        {
            await application.DisposeAsync();
            throw;
        }
    }

    /// <returns>Whether it was told to end; else the other servers have given it up.</returns>
    public async Task<bool> WaitForEnd()
    {
        var told = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        using var end = application.Lifetime.ApplicationStopping.Register(told.SetResult);
        return await Task.WhenAny(told.Task, application.Services.GetService<Verdict>()?.Fallen ?? told.Task) == told.Task;
    }

    public async ValueTask DisposeAsync()
    {
        using var patience = new CancellationTokenSource(farewell);
        await application.StopAsync(patience.Token);
        await application.DisposeAsync();
    }
}
