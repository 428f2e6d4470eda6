using System.Net;
using System.Net.Sockets;
using System.Text;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Test client that attacks a server in several ways without signing in. It connects from an IP address that no player uses.
/// </summary>
internal sealed class HostileClient(int port, CancellationToken cancellation)
{
    /// <summary>Number of server calls to send on each connection in <see cref="CallWithoutSignIn"/>.</summary>
    private const int CallsPerConnection = 200;

    private static readonly IPAddress address = new([127, 0, 0, 66]);

    /// <summary>Delay between new connections in <see cref="HoldConnections"/>.</summary>
    private static readonly TimeSpan connectionInterval = TimeSpan.FromMilliseconds(2);

    /// <summary>HTTP request that switches a connection to the WebSocket protocol.</summary>
    private static readonly byte[] upgradeRequest = Encoding.ASCII.GetBytes(
        $"GET {ServiceAddress.Duels} HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
        + "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");

    /// <summary>HTTP request for the list of supported transports. The game's own clients never send it.</summary>
    private static readonly byte[] negotiationRequest = Encoding.ASCII.GetBytes(
        $"POST {ServiceAddress.Duels}/negotiate?negotiateVersion=1 HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 0\r\n\r\n");

    /// <summary>First message on each WebSocket connection. It selects the message format.</summary>
    private static readonly byte[] handshake = CreateFrame(Encoding.UTF8.GetBytes("""{"protocol":"messagepack","version":1}""" + '\x1e'));

    /// <summary>Message with a server call that only signed-in players may make.</summary>
    private static readonly byte[] callMessage = CreateFrame(
        new MessagePackHubProtocol().GetMessageBytes(new InvocationMessage("1", nameof(IServiceCalls.Raise), [(byte)1, new byte[20]])).ToArray());

    private int connections;
    private int calls;
    private int requests;

    /// <summary>Number of attacks of each kind so far, as part of a sentence for the console output.</summary>
    public string Description => $"{connections} idle connections, {calls} calls without signing in and {requests} negotiation requests";

    /// <summary>Runs all attacks in parallel until they are cancelled.</summary>
    public Task Attack() => Task.WhenAll(HoldConnections(), CallWithoutSignIn(), Negotiate());

    /// <summary>
    /// Keeps opening connections that never sign in, and holds them open until the server closes them. Half of them don't send any data.
    /// </summary>
    private async Task HoldConnections()
    {
        List<Task> attacks = [];
        while (!cancellation.IsCancellationRequested)
        {
            bool sendsHandshake = connections++ % 2 == 0;
            attacks.Add(RunAttack(async socket =>
            {
                if (sendsHandshake) await Send(socket, [.. upgradeRequest, .. handshake]);
                await ReadUntilClosed(socket);
            }));
            await Task.Delay(connectionInterval, CancellationToken.None);
        }
        await Task.WhenAll(attacks);
    }

    /// <summary>Repeatedly connects and floods the server with calls without signing in.</summary>
    private async Task CallWithoutSignIn()
    {
        while (!cancellation.IsCancellationRequested)
        {
            await RunAttack(async socket =>
            {
                await Send(socket, [.. upgradeRequest, .. handshake]);
                var reading = ReadUntilClosed(socket);
                for (int i = 0; i < CallsPerConnection && !reading.IsCompleted; i++, calls++) await Send(socket, callMessage);
            });
        }
    }

    /// <summary>Floods the server with negotiation requests.</summary>
    private async Task Negotiate()
    {
        byte[] answer = new byte[4096];
        while (!cancellation.IsCancellationRequested)
        {
            await RunAttack(async socket =>
            {
                do
                {
                    requests++;
                    await Send(socket, negotiationRequest);
                }
                while (await socket.ReceiveAsync(answer, cancellation) > 0);
            });
        }
    }

    /// <summary>
    /// Opens a connection and runs an attack on it. Doesn't throw if the server closes the connection or the attack is cancelled.
    /// </summary>
    private async Task RunAttack(Func<Socket, Task> attack)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            socket.Bind(new IPEndPoint(address, 0));
            await socket.ConnectAsync(IPAddress.Loopback, port, cancellation);
            await attack(socket);
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException) { }
    }

    /// <summary>Reads and discards data until the server closes the connection.</summary>
    private async Task ReadUntilClosed(Socket socket)
    {
        byte[] buffer = new byte[1024];
        while (await socket.ReceiveAsync(buffer, cancellation) > 0) { }
    }

    private async Task Send(Socket socket, byte[] bytes) => await socket.SendAsync(bytes, cancellation);

    /// <summary>
    /// Wraps a message of up to 125 bytes in a WebSocket frame. Clients must mask their messages, so the frame has an all-zero mask.
    /// </summary>
    private static byte[] CreateFrame(byte[] message) => [0x82, (byte)(0x80 | message.Length), 0, 0, 0, 0, .. message];
}
