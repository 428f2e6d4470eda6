using System.Net;
using System.Net.Sockets;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelthorn.Server.Tests;

/// <summary>Who may stay at a service, and who not.</summary>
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

    /// <summary>One connection is allowed for each address, and a first one is there.</summary>
    [TestCase("127.0.0.0/8", "1.1.1.1", "2.2.2.2", true, TestName = "a proxy's guests are told apart")]
    [TestCase("127.0.0.0/8", "1.1.1.1", "1.1.1.1", false, TestName = "one guest comes twice")]
    [TestCase("127.0.0.0/8", "1.1.1.1", "2.2.2.2, 1.1.1.1", false, TestName = "a guest claims to be a proxy")]
    [TestCase("10.0.0.0/8", "1.1.1.1", "2.2.2.2", false, TestName = "nobody has named this proxy")]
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
