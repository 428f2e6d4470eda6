using System.Net;
using Kelthorn.Multiplayer;
using Kelthorn.Server;
using Microsoft.Extensions.Logging;
using Morvek.Common;

namespace Kelthorn.Desktop;

/// <summary>Lets this game serve others nearby. What that takes is loaded when it happens.</summary>
public sealed class LanHost : ILanHost
{
    /// <summary>More don't fit into a home.</summary>
    private const int MaxConnections = 64;

    /// <summary>One machine can't take all of them.</summary>
    private const int PerAddress = 16;

    private readonly DuelService service;

    private LanHost(DuelService service) => this.service = service;

    public int Port => service.Port;

    /// <param name="isWide">For the whole home network, not only this machine.</param>
    public static async Task<ILanHost> Start(bool isWide) => new LanHost(await DuelService.Start(new()
    {
        Listen = isWide ? IPAddress.Any : IPAddress.Loopback,
        MaxConnections = MaxConnections,
        PerAddress = PerAddress,
        Log = static (level, text) => GameLogger.Log(text, LogChannel.Server, level >= LogLevel.Error ? Engine.LogLevel.Error : Engine.LogLevel.Warning),
    }));

    public ValueTask DisposeAsync() => service.DisposeAsync();
}
