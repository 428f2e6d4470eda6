using System.Net;
using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelthorn.Server.Tests;

/// <summary>Tests a real service with real connections from the same machine.</summary>
public sealed class ServiceTest
{
    private readonly List<Player> players = [];
    private DuelService service = null!;

    private Uri Address => new($"http://127.0.0.1:{service.Port}");

    [SetUp]
    public async Task SetUp() => service = await DuelService.Start(new());

    [TearDown]
    public async Task TearDown()
    {
        foreach (var player in players) await player.DisposeAsync();
        players.Clear();
        await service.DisposeAsync();
    }

    [Test]
    public async Task TwoSimultaneousSearchersMeetAndNobodyElseCanJoin()
    {
        var (a, b, c) = (await ConnectPlayer(), await ConnectPlayer(), await ConnectPlayer());
        a.Link.JoinRandom(Player.Anybody, Player.AnyRoom);
        b.Link.JoinRandom(Player.Anybody, Player.AnyRoom);
        await Player.WaitUntil(() => a.Link.Room?.Players.Length == 2 && b.Link.Room?.Players.Length == 2, a, b);
        Assert.That((a.Link.Room!.Name, a.Link.IsMaster), Is.EqualTo((b.Link.Room!.Name, !b.Link.IsMaster)));

        c.Link.JoinOrCreate(a.Link.Room.Name, Player.AnyRoom);
        await Player.WaitUntil(() => c.Error is not null, c);
        Assert.That(c.Error, Is.EqualTo(JoinError.Closed));

        for (byte i = 0; i < 250; i++) a.Link.Raise(1, [i]);
        c.Link.Raise(1, [1]);
        await Player.WaitUntil(() => b.Events.Count == 250, a, b, c);
        Assert.That(
            (b.Events, c.Events.Count), Is.EqualTo((Enumerable.Range(0, 250).Select(static i => (byte)i).ToList(), 0)),
            "events arrive in order and only reach the other player");
    }

    /// <summary>A search can find a room before its creator has joined it.</summary>
    [Test]
    public async Task EveryoneInACrowdOfSearchersFindsAnOpponent()
    {
        for (int i = 0; i < 10; i++) await Task.WhenAll(Enumerable.Range(0, 10).Select(_ => ConnectPlayer()));
        foreach (var player in players) player.Link.JoinRandom(Player.Anybody, Player.AnyRoom);
        await Player.WaitUntil(() => players.TrueForAll(static it => it.Error is not null || it.Link.Room?.Players.Length == 2), [.. players]);
        Assert.That(players.Select(static it => it.Error), Is.All.Null);
    }

    [TestCase(300, 1000, "1.0")]
    [TestCase(100, 1101, "1.0")]
    [TestCase(100, 1000, "1.1")]
    public async Task UnsuitableOpponentsAreNotMatched(int strength, int rating, string version)
    {
        var (a, b) = (await ConnectPlayer(), await ConnectPlayer());
        a.Link.JoinRandom(new(strength, null, 0, 5000, version), new(60_000, 0, new(strength, rating, version, strength, strength + 100)));
        await Player.WaitUntil(() => a.Link.Room is not null, a);
        b.Link.JoinRandom(Player.Anybody, null);
        await Player.WaitUntil(() => b.Error is not null, b);
        Assert.That(b.Error, Is.EqualTo(JoinError.NoMatch));
    }

    [Test]
    public async Task DisconnectedPlayersCanReturnToTheirSeatsOnANewService()
    {
        var (a, b) = await ConnectFriends();
        int port = service.Port;
        await service.DisposeAsync();
        await Player.WaitUntil(() => a.DisconnectCause is not null && b.DisconnectCause is not null, a, b);
        Assert.That((a.DisconnectCause, b.DisconnectCause), Is.EqualTo((DisconnectReason.TimedOut, DisconnectReason.TimedOut)));

        service = await DuelService.Start(new() { Port = port });
        b.Link.Rejoin();
        await Player.WaitUntil(() => b.Link.Room is not null, b);
        Assert.That(b.Link.Room!.Players.Select(static it => it.IsAway), Is.EqualTo([true, false]), "the service keeps the other player's seat");

        var stranger = await ConnectPlayer();
        stranger.Link.JoinOrCreate("12345678", Player.AnyRoom);
        await Player.WaitUntil(() => stranger.Error is not null, stranger);

        a.Link.Rejoin();
        await Player.WaitUntil(() => b.PresenceChanges.Contains("entered") && a.Link.Room is not null, a, b);
        a.Link.Raise(1, [7]);
        await Player.WaitUntil(() => b.Events.Count == 1, a, b);
    }

