using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>Limits what one connection can ask. Who has used up what he saved waits, and nobody else notices. Who is refused again and again has to go.</summary>
internal sealed class CallBudget(ServiceOptions options, Journal journal, TimeProvider clock) : IHubFilter
{
    private const int MostRefusals = 10;

    private static readonly string[] dear = [nameof(IServiceCalls.JoinRandom), nameof(IServiceCalls.JoinOrCreate), nameof(IServiceCalls.Rejoin)];

    public async ValueTask<object?> InvokeMethodAsync(HubInvocationContext invocationContext, Func<HubInvocationContext, ValueTask<object?>> next)
    {
        var purse = (Purse)invocationContext.Context.Items[nameof(CallBudget)]!;
        var wait = Spend(purse, dear.Contains(invocationContext.HubMethodName) ? options.JoinCost : 1);
        if (wait > TimeSpan.Zero) await Task.Delay(wait, clock, invocationContext.Context.ConnectionAborted);
        try { return await next(invocationContext); }
        catch (HubException refusal)
        {
            journal.Refuse(refusal.Message, invocationContext.Context.GetHttpContext()?.Connection.RemoteIpAddress);
            if (++purse.Refusals == MostRefusals) invocationContext.Context.Abort();
            throw;
        }
    }

    public Task OnConnectedAsync(HubLifetimeContext context, Func<HubLifetimeContext, Task> next)
    {
        context.Context.Items[nameof(CallBudget)] = new Purse { Saved = options.CallReserve, Time = clock.GetTimestamp() };
        return next(context);
    }

    /// <summary>The calls of a connection come one after the other, so a debt is paid before the next.</summary>
    /// <returns>How long it takes to earn what is missing.</returns>
    private TimeSpan Spend(Purse purse, int cost)
    {
        long now = clock.GetTimestamp();
        double earned = clock.GetElapsedTime(purse.Time, now).TotalSeconds * options.CallsPerSecond;
        (purse.Saved, purse.Time) = (Math.Min(purse.Saved + earned, options.CallReserve) - cost, now);
        return purse.Saved < 0 ? TimeSpan.FromSeconds(-purse.Saved / options.CallsPerSecond) : TimeSpan.Zero;
    }

    private sealed class Purse
    {
        public double Saved { get; set; }

        public long Time { get; set; }

        public int Refusals { get; set; }
    }
}
