using System.Net;
using Kelthorn.Protocol;
using Microsoft.Extensions.Logging;

namespace Kelthorn.Server;

/// <summary>How a service runs. As it stands here it serves the games of one machine.</summary>
public sealed record ServiceOptions
{
    public IPAddress Listen { get; init; } = IPAddress.Loopback;

    /// <summary>0 for any that is free; <see cref="DuelService.Port"/> tells which.</summary>
    public int Port { get; init; }

    /// <summary>The address of the Redis that several servers share. Without it all is kept in this process.</summary>
    public string? Cluster { get; init; }

    /// <summary>Where the other servers reach this one.</summary>
    public IPAddress Advertise { get; init; } = IPAddress.Loopback;

    /// <summary>On which they do; never open it to the net.</summary>
    public int ClusterPort { get; init; } = 11111;

    /// <summary>The services of other regions that games are told of.</summary>
    public IReadOnlyList<Region> Regions { get; init; } = [];

    /// <summary>What one player may ask a second, and how much of it he can save up. A search or a join counts as <see cref="JoinCost"/>.</summary>
    public int CallsPerSecond { get; init; } = 60;

    public int CallReserve { get; init; } = 200;

    public int JoinCost { get; init; } = 20;

    /// <summary>Connections at a time; more are refused, and fewer are taken if this process may not open so many files.</summary>
    public int MaxConnections { get; init; } = 20_000;

    /// <summary>Connections at a time from one address.</summary>
    public int PerAddress { get; init; } = 100;

    /// <summary>Who is believed when it says for whom it asks.</summary>
    public IReadOnlyList<IPNetwork> Proxies { get; init; } = [];

    /// <summary>Receives what an operator should know, on any thread.</summary>
    public Action<LogLevel, string>? Log { get; init; }
}
