using System.Net;
using Kelthorn.Multiplayer;
using Kelthorn.Server;
using Microsoft.Extensions.Logging;
using Morvek.Common;

namespace Kelthorn.Desktop;

/// <summary>
/// Runs the server for online duels inside this client, so that other clients on the local network can connect to it. The server's
/// libraries are only loaded when it starts.
/// </summary>
public sealed class LanHost : ILanHost
{
    /// <summary>Maximum number of simultaneous connections. This is plenty for a home network.</summary>
    private const int MaxConnections = 64;

    /// <summary>Maximum number of simultaneous connections from one address, so that a single computer can't use up all of them.</summary>
    private const int MaxConnectionsPerAddress = 16;

    private readonly DuelService service;

    private LanHost(DuelService service) => this.service = service;

    public int Port => service.Port;

    /// <summary>Starts the duel server on a free port.</summary>
    /// <param name="isOpenToNetwork">
    /// True to accept connections from the local network, or false to accept only those from this computer.
    /// </param>
    public static async Task<ILanHost> Start(bool isOpenToNetwork) => new LanHost(await DuelService.Start(new()
    {
        Listen = isOpenToNetwork ? IPAddress.Any : IPAddress.Loopback,
        MaxConnections = MaxConnections,
        PerAddress = MaxConnectionsPerAddress,
        Log = static (level, text) => GameLogger.Log(text, LogChannel.Server, level >= LogLevel.Error ? Engine.LogLevel.Error : Engine.LogLevel.Warning),
    }));

    public ValueTask DisposeAsync() => service.DisposeAsync();
}
