using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR.Protocol;

namespace Kelthorn.Tools.Online;

/// <summary>Talks to a service as a game does, but wrongly.</summary>
internal sealed class ServiceBender(Uri service, int seed)
{
    /// <summary>Right calls and wrong ones that one connection makes at most.</summary>
    private const int CallsOfOne = 200;

    private static readonly byte[] greeting = Encoding.UTF8.GetBytes("""{"protocol":"messagepack","version":1}""" + '\x1e');

    private readonly Random random = new(seed);
    private readonly MessagePackHubProtocol protocol = new();
    private int sent;

    /// <summary>Whoever is thrown out comes back.</summary>
    public async Task Send(int count)
    {
        var records = new RecordBender(random);
        while (sent < count)
        {
            using var socket = new ClientWebSocket();
            var reading = Task.CompletedTask;
            try
            {
                await socket.ConnectAsync(new UriBuilder(service) { Scheme = "ws", Path = ServiceAddress.Duels }.Uri, CancellationToken.None);
                reading = Drain(socket);
                await Say(socket, greeting);
                if (random.Next(10) > 0) await Say(socket, Frame(SignIn()));
                for (int i = 0; i < CallsOfOne && sent < count && socket.State == WebSocketState.Open; i++, sent++)
                {
                    byte[] call = Pack(PickCall());
                    await Say(socket, random.Next(50) switch { 0 => Noise(), < 10 => Frame(call), _ => Frame(records.Bend(call)) });
                }
            }
            catch (WebSocketException) { sent++; }                      // its last word, or it was too slow to be let in
            socket.Abort();
            await reading;
        }
    }

    private byte[] SignIn()
    {
        byte[] secret = new byte[Limits.SecretBytes];
        random.NextBytes(secret);
        return Pack(Call(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1", secret));
    }

    private InvocationMessage PickCall()
    {
        string room = $"{random.Next(20):D8}";
        var plan = new RoomPlan(random.Next(2000), random.Next(2000), random.Next(2) == 0 ? null : new(700, 100, "1", 600, 800));
        return random.Next(8) switch
        {
            0 => Call(nameof(IServiceCalls.JoinOrCreate), room, plan),
            1 => Call(nameof(IServiceCalls.JoinRandom), new RoomFilter(600, 800, 0, 300, "1"), plan with { Tags = new(700, 100, "1", 600, 800) }),
            2 => Call(nameof(IServiceCalls.Rejoin), new RoomView(room, true, true, 1, [new(1, "somebody", false)], 0), plan),
            3 => Call(nameof(IServiceCalls.Leave), random.Next(2) == 0),
            4 => Call(nameof(IServiceCalls.Change), true, true, 1000),
            _ => Call(nameof(IServiceCalls.Raise), (byte)1, new byte[random.Next(300)]),
        };
    }

    private InvocationMessage Call(string name, params object?[] arguments) => new($"{sent}", name, arguments);

    /// <summary>Without the length that comes first.</summary>
    private byte[] Pack(HubMessage message)
    {
        var bytes = protocol.GetMessageBytes(message).ToArray();
        return bytes[(Array.FindIndex(bytes, static value => value < 128) + 1)..];
    }

    private static byte[] Frame(byte[] packed)
    {
        List<byte> head = [];
        for (int rest = packed.Length; ; rest >>= 7)
        {
            head.Add((byte)(rest > 127 ? rest & 127 | 128 : rest));
            if (rest <= 127) return [.. head, .. packed];
        }
    }

    private byte[] Noise()
    {
        byte[] noise = new byte[random.Next(2000)];
        random.NextBytes(noise);
        return noise;
    }

    private static Task Say(ClientWebSocket socket, byte[] bytes) => socket.SendAsync(bytes, WebSocketMessageType.Binary, endOfMessage: true, CancellationToken.None).WaitAsync(TimeSpan.FromSeconds(10));

    private static async Task Drain(ClientWebSocket socket)
    {
        byte[] bin = ArrayPool<byte>.Shared.Rent(4096);
        try
        {
            while ((await socket.ReceiveAsync(bin, CancellationToken.None)).MessageType != WebSocketMessageType.Close) { }
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or ObjectDisposedException) { }
        finally { ArrayPool<byte>.Shared.Return(bin); }
    }
}
