using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>Sends valid and invalid calls to the multiplayer service, as a modified client could.</summary>
/// <param name="service">Address of the service.</param>
/// <param name="seed">Random seed for the calls.</param>
internal sealed class ServiceFuzzer(Uri service, int seed)
{
    /// <summary>Maximum number of calls on each connection, whether valid or invalid.</summary>
    private const int MaxCallsPerConnection = 200;

    /// <summary>First message on each connection. Selects the protocol.</summary>
    private static readonly byte[] handshake = Encoding.UTF8.GetBytes("""{"protocol":"messagepack","version":1}""" + '\x1e');

    private readonly Random random = new(seed);
    private readonly MessagePackHubProtocol protocol = new();
    private int sent;

    /// <summary>Sends the given number of calls. Reconnects whenever the service closes the connection.</summary>
    public async Task Send(int count)
    {
        var records = new RecordFuzzer(random);
        while (sent < count)
        {
            using var socket = new ClientWebSocket();
            var reading = Task.CompletedTask;
            try
            {
                await socket.ConnectAsync(new UriBuilder(service) { Scheme = "ws", Path = ServiceAddress.Duels }.Uri, CancellationToken.None);
                reading = Drain(socket);
                await SendBytes(socket, handshake);
                if (random.Next(10) > 0) await SendBytes(socket, AddLength(CreateSignInCall()));

                for (int i = 0; i < MaxCallsPerConnection && sent < count && socket.State == WebSocketState.Open; i++, sent++)
                {
                    byte[] call = Serialize(CreateRandomCall());
                    byte[] message = random.Next(50) switch
                    {
                        0 => CreateNoise(),
                        < 10 => AddLength(call),
                        _ => AddLength(records.Fuzz(call)),
                    };
                    await SendBytes(socket, message);
                }
            }
            catch (WebSocketException)
            {
                // Count the call that made the service close the connection, or the failed attempt to connect.
                sent++;
            }

            socket.Abort();
            await reading;
        }
    }

    /// <summary>Creates a valid sign-in call for a new player, serialized without its length prefix.</summary>
    private byte[] CreateSignInCall()
    {
        byte[] secret = new byte[Limits.SecretBytes];
        random.NextBytes(secret);
        return Serialize(CreateCall(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1", secret));
    }

    /// <summary>Creates a valid call with random arguments.</summary>
    private InvocationMessage CreateRandomCall()
    {
        string room = $"{random.Next(20):D8}";
        var plan = new RoomPlan(random.Next(2000), random.Next(2000), random.Next(2) == 0 ? null : new(700, 100, "1", 600, 800));
        return random.Next(8) switch
        {
            0 => CreateCall(nameof(IServiceCalls.JoinOrCreate), room, plan),
            1 => CreateCall(nameof(IServiceCalls.JoinRandom), new RoomFilter(600, 800, 0, 300, "1"), plan with { Tags = new(700, 100, "1", 600, 800) }),
            2 => CreateCall(nameof(IServiceCalls.Rejoin), new RoomView(room, true, true, 1, [new(1, "somebody", false)], 0), plan),
            3 => CreateCall(nameof(IServiceCalls.Leave), random.Next(2) == 0),
            4 => CreateCall(nameof(IServiceCalls.Change), true, true, 1000),
            _ => CreateCall(nameof(IServiceCalls.Raise), (byte)1, new byte[random.Next(300)]),
        };
    }

    private InvocationMessage CreateCall(string name, params object?[] arguments) => new($"{sent}", name, arguments);

    /// <summary>Serializes a message without its length prefix.</summary>
    private byte[] Serialize(HubMessage message)
    {
        var bytes = protocol.GetMessageBytes(message).ToArray();

        // The last byte of the prefix is the first one below 128.
        return bytes[(Array.FindIndex(bytes, static value => value < 128) + 1)..];
    }

    /// <summary>Adds the length prefix to a serialized message. Each byte of the prefix holds seven bits.</summary>
    private static byte[] AddLength(byte[] packed)
    {
        List<byte> head = [];
        for (int rest = packed.Length; ; rest >>= 7)
        {
            head.Add((byte)(rest > 127 ? rest & 127 | 128 : rest));
            if (rest <= 127) return [.. head, .. packed];
        }
    }

    private byte[] CreateNoise()
    {
        byte[] noise = new byte[random.Next(2000)];
        random.NextBytes(noise);
        return noise;
    }

    private static Task SendBytes(ClientWebSocket socket, byte[] bytes) => socket
        .SendAsync(bytes, WebSocketMessageType.Binary, endOfMessage: true, CancellationToken.None)
        .WaitAsync(TimeSpan.FromSeconds(10));

    /// <summary>Reads and discards incoming data until the connection ends.</summary>
    private static async Task Drain(ClientWebSocket socket)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(4096);
        try
        {
            while ((await socket.ReceiveAsync(buffer, CancellationToken.None)).MessageType != WebSocketMessageType.Close) { }
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or ObjectDisposedException) { }
        finally { ArrayPool<byte>.Shared.Return(buffer); }
    }
}
