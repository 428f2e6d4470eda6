using System.Net;
using System.Net.Sockets;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>
/// Limits the number of connections, in total and per address, and closes connections that don't sign in promptly. This keeps a single
/// client from using up the server's resources.
/// </summary>
internal sealed class ConnectionLimiter(ServiceOptions options, Journal journal, TimeProvider clock)
{
    /// <summary>Maximum number of excess connections that can be open at the same time while they are being refused.</summary>
    private const int MaxPendingRefusals = 20;

    /// <summary>
    /// Fraction of the connection limit at which new duels are refused. The rest is reserved for players who are returning to their duels.
    /// </summary>
    private const double NewPlayerFraction = 0.9;

    /// <summary>Time limit for signing in on a new connection.</summary>
    public static readonly TimeSpan SignInTimeout = TimeSpan.FromSeconds(5);

    private static readonly TimeSpan capacityCheckInterval = TimeSpan.FromMilliseconds(5);

    private readonly Lock sync = new();

    /// <summary>Number of open connections, keyed by client address. IPv6 addresses are grouped by <see cref="GetNetwork"/>.</summary>
    private readonly Dictionary<IPAddress, int> connectionCounts = [];

    private readonly int maxConnections = Math.Min(options.MaxConnections, FileDescriptorLimit.MaxConnections);

    /// <summary>Number of open connections, plus slots reserved for those that are about to be accepted.</summary>
    private int reservedCount;

    private int openCount;

    /// <summary>Whether there are too many connections to accept new duels. Players can still return to their current duels.</summary>
    public bool IsFull => Volatile.Read(ref openCount) >= maxConnections * NewPlayerFraction;

    /// <summary>Waits until the server can accept another connection, even if only to refuse it, and reserves a slot for it.</summary>
    public async Task WaitForCapacity(CancellationToken stop)
    {
        while (Volatile.Read(ref reservedCount) >= maxConnections + MaxPendingRefusals) await Task.Delay(capacityCheckInterval, clock, stop);
        Interlocked.Increment(ref reservedCount);
    }

    /// <summary>Connection middleware that accepts or refuses a connection before reading anything from it.</summary>
    public ConnectionDelegate LimitConnection(ConnectionDelegate next) => async connection =>
    {
        bool isAboveLimit = Interlocked.Increment(ref openCount) > maxConnections;
        try
        {
            var address = ((IPEndPoint)connection.RemoteEndPoint!).Address;
            if (isAboveLimit) journal.CountRefusal("no room for more connections", address);
            else if (IsProxy(address)) await next(connection);
            else await RunWithinLimit(address, () => next(connection));
        }
        finally
        {
            Interlocked.Decrement(ref openCount);
            Interlocked.Decrement(ref reservedCount);
        }
    };

    /// <summary>
    /// Request middleware that only lets WebSocket connections through to the hub, and closes those that don't sign in. With SignalR's
    /// other transports, clients could use up memory by connecting and leaving repeatedly.
    /// </summary>
    public async Task HandleRequest(HttpContext context, RequestDelegate next)
    {
        if (!context.Request.Path.StartsWithSegments(ServiceAddress.Duels, out var rest))
        {
            await next(context);
            return;
        }

        bool isWebSocket = !rest.HasValue && context.Features.Get<IHttpUpgradeFeature>() is { IsUpgradableRequest: true };
        if (!isWebSocket)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            context.Response.Headers.Connection = "close";
            return;
        }

        using var signInTimer = new CancellationTokenSource(SignInTimeout, clock);
        await using var registration = signInTimer.Token.Register(() =>
        {
            journal.CountRefusal("didn't sign in", context.Connection.RemoteIpAddress);
            context.Abort();
        });
        context.Items[nameof(ConnectionLimiter)] = signInTimer;

        if (GetForwardedAddress(context) is not { } client)
        {
            await next(context);
            return;
        }
        context.Connection.RemoteIpAddress = client;
        bool isAllowed = await RunWithinLimit(client, () => next(context));
        if (!isAllowed) context.Response.StatusCode = StatusCodes.Status503ServiceUnavailable;
    }

    /// <summary>Stops the timer that closes the connection if the player doesn't sign in.</summary>
    public static void OnSignedIn(HubCallerContext player)
    {
        var signInTimer = (CancellationTokenSource)player.GetHttpContext()!.Items[nameof(ConnectionLimiter)]!;
        signInTimer.CancelAfter(Timeout.InfiniteTimeSpan);
    }

    /// <summary>Returns whether a player can join a new duel. If not, also counts the refusal for the log.</summary>
    public bool AllowsNewDuel(HubCallerContext player)
    {
        if (!IsFull) return true;
        journal.CountRefusal("no room for new duels", player.GetHttpContext()?.Connection.RemoteIpAddress);
        return false;
    }

    /// <summary>Serves a connection until it closes, unless there are too many from the same address.</summary>
    /// <returns>Whether the connection was served.</returns>
    private async Task<bool> RunWithinLimit(IPAddress address, Func<Task> serve)
    {
        var network = GetNetwork(address);
        lock (sync)
        {
            int count = connectionCounts.GetValueOrDefault(network);
            if (count >= options.PerAddress)
            {
                journal.CountRefusal($"more than {options.PerAddress} connections from one address", address);
                return false;
            }
            connectionCounts[network] = count + 1;
        }

        try
        {
            await serve();
            return true;
        }
        finally
        {
            lock (sync)
                if (--connectionCounts[network] == 0) connectionCounts.Remove(network);
        }
    }

    /// <summary>
    /// Returns the client's address if the request came through a trusted proxy, otherwise null. This is the rightmost forwarded address
    /// that doesn't belong to a proxy, because clients can forge the addresses to the left of it.
    /// </summary>
    private IPAddress? GetForwardedAddress(HttpContext context)
    {
        if (!IsProxy(context.Connection.RemoteIpAddress!)) return null;

        string forwarded = string.Join(',', context.Request.Headers["X-Forwarded-For"].AsEnumerable());
        foreach (string entry in forwarded.Split(',').Reverse())
        {
            if (!IPEndPoint.TryParse(entry.Trim(), out var client)) return null;
            if (!IsProxy(client.Address)) return client.Address;
        }
        return null;
    }

    private bool IsProxy(IPAddress address) => options.Proxies.Any(proxy => proxy.Contains(address));

    /// <summary>
    /// Returns the address under which a client's connections are counted. For IPv6, only the first 64 bits are kept, because a single
    /// household can use all 2^64 addresses that share them.
    /// </summary>
    private static IPAddress GetNetwork(IPAddress address)
    {
        bool isIPv6 = address.AddressFamily == AddressFamily.InterNetworkV6 && !address.IsIPv4MappedToIPv6;
        return isIPv6 ? new([.. address.GetAddressBytes().AsSpan(0, 8), .. new byte[8]]) : address;
    }
}
