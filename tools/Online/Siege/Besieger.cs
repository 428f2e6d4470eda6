using System.Net;
using System.Net.Sockets;
using System.Text;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>One client that does a server all the harm that takes no sign-in, from an address of his own.</summary>
internal sealed class Besieger(int port, CancellationToken over)
{
    private const int CallsOfOne = 200;

    private static readonly IPAddress address = new([127, 0, 0, 66]);

    /// <summary>Between two silent connections.</summary>
    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(2);

    private static readonly byte[] upgrade = Encoding.ASCII.GetBytes(
        $"GET {ServiceAddress.Duels} HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");

    private static readonly byte[] negotiation = Encoding.ASCII.GetBytes($"POST {ServiceAddress.Duels}/negotiate?negotiateVersion=1 HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 0\r\n\r\n");

    private static readonly byte[] greeting = Frame(Encoding.UTF8.GetBytes("""{"protocol":"messagepack","version":1}""" + '\x1e'));

    private static readonly byte[] call = Frame(new MessagePackHubProtocol().GetMessageBytes(new InvocationMessage("1", nameof(IServiceCalls.Raise), [(byte)1, new byte[20]])).ToArray());

    private int connections, calls, requests;

    /// <summary>What has been tried so far.</summary>
    public string Deeds => $"{connections} connections without a word, {calls} calls without a sign-in and {requests} requests for what no game needs";

    public Task Attack() => Task.WhenAll(OpenAndWait(), CallAsNobody(), Negotiate());

    /// <summary>Half of them are open sockets, the other half links that never sign in. They are held until the server closes them.</summary>
    private async Task OpenAndWait()
    {
        List<Task> held = [];
        while (!over.IsCancellationRequested)
        {
            bool isLink = connections++ % 2 == 0;
            held.Add(Try(async socket =>
            {
                if (isLink) await Say(socket, [.. upgrade, .. greeting]);
                await Drain(socket);
            }));
            await Task.Delay(pause, CancellationToken.None);
        }
        await Task.WhenAll(held);
    }

    private async Task CallAsNobody()
    {
        while (!over.IsCancellationRequested)
        {
            await Try(async socket =>
            {
                await Say(socket, [.. upgrade, .. greeting]);
                var reading = Drain(socket);
                for (int i = 0; i < CallsOfOne && !reading.IsCompleted; i++, calls++) await Say(socket, call);
            });
        }
    }

    private async Task Negotiate()
    {
        byte[] answer = new byte[4096];
        while (!over.IsCancellationRequested)
        {
            await Try(async socket =>
            {
                do
                {
                    requests++;
                    await Say(socket, negotiation);
                }
                while (await socket.ReceiveAsync(answer, over) > 0);
            });
        }
    }

    /// <summary>Whatever the server does against it ends only this connection.</summary>
    private async Task Try(Func<Socket, Task> deed)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            socket.Bind(new IPEndPoint(address, 0));
            await socket.ConnectAsync(IPAddress.Loopback, port, over);
            await deed(socket);
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException) { }
    }

    private async Task Drain(Socket socket)
    {
        byte[] bin = new byte[1024];
        while (await socket.ReceiveAsync(bin, over) > 0) { }
    }

    private async Task Say(Socket socket, byte[] bytes) => await socket.SendAsync(bytes, over);

    /// <summary>A short message as a client has to wrap it for a WebSocket, with a mask of zeros.</summary>
    private static byte[] Frame(byte[] message) => [0x82, (byte)(0x80 | message.Length), 0, 0, 0, 0, .. message];
}
