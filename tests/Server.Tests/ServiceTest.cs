using Kelthorn.Multiplayer;
using Kelthorn.Protocol;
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
    public async Task TwoWhoSearchAtTheSameMomentMeetAndNobodyElseComesIn()
    {
        var (a, b, c) = (await Come(), await Come(), await Come());
        a.Link.JoinRandom(Player.Anybody, Player.AnyRoom);
        b.Link.JoinRandom(Player.Anybody, Player.AnyRoom);
        await Player.Until(() => a.Link.Room?.Players.Length == 2 && b.Link.Room?.Players.Length == 2, a, b);
        Assert.That((a.Link.Room!.Name, a.Link.IsMaster), Is.EqualTo((b.Link.Room!.Name, !b.Link.IsMaster)));

        c.Link.JoinOrCreate(a.Link.Room.Name, Player.AnyRoom);
        await Player.Until(() => c.Error is not null, c);
        Assert.That(c.Error, Is.EqualTo(JoinError.Closed));

        for (byte i = 0; i < 250; i++) a.Link.Raise(1, [i]);
        c.Link.Raise(1, [1]);
        await Player.Until(() => b.Events.Count == 250, a, b, c);
        Assert.That((b.Events, c.Events.Count), Is.EqualTo((Enumerable.Range(0, 250).Select(static i => (byte)i).ToList(), 0)), "events arrive in order and only reach the other player");
    }

    /// <summary>A search can find a room before its creator has joined it.</summary>
    [Test]
    public async Task InACrowdThatSearchesAtTheSameMomentEverybodyMeetsSomebody()
    {
        for (int i = 0; i < 10; i++) await Task.WhenAll(Enumerable.Range(0, 10).Select(_ => Come()));
        foreach (var player in players) player.Link.JoinRandom(Player.Anybody, Player.AnyRoom);
        await Player.Until(() => players.TrueForAll(static it => it.Error is not null || it.Link.Room?.Players.Length == 2), [.. players]);
        Assert.That(players.Select(static it => it.Error), Is.All.Null);
    }

    [TestCase(300, 1000, "1.0")]
    [TestCase(100, 1101, "1.0")]
    [TestCase(100, 1000, "1.1")]
    public async Task WhoDoesNotSuitIsNotMet(int low, int rating, string version)
    {
        var (a, b) = (await Come(), await Come());
        a.Link.JoinRandom(new(low, null, 0, 5000, version), new(60_000, 0, new(low, rating, version, low, low + 100)));
        await Player.Until(() => a.Link.Room is not null, a);
        b.Link.JoinRandom(Player.Anybody, null);
        await Player.Until(() => b.Error is not null, b);
        Assert.That(b.Error, Is.EqualTo(JoinError.NoMatch));
    }

    [Test]
    public async Task WhoDroppedComesBackToHisSeatAlsoToAnotherService()
    {
        var (a, b) = await Pair();
        int port = service.Port;
        await service.DisposeAsync();
        await Player.Until(() => a.Lost is not null && b.Lost is not null, a, b);
        Assert.That((a.Lost, b.Lost), Is.EqualTo((DisconnectReason.TimedOut, DisconnectReason.TimedOut)));

        service = await DuelService.Start(new() { Port = port });
        b.Link.Rejoin();
        await Player.Until(() => b.Link.Room is not null, b);
        Assert.That(b.Link.Room!.Players.Select(static it => it.IsAway), Is.EqualTo([true, false]), "the service keeps the other player's seat");

        var stranger = await Come();
        stranger.Link.JoinOrCreate("12345678", Player.AnyRoom);
        await Player.Until(() => stranger.Error is not null, stranger);

        a.Link.Rejoin();
        await Player.Until(() => b.Heard.Contains("entered") && a.Link.Room is not null, a, b);
        a.Link.Raise(1, [7]);
        await Player.Until(() => b.Events.Count == 1, a, b);
    }

    /// <summary>A game repeats its request if it doesn't know whether the service has received it.</summary>
    [Test]
    public async Task WhoComesBackTwiceKeepsHisSeat()
    {
        var (a, b) = await Pair();
        await using var hub = await Connect();
        byte[] secret = new byte[Limits.SecretBytes];
        await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1.0", secret);
        var memory = new RoomView("87654321", false, false, 1, [new(1, PublicId.Of(secret), false), new(2, b.Link.UserId, false)], 0);
        for (int i = 0; i < 2; i++)
            Assert.That((await hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.Rejoin), memory, new RoomPlan(10_000, 20_000, null))).Error, Is.EqualTo(JoinError.None));

        a.Link.Leave(mayReturn: true);
        await Player.Until(() => a.Link.State == LinkState.Ready, a, b);
        a.Link.Rejoin();
        a.Link.Rejoin();
        await Player.Until(() => a.Link.Room is not null && b.Heard.Contains("entered"), a, b);
        Assert.That((a.Error, b.Heard), Is.EqualTo(((JoinError?)null, new List<string> { "away", "entered" })));
    }

    /// <summary>After a crash, a game no longer knows about its duel. The friends must be able to meet again with the same code.</summary>
    /// <param name="friendStays">Whether the friend is still in the duel when the player enters the code again.</param>
    [TestCase(true)]
    [TestCase(false)]
    public async Task WhoAsksAnewForTheRoomOfHisDuelDoesNotGetItsSeat(bool friendStays)
    {
        var (a, b) = await Pair();
        await a.DisposeAsync();
        await Player.Until(() => b.Heard.Contains("away") || b.Link.Room!.Players[0].IsAway, b);
        if (!friendStays) await GoBack();

        a = await Come(a.Secret);
        if (friendStays)
        {
            a.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
            await Player.Until(() => a.Error is not null && b.Link.Room!.Players.Length == 1, a, b);
            Assert.That(a.Error, Is.EqualTo(JoinError.Closed));
            await GoBack();
        }

        foreach (var player in new[] { a, b })
        {
            player.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
            await Player.Until(() => player.Link.Room is not null, a, b);
        }
        await Player.Until(() => a.Link.Room!.Players.Length == 2, a, b);

        Task GoBack()
        {
            b.Link.Leave(mayReturn: false);
            return Player.Until(() => b.Link.State == LinkState.Ready, b);
        }
    }

    [Test]
    public async Task OthersHearWhetherAPlayerMayComeBack()
    {
        var (a, b) = await Pair();
        a.Link.Leave(mayReturn: true);
        await Player.Until(() => b.Heard.Contains("away") && a.Link.State == LinkState.Ready, a, b);
        a.Link.Rejoin();
        await Player.Until(() => b.Heard.Contains("entered") && a.Link.Room is not null, a, b);
        a.Link.Raise(1, [9]);
        await a.DisposeAsync();
        await Player.Until(() => b.Heard.Count == 3, b);
        Assert.That(b.Events, Is.EqualTo([9]), "an event sent just before leaving still arrives");
    }

    /// <summary>The service contacts waiting players regularly, so that their games don't consider it dead.</summary>
    [Test]
    public async Task WhoWaitsForAFriendHearsThatTheServiceLives()
    {
        await using var hub = await Connect();
        using var heard = new SemaphoreSlim(0);
        hub.On(nameof(IPlayerCalls.Awake), () => { heard.Release(); });
        await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1.0", new byte[Limits.SecretBytes]);
        for (int i = 0; i < 2; i++) Assert.That(await heard.WaitAsync(TimeSpan.FromSeconds(20)), Is.True);
    }

    [Test]
    public async Task AGameOfAnotherProtocolIsTurnedAway()
    {
        await using var hub = await Connect();
        var refused = await Assert.ThrowsAsync<HubException>(() => hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion + 1, "1.0", new byte[Limits.SecretBytes]));
        Assert.That(refused!.Message, Does.Contain(ServiceAddress.WrongVersion));
    }

    /// <summary>A modified game can send anything that the message format allows.</summary>
    [Test]
    public async Task WhatIsNoRequestIsRefusedAndHurtsNobody()
    {
        var (a, b) = await Pair();
        await using var hub = await Connect();
        await Assert.ThrowsAsync<HubException>(() => hub.InvokeAsync(nameof(IServiceCalls.Raise), (byte)1, new byte[1]), "not signed in");
        await Assert.ThrowsAsync<HubException>(() => hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1/0", new byte[Limits.SecretBytes]));
        await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, "1.0", new byte[Limits.SecretBytes]);

        var plan = Player.AnyRoom;
        string foreign = a.Link.Room!.Name;
        (string Call, object?[] Arguments)[] requests =
        [
            (nameof(IServiceCalls.JoinOrCreate), [null, plan]),
            (nameof(IServiceCalls.JoinOrCreate), ["a/b/c/d", plan]),
            (nameof(IServiceCalls.JoinOrCreate), ["12345678", null]),
            (nameof(IServiceCalls.JoinOrCreate), ["12345678", plan with { KeepPlayerMs = int.MaxValue }]),
            (nameof(IServiceCalls.JoinRandom), [Player.Anybody with { Version = new('1', 500) }, null]),
            (nameof(IServiceCalls.JoinRandom), [Player.Anybody, plan with { Tags = null }]),
            (nameof(IServiceCalls.Rejoin), [new RoomView("12345678", false, false, 1, [], 0), plan]),
            (nameof(IServiceCalls.Rejoin), [new RoomView(foreign, false, false, 1, [new(1, "somebody", false)], 0), plan]),
        ];
        foreach (var (call, arguments) in requests)
        {
            var answer = await hub.InvokeCoreAsync<JoinAnswer>(call, arguments);
            Assert.That(answer.Error, Is.EqualTo(JoinError.Refused), $"{call} {string.Join(", ", arguments)}");
        }

        var own = new RoomView(foreign, false, false, 1, [new(1, PublicId.Of(new byte[Limits.SecretBytes]), false)], 0);
        Assert.That((await hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.Rejoin), own, plan)).Error, Is.EqualTo(JoinError.NotFound), "this player has never had a seat in the room");

        a.Link.Raise(1, [1]);
        await Player.Until(() => b.Events.Count == 1, a, b);
    }

    private async Task<HubConnection> Connect()
    {
        var hub = new HubConnectionBuilder().WithUrl(new Uri(Address, ServiceAddress.Duels), static link => (link.SkipNegotiation, link.Transports) = (true, HttpTransportType.WebSockets)).AddMessagePackProtocol().Build();
        await hub.StartAsync();
        return hub;
    }

    private async Task<Player> Come(byte[]? secret = null)
    {
        var player = new Player(new FixedServiceFinder(Address), secret);
        players.Add(player);
        await player.SignIn();
        return player;
    }

    /// <summary>Connects two friends and puts them in the same room.</summary>
    private async Task<(Player First, Player Second)> Pair()
    {
        var (a, b) = (await Come(), await Come());
        a.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
        await Player.Until(() => a.Link.Room is not null, a);
        b.Link.JoinOrCreate("12345678", new(10_000, 20_000, null));
        await Player.Until(() => a.Link.Room!.Players.Length == 2 && b.Link.Room is not null, a, b);
        a.Heard.Clear();
        return (a, b);
    }
}
