using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>Rate limiter for client calls. Delays calls above the limit, and closes connections after too many refused calls.</summary>
internal sealed class CallBudget(ServiceOptions options, Journal journal, TimeProvider clock) : IHubFilter
{
    /// <summary>Number of refused calls after which a connection is closed.</summary>
    private const int MaxRefusals = 10;

    /// <summary>Calls that cost <see cref="ServiceOptions.JoinCost"/> tokens instead of one.</summary>
    private static readonly string[] expensiveCalls = [nameof(IServiceCalls.JoinRandom), nameof(IServiceCalls.JoinOrCreate), nameof(IServiceCalls.Rejoin)];

    public async ValueTask<object?> InvokeMethodAsync(HubInvocationContext invocationContext, Func<HubInvocationContext, ValueTask<object?>> next)
    {
        var bucket = (TokenBucket)invocationContext.Context.Items[nameof(CallBudget)]!;
        int cost = expensiveCalls.Contains(invocationContext.HubMethodName) ? options.JoinCost : 1;
        var delay = Spend(bucket, cost);
        if (delay > TimeSpan.Zero) await Task.Delay(delay, clock, invocationContext.Context.ConnectionAborted);

        try { return await next(invocationContext); }
        catch (HubException refusal)
        {
            journal.CountRefusal(refusal.Message, invocationContext.Context.GetHttpContext()?.Connection.RemoteIpAddress);
            if (++bucket.Refusals == MaxRefusals) invocationContext.Context.Abort();
            throw;
        }
    }

    public Task OnConnectedAsync(HubLifetimeContext context, Func<HubLifetimeContext, Task> next)
    {
        context.Context.Items[nameof(CallBudget)] = new TokenBucket { Tokens = options.CallBurst, LastRefill = clock.GetTimestamp() };
        return next(context);
    }

    /// <summary>
    /// Deducts the cost of a call, even if there aren't enough tokens. A connection's calls run one at a time, so its next call has to wait
    /// as well.
    /// </summary>
    /// <returns>How long to delay the call until the missing tokens have been refilled.</returns>
    private TimeSpan Spend(TokenBucket bucket, int cost)
    {
        long now = clock.GetTimestamp();
        double refill = clock.GetElapsedTime(bucket.LastRefill, now).TotalSeconds * options.CallsPerSecond;
        bucket.Tokens = Math.Min(bucket.Tokens + refill, options.CallBurst) - cost;
        bucket.LastRefill = now;
        return bucket.Tokens < 0 ? TimeSpan.FromSeconds(-bucket.Tokens / options.CallsPerSecond) : TimeSpan.Zero;
    }

    private sealed class TokenBucket
    {
        /// <summary>Number of tokens left. Most calls cost one. Negative while a call is being delayed.</summary>
        public double Tokens { get; set; }

        /// <summary>Timestamp of the last refill.</summary>
        public long LastRefill { get; set; }

        /// <summary>Number of calls refused on this connection so far.</summary>
        public int Refusals { get; set; }
    }
}
