using System.Net;
using System.Net.Sockets;

namespace Kelthorn.Multiplayer;

/// <summary>Finds other games on this machine and in the home network, and has one of them serve all. A player who is alone costs nothing.</summary>
public sealed class HomeLink(Doorbell bell, string version, TimeProvider clock) : IServiceFinder
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(0.5);

    public bool CanMeetOthers => bell.HasHeardOthers;

    public void Greet() => bell.Greet(Ring.HashOf(version, null));

    public async Task<Uri> Find(SignIn request, string? room, Uri? last, CancellationToken stop)
    {
        if (last is not null && await Answers(last, stop)) return last;
        // A friend can be at another machine, anybody else is sought at this one. For players of another version no service starts: they would never meet there.
        var at = await bell.Seek(Ring.HashOf(version, room), isWide: request.Room is not null, stop);
        return new($"http://{at}");
    }

    public ValueTask DisposeAsync() => bell.DisposeAsync();

    private async Task<bool> Answers(Uri service, CancellationToken stop)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await socket.ConnectAsync(IPEndPoint.Parse(service.Authority), stop).AsTask().WaitAsync(patience, clock, stop);
            return true;
        }
        catch (Exception error) when (error is SocketException or TimeoutException) { return false; }
    }
}
