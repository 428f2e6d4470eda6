using System.Threading.RateLimiting;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>Every call costs its connection a token. Who has none left waits, and nobody else notices.</summary>
public sealed class CallBudget(ServiceOptions options) : IHubFilter
{
    /// <summary>Tokens come in so many portions a second.</summary>
    private const int Portions = 10;

    private static readonly string[] dear = [nameof(IServiceCalls.JoinRandom), nameof(IServiceCalls.JoinOrCreate), nameof(IServiceCalls.Rejoin)];

    public async ValueTask<object?> InvokeMethodAsync(HubInvocationContext invocationContext, Func<HubInvocationContext, ValueTask<object?>> next)
    {
        int cost = dear.Contains(invocationContext.HubMethodName) ? options.JoinCost : 1;
        using var _ = await Of(invocationContext.Context).AcquireAsync(cost, invocationContext.Context.ConnectionAborted);
        return await next(invocationContext);
    }

    public Task OnConnectedAsync(HubLifetimeContext context, Func<HubLifetimeContext, Task> next)
    {
        context.Context.Items[nameof(CallBudget)] = new TokenBucketRateLimiter(new()
        {
            TokenLimit = options.CallReserve,
            TokensPerPeriod = Math.Max(options.CallsPerSecond / Portions, 1),
            ReplenishmentPeriod = TimeSpan.FromSeconds(1) / Portions,
            QueueLimit = options.CallReserve,
        });
        return next(context);
    }

    public Task OnDisconnectedAsync(HubLifetimeContext context, Exception? exception, Func<HubLifetimeContext, Exception?, Task> next)
    {
        Of(context.Context).Dispose();
        return next(context, exception);
    }

    private static RateLimiter Of(HubCallerContext connection) => (RateLimiter)connection.Items[nameof(CallBudget)]!;
}
