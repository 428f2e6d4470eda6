using System.Net;
using Kelthorn.Protocol;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>Settings for a <see cref="DuelService"/>. By default, it only accepts connections from the same machine.</summary>
public sealed record ServiceOptions
{
    public IPAddress Listen { get; init; } = IPAddress.Loopback;

    /// <summary>Port that clients connect to, or 0 to use any free port. <see cref="DuelService.Port"/> returns the actual port.</summary>
    public int Port { get; init; }

    /// <summary>Redis connection string for sharing rooms between several servers, or null to keep all rooms in this process.</summary>
    public string? Cluster { get; init; }

    /// <summary>Address that other servers use to reach this one.</summary>
    public IPAddress Advertise { get; init; } = IPAddress.Loopback;

    /// <summary>Port that other servers use to reach this one. It is unprotected, so never expose it to the internet.</summary>
    public int ClusterPort { get; init; } = 11111;

    /// <summary>Services in other regions that clients can connect to.</summary>
    public IReadOnlyList<Region> Regions { get; init; } = [];

    /// <summary>
    /// Average number of calls per second above which a connection is slowed down. A search or join counts as <see cref="JoinCost"/> calls.
    /// </summary>
    public int CallsPerSecond { get; init; } = 60;

    /// <summary>Maximum number of calls that a connection can make in a single burst without being slowed down.</summary>
    public int CallBurst { get; init; } = 200;

    /// <summary>
    /// Number of calls that a search or join counts as in the <see cref="CallsPerSecond"/> and <see cref="CallBurst"/> limits.
    /// </summary>
    public int JoinCost { get; init; } = 20;

    /// <summary>Maximum number of simultaneous connections. The actual limit is lower if this process can't open enough files.</summary>
    public int MaxConnections { get; init; } = 20_000;

    /// <summary>Maximum number of simultaneous connections from one IP address.</summary>
    public int PerAddress { get; init; } = 100;

    /// <summary>Proxies that are trusted to report the client's IP address in the X-Forwarded-For header.</summary>
    public IReadOnlyList<IPNetwork> Proxies { get; init; } = [];

    /// <summary>Callback that receives log lines for the server operator. Can be called on any thread.</summary>
    public Action<LogLevel, string>? Log { get; init; }
}
