using System.Net;
using System.Net.Sockets;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>Sees to it that no client takes what all need: connections are counted, by their address too, and whoever doesn't sign in has to go.</summary>
internal sealed class Doorkeeper(ServiceOptions options, Journal journal, TimeProvider clock)
{
    /// <summary>Connections that are being refused at a time.</summary>
    private const int MostRefused = 20;

    /// <summary>Until a connection has to have said who it is.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(5);

    private readonly Lock sync = new();
    private readonly Dictionary<IPAddress, int> guests = [];
    private readonly int most = Math.Min(options.MaxConnections, OpenFiles.ForConnections);
    private int taken, open;

    /// <summary>What is left is for players who come back to their duels.</summary>
    public bool IsFull => Volatile.Read(ref open) >= most * 0.9;

    /// <summary>Until one more connection can be taken, if only to refuse it.</summary>
    public async Task WaitForRoom(CancellationToken stop)
    {
        while (Volatile.Read(ref taken) >= most + MostRefused) await Task.Delay(pause, clock, stop);
        Interlocked.Increment(ref taken);
    }

    /// <summary>Lets a connection in, or not, before it has said anything.</summary>
    public ConnectionDelegate Guard(ConnectionDelegate next) => async connection =>
    {
        bool isTooMuch = Interlocked.Increment(ref open) > most;
        try
        {
            var address = ((IPEndPoint)connection.RemoteEndPoint!).Address;
            if (isTooMuch) journal.Refuse("no room for more connections", address);
            else if (IsProxy(address)) await next(connection);
            else await Admit(address, () => next(connection));
        }
        finally
        {
            Interlocked.Decrement(ref open);
            Interlocked.Decrement(ref taken);
        }
    };

    /// <summary>Games come by WebSockets alone. Every other way to a hub keeps memory for those who ask and go.</summary>
    public async Task Receive(HttpContext context, RequestDelegate next)
    {
        if (!context.Request.Path.StartsWithSegments(ServiceAddress.Duels, out var rest))
        {
            await next(context);
            return;
        }
        if (rest.HasValue || context.Features.Get<IHttpUpgradeFeature>() is not { IsUpgradableRequest: true })
        {
            (context.Response.StatusCode, context.Response.Headers.Connection) = (StatusCodes.Status404NotFound, "close");
            return;
        }
        using var signIn = new CancellationTokenSource(Patience, clock);
        await using var end = signIn.Token.Register(() =>
        {
            journal.Refuse("didn't sign in", context.Connection.RemoteIpAddress);
            context.Abort();
        });
        context.Items[nameof(Doorkeeper)] = signIn;
        if (Guest(context) is not { } guest) await next(context);
        else
        {
            context.Connection.RemoteIpAddress = guest;
            if (!await Admit(guest, () => next(context))) context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
        }
    }

    /// <summary>Who has signed in may stay.</summary>
    public static void Welcome(HubCallerContext player) => ((CancellationTokenSource)player.GetHttpContext()!.Items[nameof(Doorkeeper)]!).CancelAfter(Timeout.InfiniteTimeSpan);

    /// <returns>Whether somebody who has no duel yet may look for one.</returns>
    public bool LetsMeet(HubCallerContext player)
    {
        if (!IsFull) return true;
        journal.Refuse("no room for new duels", player.GetHttpContext()?.Connection.RemoteIpAddress);
        return false;
    }

    /// <returns>Whether there weren't too many from this address already.</returns>
    private async Task<bool> Admit(IPAddress address, Func<Task> let)
    {
        var home = Home(address);
        lock (sync)
        {
            int count = guests.GetValueOrDefault(home);
            if (count >= options.PerAddress)
            {
                journal.Refuse($"{options.PerAddress} connections from one address", address);
                return false;
            }
            guests[home] = count + 1;
        }
        try
        {
            await let();
            return true;
        }
        finally
        {
            lock (sync)
                if (--guests[home] == 0) guests.Remove(home);
        }
    }

    /// <summary>For whom a proxy asks: the last address that it and those before it have added, and that is none of theirs.</summary>
    private IPAddress? Guest(HttpContext context)
    {
        if (!IsProxy(context.Connection.RemoteIpAddress!)) return null;
        foreach (string told in string.Join(',', context.Request.Headers["X-Forwarded-For"].AsEnumerable()).Split(',').Reverse())
        {
            if (!IPEndPoint.TryParse(told.Trim(), out var from)) return null;
            if (!IsProxy(from.Address)) return from.Address;
        }
        return null;
    }

    private bool IsProxy(IPAddress address) => options.Proxies.Any(proxy => proxy.Contains(address));

    /// <summary>With IPv6 a home has not one address but 2^64.</summary>
    private static IPAddress Home(IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetworkV6 && !address.IsIPv4MappedToIPv6 ? new([.. address.GetAddressBytes().AsSpan(0, 8), .. new byte[8]]) : address;
}