    /// <summary>A client repeats its request to rejoin if it doesn't know whether the service has received it.</summary>
    [Test]
    public async Task ReturningTwiceKeepsTheSeat()
    {
        var (a, b) = await ConnectFriends();
        await using var hub = await CreateHub();
        byte[] secret = new byte[Limits.SecretBytes];
        await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1.0", secret);
        var memory = new RoomView("87654321", false, false, 1, [new(1, PublicId.Of(secret), false), new(2, b.Link.UserId, false)], 0);
        for (int i = 0; i < 2; i++)
            Assert.That(
                (await hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.Rejoin), memory, new RoomPlan(10_000, 20_000, null))).Error,
                Is.EqualTo(JoinError.None));

        a.Link.Leave(mayReturn: true);
        await Player.WaitUntil(() => a.Link.State == LinkState.Ready, a, b);
        a.Link.Rejoin();
        a.Link.Rejoin();
        await Player.WaitUntil(() => a.Link.Room is not null && b.PresenceChanges.Contains("entered"), a, b);
        Assert.That((a.Error, b.PresenceChanges), Is.EqualTo(((JoinError?)null, new List<string> { "away", "entered" })));
    }

    /// <summary>
    /// After a crash, the player's client no longer knows about the duel. The friends must be able to meet again with the same code.
    /// </summary>
    /// <param name="friendStays">Whether the friend is still in the duel when the player enters the code again.</param>
    [TestCase(true)]
    [TestCase(false)]
    public async Task FriendsCanMeetAgainWithTheSameCodeAfterACrash(bool friendStays)
    {
        var (a, b) = await ConnectFriends();
        await a.DisposeAsync();
        await Player.WaitUntil(() => b.PresenceChanges.Contains("away") || b.Link.Room!.Players[0].IsAway, b);
        if (!friendStays) await LeaveRoom();

        a = await ConnectPlayer(a.Secret);
        if (friendStays)
        {
            a.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
            await Player.WaitUntil(() => a.Error is not null && b.Link.Room!.Players.Length == 1, a, b);
            Assert.That(a.Error, Is.EqualTo(JoinError.Closed));
            await LeaveRoom();
        }

        foreach (var player in new[] { a, b })
        {
            player.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
            await Player.WaitUntil(() => player.Link.Room is not null, a, b);
        }
        await Player.WaitUntil(() => a.Link.Room!.Players.Length == 2, a, b);

        Task LeaveRoom()
        {
            b.Link.Leave(mayReturn: false);
            return Player.WaitUntil(() => b.Link.State == LinkState.Ready, b);
        }
    }

    [Test]
    public async Task TheOpponentLearnsWhetherAPlayerMayReturn()
    {
        var (a, b) = await ConnectFriends();
        a.Link.Leave(mayReturn: true);
        await Player.WaitUntil(() => b.PresenceChanges.Contains("away") && a.Link.State == LinkState.Ready, a, b);
        a.Link.Rejoin();
        await Player.WaitUntil(() => b.PresenceChanges.Contains("entered") && a.Link.Room is not null, a, b);
        a.Link.Raise(1, [9]);
        await a.DisposeAsync();
        await Player.WaitUntil(() => b.PresenceChanges.Count == 3, b);
        Assert.That(b.Events, Is.EqualTo([9]), "an event sent just before leaving still arrives");
    }

    /// <summary>The game reconnects after a lost connection, so this lets the player try again.</summary>
    [Test]
    public async Task APlayerIsDisconnectedIfTheServiceFailsWhileTheyJoin()
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(static kestrel => kestrel.Listen(IPAddress.Loopback, 0));
        builder.Services.AddRoutingCore().AddSignalR().AddMessagePackProtocol();
        await using var failingService = builder.Build();
        failingService.UseRouting();
        failingService.MapHub<FailingHub>(ServiceAddress.Duels);
        await failingService.StartAsync();

        var player = new Player(new FixedServiceFinder(new(failingService.Urls.First())));
        players.Add(player);
        await player.SignIn();
        player.Link.JoinOrCreate("12345678", Player.AnyRoom);
        await Player.WaitUntil(() => player.DisconnectCause is not null, player);
        Assert.That(player.DisconnectCause, Is.EqualTo(DisconnectReason.TimedOut));
    }

    /// <summary>The service contacts waiting players regularly, so that their clients know it is still running.</summary>
    [Test]
    public async Task AWaitingPlayerHearsFromTheServiceRegularly()
    {
        await using var hub = await CreateHub();
        using var heard = new SemaphoreSlim(0);
        hub.On(nameof(IPlayerCalls.Awake), () => { heard.Release(); });
        await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1.0", new byte[Limits.SecretBytes]);
        for (int i = 0; i < 2; i++) Assert.That(await heard.WaitAsync(TimeSpan.FromSeconds(20)), Is.True);
    }

    [Test]
    public async Task AGameWithAnotherProtocolVersionIsRefused()
    {
        await using var hub = await CreateHub();
        var refused = await Assert.ThrowsAsync<HubException>(() => hub.InvokeAsync<string>(
            nameof(IServiceCalls.SignIn), Limits.ProtocolVersion + 1, "1.0", new byte[Limits.SecretBytes]));
        Assert.That(refused!.Message, Does.Contain(ServiceAddress.WrongVersion));
    }

    /// <summary>A modified client can send anything that the message format allows.</summary>
    [Test]
    public async Task InvalidRequestsAreRefusedAndDoNotAffectOtherPlayers()
    {
        var (a, b) = await ConnectFriends();
        await using var hub = await CreateHub();
        await Assert.ThrowsAsync<HubException>(() => hub.InvokeAsync(nameof(IServiceCalls.Raise), (byte)1, new byte[1]), "not signed in");
        await Assert.ThrowsAsync<HubException>(() => hub.InvokeAsync<string>(
            nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1/0", new byte[Limits.SecretBytes]));
        await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1.0", new byte[Limits.SecretBytes]);

        var plan = Player.AnyRoom;
        string otherRoom = a.Link.Room!.Name;
        (string Call, object?[] Arguments)[] requests =
        [
            (nameof(IServiceCalls.JoinOrCreate), [null, plan]),
            (nameof(IServiceCalls.JoinOrCreate), ["a/b/c/d", plan]),
            (nameof(IServiceCalls.JoinOrCreate), ["12345678", null]),
            (nameof(IServiceCalls.JoinOrCreate), ["12345678", plan with { KeepPlayerMs = int.MaxValue }]),
            (nameof(IServiceCalls.JoinRandom), [Player.Anybody with { Version = new('1', 500) }, null]),
            (nameof(IServiceCalls.JoinRandom), [Player.Anybody, plan with { Tags = null }]),
            (nameof(IServiceCalls.Rejoin), [new RoomView("12345678", false, false, 1, [], 0), plan]),
            (nameof(IServiceCalls.Rejoin), [new RoomView(otherRoom, false, false, 1, [new(1, "somebody", false)], 0), plan]),
        ];
        foreach (var (call, arguments) in requests)
        {
            var answer = await hub.InvokeCoreAsync<JoinAnswer>(call, arguments);
            Assert.That(answer.Error, Is.EqualTo(JoinError.Refused), $"{call} {string.Join(", ", arguments)}");
        }

        var own = new RoomView(otherRoom, false, false, 1, [new(1, PublicId.Of(new byte[Limits.SecretBytes]), false)], 0);
        Assert.That(
            (await hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.Rejoin), own, plan)).Error, Is.EqualTo(JoinError.NotFound),
            "this player has never had a seat in the room");

        a.Link.Raise(1, [1]);
        await Player.WaitUntil(() => b.Events.Count == 1, a, b);
    }

    private async Task<HubConnection> CreateHub()
    {
        var hub = new HubConnectionBuilder()
            .WithUrl(
                new Uri(Address, ServiceAddress.Duels),
                static link => (link.SkipNegotiation, link.Transports) = (true, HttpTransportType.WebSockets))
            .AddMessagePackProtocol()
            .Build();
        await hub.StartAsync();
        return hub;
    }

    private async Task<Player> ConnectPlayer(byte[]? secret = null)
    {
        var player = new Player(new FixedServiceFinder(Address), secret);
        players.Add(player);
        await player.SignIn();
        return player;
    }

    /// <summary>Connects two friends and puts them in the same room.</summary>
    private async Task<(Player First, Player Second)> ConnectFriends()
    {
        var (a, b) = (await ConnectPlayer(), await ConnectPlayer());
        a.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
        await Player.WaitUntil(() => a.Link.Room is not null, a);
        b.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
        await Player.WaitUntil(() => a.Link.Room!.Players.Length == 2 && b.Link.Room is not null, a, b);
        a.PresenceChanges.Clear();
        return (a, b);
    }

    /// <summary>A service that can't save any rooms.</summary>
    private sealed class FailingHub : Hub
    {
        public string SignIn(int protocolVersion, string version, byte[] secret) => Context.ConnectionId;

        public JoinAnswer JoinOrCreate(string name, RoomPlan plan) => throw new HubException($"{Context.ConnectionId} can't join.");
    }
}
