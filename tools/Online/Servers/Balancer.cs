using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Kelthorn.Tools.Online;

/// <summary>
/// In-process load balancer that forwards each connection to the next available server. The servers see a different IP address for each
/// connection, as they would for real players.
/// </summary>
internal sealed class Balancer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);

    /// <summary>Sockets at both ends of all forwarded connections, used as a set. The values are ignored.</summary>
    private readonly ConcurrentDictionary<TcpClient, bool> openSockets = [];
    private readonly int[] serverPorts;
    private int serverCounter;
    private int connectionCount;

    /// <summary>Timestamp from <see cref="Stopwatch"/> until which new connections are refused.</summary>
    private long outageEnd;

    /// <summary>Starts a load balancer on a free local port.</summary>
    /// <param name="serverPorts">Local ports of the servers.</param>
    public Balancer(params int[] serverPorts)
    {
        this.serverPorts = serverPorts;
        listener.Start(backlog: 1000);
        _ = AcceptConnections();
    }

    public Uri Address => new($"http://{listener.LocalEndpoint}");

    /// <summary>Closes all current connections and discards data in transit. Clients can reconnect after the outage.</summary>
    /// <param name="outageSeconds">How long to refuse new connections, in seconds.</param>
    public void CloseConnections(double outageSeconds = 0)
    {
        Volatile.Write(ref outageEnd, Stopwatch.GetTimestamp() + (long)(outageSeconds * Stopwatch.Frequency));
        foreach (var end in openSockets.Keys) end.Close();
    }

    public void Dispose()
    {
        listener.Dispose();
        CloseConnections();
    }

    private async Task AcceptConnections()
    {
        try
        {
            while (true) _ = Forward(await listener.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    private async Task Forward(TcpClient player)
    {
        using var playerSide = player;
        if (Stopwatch.GetTimestamp() < Volatile.Read(ref outageEnd)) return;
        using var serverSide = await ConnectToServer();
        if (serverSide is null) return;

        playerSide.NoDelay = true;
        serverSide.NoDelay = true;
        openSockets[playerSide] = true;
        openSockets[serverSide] = true;

        await Task.WhenAny(CopyData(playerSide, serverSide), CopyData(serverSide, playerSide));
        openSockets.Remove(playerSide, out _);
        openSockets.Remove(serverSide, out _);
    }

    /// <summary>Connects to the next running server. Returns null if no server is running.</summary>
    private async Task<TcpClient?> ConnectToServer()
    {
        int connectionNumber = Interlocked.Increment(ref connectionCount);
        var address = new IPAddress([127, 1, (byte)(connectionNumber >> 8), (byte)connectionNumber]);
        foreach (int _ in serverPorts)
        {
            var client = new TcpClient(new IPEndPoint(address, 0));
            try
            {
                await client.ConnectAsync(IPAddress.Loopback, serverPorts[Interlocked.Increment(ref serverCounter) % serverPorts.Length]);
                return client;
            }
            catch (SocketException) { client.Dispose(); }
        }
        return null;
    }

    private static async Task CopyData(TcpClient from, TcpClient to)
    {
        try { await from.GetStream().CopyToAsync(to.GetStream()); }
        catch (Exception error) when (error is IOException or InvalidOperationException) { }
    }
}
