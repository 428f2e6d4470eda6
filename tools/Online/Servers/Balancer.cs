using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Kelthorn.Tools.Online;

/// <summary>
/// A load balancer that runs inside this tool. It forwards each connection to the next available server. The servers see a different IP
/// address for each connection, as they would for real players.
/// </summary>
internal sealed class Balancer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);

    /// <summary>Both ends of all forwarded connections. The values aren't used.</summary>
    private readonly ConcurrentDictionary<TcpClient, bool> open = [];
    private readonly int[] servers;
    private int next;
    private int guests;

    /// <param name="servers">Local ports of the servers.</param>
    public Balancer(params int[] servers)
    {
        this.servers = servers;
        listener.Start(backlog: 1000);
        _ = Accept();
    }

    public Uri Address => new($"http://{listener.LocalEndpoint}");

    /// <summary>Closes all current connections. Data in transit is lost. Clients can connect again immediately.</summary>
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

        near.NoDelay = true;
        far.NoDelay = true;
        open[near] = true;
        open[far] = true;

        await Task.WhenAny(Pass(near, far), Pass(far, near));
        open.Remove(near, out _);
        open.Remove(far, out _);
    }

    /// <summary>Connects to the next server that is running. Returns null if none of them is.</summary>
    private async Task<TcpClient?> Connect()
    {
        int guest = Interlocked.Increment(ref guests);
        var address = new IPAddress([127, 1, (byte)(guest >> 8), (byte)guest]);
        foreach (int _ in servers)
        {
            var client = new TcpClient(new IPEndPoint(address, 0));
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
