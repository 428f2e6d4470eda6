using System.Net;
using System.Net.Sockets;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelthorn.Server.Tests;

/// <summary>Tests which connections the service accepts and which it closes.</summary>
public sealed class ConnectionLimiterTest
{
    private DuelService service = null!;

    private Uri Address => new($"http://127.0.0.1:{service.Port}");

    [TearDown]
    public ValueTask TearDown() => service.DisposeAsync();

    [Test]
    public async Task ConnectionsThatDoNotSignInAreClosed()
    {
        service = await DuelService.Start(new());
        await using var player = new Player(new FixedServiceFinder(Address));
        await player.SignIn();

        using var silentClient = new TcpClient();
        await silentClient.ConnectAsync(IPAddress.Loopback, service.Port);
        await using var anonymousHub = CreateHub();
        var isHubClosed = new TaskCompletionSource();
        anonymousHub.Closed += _ =>
        {
            isHubClosed.SetResult();
            return Task.CompletedTask;
        };
        await anonymousHub.StartAsync();

        var lastRead = silentClient.GetStream().ReadAsync(new byte[1]).AsTask();
        await Player.WaitUntil(() => lastRead.IsCompleted && isHubClosed.Task.IsCompleted, player);
        await Task.Delay(ConnectionLimiter.SignInTimeout / 2);
        player.Link.Pump();
        Assert.That((await lastRead, player.DisconnectCause), Is.EqualTo((0, (DisconnectReason?)null)));
    }

    [Test]
    public async Task AClientWithTooManyRefusedCallsIsDisconnected()
    {
        service = await DuelService.Start(new());
        await using var hub = CreateHub();
        await hub.StartAsync();
        int refusals = 0;
        for (; hub.State == HubConnectionState.Connected && refusals < 100; refusals++)
            try { await hub.InvokeAsync(nameof(IServiceCalls.Leave), false); }
            catch (Exception error) when (error is HubException or OperationCanceledException or IOException
                or InvalidOperationException or System.Net.WebSockets.WebSocketException) { }
        Assert.That(refusals, Is.LessThan(100));
    }

    /// <summary>Only one connection per address is allowed, and the first client is already connected.</summary>
    /// <param name="proxies">Address range of the trusted proxies.</param>
    /// <param name="first">Client address that the proxy forwards for the first client.</param>
    /// <param name="second">Comma-separated addresses forwarded for the second client, some of which may be forged.</param>
    /// <param name="isAccepted">Whether the second client should be able to connect.</param>
    [TestCase("127.0.0.0/8", "1.1.1.1", "2.2.2.2", true, TestName = "clients behind the same proxy are told apart")]
    [TestCase("127.0.0.0/8", "1.1.1.1", "1.1.1.1", false, TestName = "a client connects twice")]
    [TestCase("127.0.0.0/8", "1.1.1.1", "2.2.2.2, 1.1.1.1", false, TestName = "a client pretends to be a proxy")]
    [TestCase("10.0.0.0/8", "1.1.1.1", "2.2.2.2", false, TestName = "the proxy isn't trusted")]
    public async Task ConnectionsPerAddressAreLimited(string proxies, string first, string second, bool isAccepted)
    {
        service = await DuelService.Start(new() { PerAddress = 1, Proxies = [IPNetwork.Parse(proxies)] });
        await using HubConnection one = CreateHub(first), other = CreateHub(second);
        await one.StartAsync();
        Exception? refusal = null;
        try { await other.StartAsync(); }
        catch (Exception error) { refusal = error; }
        Assert.That(refusal is null, Is.EqualTo(isAccepted), refusal?.Message);
    }

    private HubConnection CreateHub(string? forwardedAddress = null) => new HubConnectionBuilder().WithUrl(new Uri(Address, ServiceAddress.Duels), options =>
    {
        (options.SkipNegotiation, options.Transports) = (true, HttpTransportType.WebSockets);
        if (forwardedAddress is not null) options.Headers["X-Forwarded-For"] = forwardedAddress;
    }).AddMessagePackProtocol().Build();
}
