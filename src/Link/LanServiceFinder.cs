using System.Net;
using System.Net.Sockets;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Service finder for players without a dedicated server. One of the clients on this machine or the local network hosts the duel service,
/// but only once two players can meet.
/// </summary>
public sealed class LanServiceFinder(LanDiscovery discovery, string version, TimeProvider clock) : IServiceFinder
{
    private static readonly TimeSpan connectTimeout = TimeSpan.FromSeconds(0.5);

    public bool CanMeetOthers => discovery.HasHeardOthers;

    public void AnnouncePresence() => discovery.AnnouncePresence(DiscoveryMessage.GetSearchKey(version, null));

    public async Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop)
    {
        if (last is not null && await IsReachable(last, stop)) return last;

        // Friends may be on another machine, but random opponents are only searched for on this one. The key includes the game version, so
        // that no service is started for players who can't meet.
        var address = await discovery.Seek(DiscoveryMessage.GetSearchKey(version, room), isWide: request.Room is not null, stop);
        return new($"http://{address}");
    }

    public ValueTask DisposeAsync() => discovery.DisposeAsync();

    private async Task<bool> IsReachable(Uri service, CancellationToken stop)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await socket.ConnectAsync(IPEndPoint.Parse(service.Authority), stop).AsTask().WaitAsync(connectTimeout, clock, stop);
            return true;
        }
        catch (Exception error) when (error is SocketException or TimeoutException) { return false; }
    }
}
