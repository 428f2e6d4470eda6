using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Kelthorn.Tools.Online;

/// <summary>Stands between a game and the service, and can be torn.</summary>
internal sealed class TornWire : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly ConcurrentDictionary<TcpClient, bool> open = [];
    private readonly Uri service;

    public TornWire(Uri service)
    {
        this.service = service;
        listener.Start();
        _ = Accept();
    }

    public Uri Address => new($"http://{listener.LocalEndpoint}");

    /// <summary>Whatever is on its way is lost. The next connection is a new one.</summary>
    public void Tear()
    {
        foreach (var end in open.Keys) end.Close();
    }

    public void Dispose()
    {
        listener.Dispose();
        Tear();
    }

    private async Task Accept()
    {
        try
        {
            while (true) _ = Join(await listener.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    private async Task Join(TcpClient game)
    {
        using var far = new TcpClient();
        using var near = game;
        (near.NoDelay, far.NoDelay, open[near], open[far]) = (true, true, true, true);
        try
        {
            await far.ConnectAsync(service.Host, service.Port);
            await Task.WhenAny(Pass(near, far), Pass(far, near));
        }
        catch (SocketException) { }
        open.Remove(near, out _);
        open.Remove(far, out _);
    }

    private static async Task Pass(TcpClient from, TcpClient to)
    {
        try { await from.GetStream().CopyToAsync(to.GetStream()); }
        catch (Exception error) when (error is IOException or InvalidOperationException) { }
    }
}
