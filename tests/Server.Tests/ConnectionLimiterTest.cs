using System.Net;
using System.Net.Sockets;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelthorn.Server.Tests;

/// <summary>Tests which connections a service accepts, and which it closes.</summary>
public sealed class ConnectionLimiterTest
{
    private DuelService service = null!;

    private Uri Address => new($"http://127.0.0.1:{service.Port}");

    [TearDown]
    public ValueTask TearDown() => service.DisposeAsync();

    [Test]
    public async Task OnlyWhoSignsInMayStay()
    {
        service = await DuelService.Start(new());
        await using var player = new Player(new FixedServiceFinder(Address));
        await player.SignIn();

        using var silent = new TcpClient();
        await silent.ConnectAsync(IPAddress.Loopback, service.Port);
        await using var nobody = Build();
        var isGone = new TaskCompletionSource();
        nobody.Closed += _ =>
        {
            isGone.SetResult();
            return Task.CompletedTask;
        };
        await nobody.StartAsync();

        var end = silent.GetStream().ReadAsync(new byte[1]).AsTask();
        await Player.Until(() => end.IsCompleted && isGone.Task.IsCompleted, player);
        await Task.Delay(ConnectionLimiter.SignInTimeout / 2);
        player.Link.Pump();
        Assert.That((await end, player.Lost), Is.EqualTo((0, (DisconnectReason?)null)));
    }

    [Test]
    public async Task WhoIsRefusedAgainAndAgainHasToGo()
    {
        service = await DuelService.Start(new());
        await using var hub = Build();
        await hub.StartAsync();
        int refusals = 0;
        for (; hub.State == HubConnectionState.Connected && refusals < 100; refusals++)
            try { await hub.InvokeAsync(nameof(IServiceCalls.Leave), false); }
            catch (Exception error) when (error is HubException or OperationCanceledException or IOException or InvalidOperationException or System.Net.WebSockets.WebSocketException) { }
        Assert.That(refusals, Is.LessThan(100));
    }

    /// <summary>Only one connection per address is allowed, and the first client is already connected.</summary>
    /// <param name="proxies">Address range of the trusted proxies.</param>
    /// <param name="first">Address from which the proxy forwards the first client.</param>
    /// <param name="second">Forwarded addresses of the second client, which may contain forged ones.</param>
    /// <param name="isLetIn">Whether the second client should be able to connect.</param>
    [TestCase("127.0.0.0/8", "1.1.1.1", "2.2.2.2", true, TestName = "clients behind the same proxy are told apart")]
    [TestCase("127.0.0.0/8", "1.1.1.1", "1.1.1.1", false, TestName = "a client connects twice")]
    [TestCase("127.0.0.0/8", "1.1.1.1", "2.2.2.2, 1.1.1.1", false, TestName = "a client pretends to be a proxy")]
    [TestCase("10.0.0.0/8", "1.1.1.1", "2.2.2.2", false, TestName = "the proxy isn't trusted")]
    public async Task EachAddressHasItsShare(string proxies, string first, string second, bool isLetIn)
    {
        service = await DuelService.Start(new() { PerAddress = 1, Proxies = [IPNetwork.Parse(proxies)] });
        await using HubConnection one = Build(first), other = Build(second);
        await one.StartAsync();
        Exception? refusal = null;
        try { await other.StartAsync(); }
        catch (Exception error) { refusal = error; }
        Assert.That(refusal is null, Is.EqualTo(isLetIn), refusal?.Message);
    }

    private HubConnection Build(string? from = null) => new HubConnectionBuilder().WithUrl(new Uri(Address, ServiceAddress.Duels), link =>
    {
        (link.SkipNegotiation, link.Transports) = (true, HttpTransportType.WebSockets);
        if (from is not null) link.Headers["X-Forwarded-For"] = from;
    }).AddMessagePackProtocol().Build();
}
