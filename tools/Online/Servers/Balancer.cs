using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Kelthorn.Tools.Online;

/// <summary>
/// One address in front of servers: each connection goes to the next one that takes it, and all can be torn. To the servers each comes from an address of its own, as
/// players do over the internet.
/// </summary>
internal sealed class Balancer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly ConcurrentDictionary<TcpClient, bool> open = [];
    private readonly int[] servers;
    private int next, guests;

    public Balancer(params int[] servers)
    {
        this.servers = servers;
        listener.Start(backlog: 1000);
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
            while (true) _ = Serve(await listener.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    private async Task Serve(TcpClient player)
    {
        using var near = player;
        using var far = await Connect();
        if (far is null) return;
        (near.NoDelay, far.NoDelay, open[near], open[far]) = (true, true, true, true);
        await Task.WhenAny(Pass(near, far), Pass(far, near));
        open.Remove(near, out _);
        open.Remove(far, out _);
    }

    private async Task<TcpClient?> Connect()
    {
        int guest = Interlocked.Increment(ref guests);
        foreach (int _ in servers)
        {
            var client = new TcpClient(new IPEndPoint(new IPAddress([127, 1, (byte)(guest >> 8), (byte)guest]), 0));
            try
            {
                await client.ConnectAsync(IPAddress.Loopback, servers[Interlocked.Increment(ref next) % servers.Length]);
                return client;
            }
            catch (SocketException) { client.Dispose(); }
        }
        return null;
    }

    private static async Task Pass(TcpClient from, TcpClient to)
    {
        try { await from.GetStream().CopyToAsync(to.GetStream()); }
        catch (Exception error) when (error is IOException or InvalidOperationException) { }
    }
}
