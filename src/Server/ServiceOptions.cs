using System.Net;
using Kelthorn.Protocol;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>Settings for a service. The defaults are meant for one that is only used by games on the same machine.</summary>
public sealed record ServiceOptions
{
    public IPAddress Listen { get; init; } = IPAddress.Loopback;

    /// <summary>Port that games connect to, or 0 for any free port. <see cref="DuelService.Port"/> returns the actual one.</summary>
    public int Port { get; init; }

    /// <summary>Redis connection string for sharing rooms between several servers, or null to keep all rooms in this process.</summary>
    public string? Cluster { get; init; }

    /// <summary>Address that other servers use to reach this one.</summary>
    public IPAddress Advertise { get; init; } = IPAddress.Loopback;

    /// <summary>Port that other servers use to reach this one. It is unprotected, so never expose it to the internet.</summary>
    public int ClusterPort { get; init; } = 11111;

    /// <summary>Services in other regions that games can connect to.</summary>
    public IReadOnlyList<Region> Regions { get; init; } = [];

    /// <summary>
    /// Maximum average number of calls per second from one connection. A search or a join counts as <see cref="JoinCost"/> calls.
    /// </summary>
    public int CallsPerSecond { get; init; } = 60;

    /// <summary>Maximum number of calls that one connection can make in a single burst.</summary>
    public int CallBurst { get; init; } = 200;

    /// <summary>How many calls a search or a join counts as.</summary>
    public int JoinCost { get; init; } = 20;

    /// <summary>Maximum number of simultaneous connections. The actual limit is lower if this process can't open enough files.</summary>
    public int MaxConnections { get; init; } = 20_000;

    /// <summary>Maximum number of simultaneous connections from one address.</summary>
    public int PerAddress { get; init; } = 100;

    /// <summary>Proxies that are trusted to report the client's address in the X-Forwarded-For header.</summary>
    public IReadOnlyList<IPNetwork> Proxies { get; init; } = [];

    /// <summary>Receives log lines for the operator. Can be called on any thread.</summary>
    public Action<LogLevel, string>? Log { get; init; }
}
