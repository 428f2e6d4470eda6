using System.Net;
using System.Net.Sockets;
using Kelthorn.Multiplayer;

namespace Kelthorn.Server.Tests;

/// <summary>Games without a service on the net.</summary>
public sealed class LanDiscoveryTest
{
    private readonly List<Player> players = [];
    private int port, services;
    private TimeSpan startTime;

    [SetUp]
    public void SetUp()
    {
        using var free = new UdpClient(0);
        (port, services, startTime) = (((IPEndPoint)free.Client.LocalEndPoint!).Port, 0, default);
    }

    [TearDown]
    public async Task TearDown()
    {
        foreach (var player in players) await player.DisposeAsync();
        players.Clear();
    }

    [TestCase(null)]
    [TestCase("12345678")]
    public async Task OnlyWhoSeekTheSameMeet(string? room)
    {
        var (a, b, c) = (Open(), Open(), Open());
        a.Link.Connect(new("1.0", Room: room));
        c.Link.Connect(new("1.0", Room: "87654321"));
        await Task.Delay(1500);
        Assert.That((a.Link.State, services), Is.EqualTo((LinkState.Connecting, 0)), "a lonely search starts nothing");

        b.Link.Connect(new("1.0", Room: room));
        await Player.Until(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, a, b, c);
        Assert.That((services, c.Link.State), Is.EqualTo((1, LinkState.Connecting)));
        Assert.That(a.Link.CanMeetOthers && b.Link.CanMeetOthers);
    }

    [Test]
    public async Task WhoSeekAtTheSameMomentKnowOfEachOtherBeforeThereIsAService()
    {
        startTime = TimeSpan.FromSeconds(2);
        var (a, b) = (Open(), Open());
        a.Link.Connect(new("1.0"));
        b.Link.Connect(new("1.0"));
        await Player.Until(() => a.Link.CanMeetOthers && b.Link.CanMeetOthers, a, b);
        Assert.That((a.Link.State, b.Link.State), Is.EqualTo((LinkState.Connecting, LinkState.Connecting)));
    }

    /// <summary>Whoever searches first would have a bot otherwise, also if the service takes its time.</summary>
    [Test]
    public async Task GamesKnowOfEachOtherBeforeAnybodySeeks()
    {
        var (a, b) = (Open(), Open());
        a.Link.AnnouncePresence();
        await Task.Delay(1000);
        Assert.That((a.Link.CanMeetOthers, services), Is.EqualTo((false, 0)));
        b.Link.AnnouncePresence();
        await Player.Until(() => a.Link.CanMeetOthers && b.Link.CanMeetOthers && services == 1, a, b);
        Assert.That((a.Link.State, b.Link.State), Is.EqualTo((LinkState.Offline, LinkState.Offline)));
        b.Link.Connect(new("1.0"));
        await Player.Until(() => b.Link.State == LinkState.Ready, a, b);
    }

    /// <summary>Strangers stay at their own machine; a friend is found at the other one, also by a game that doesn't have the port there.</summary>
    [Test]
    public async Task FriendsMeetFromOneMachineToAnother()
    {
        LanAddresses here = Machine(1, other: 2), there = Machine(2, other: 1);
        var (first, a, b) = (Open(here), Open(here), Open(there));
        first.Link.Connect(new("1.0"));
        b.Link.Connect(new("1.0"));
        await Task.Delay(1500);
        Assert.That((first.Link.State, b.Link.State), Is.EqualTo((LinkState.Connecting, LinkState.Connecting)));

        b.Link.Disconnect();
        await Player.Until(() => b.Link.State == LinkState.Offline, b);
        a.Link.Connect(new("1.0", Room: "12345678"));
        b.Link.Connect(new("1.0", Room: "12345678"));
        await Player.Until(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, first, a, b);
    }

    /// <summary>One that says it seeks a friend, and means anybody.</summary>
    [Test]
    public async Task AChangedGameAtAnotherMachineGetsIntoNoDuel()
    {
        var here = Machine(1, other: 2);
        var (a, friend) = (Open(here), Open(here));
        a.Link.Connect(new("1.0"));
        friend.Link.Connect(new("1.0", Room: "12345678"));                          // from now on other machines are heard
        using var changed = new UdpClient(new IPEndPoint(Machine(2, other: 1).Loopback, 0));
        byte[] message = new DiscoveryMessage(DiscoveryMessageKind.SeekFriend, ulong.MaxValue, DiscoveryMessage.GetSearchKey("1.0", null), 0).Write();
        for (int i = 0; i < 10; i++)
        {
            await changed.SendAsync(message, new IPEndPoint(here.Loopback, port));
            await Task.Delay(200);
        }
        Assert.That((services, a.Link.State), Is.EqualTo((0, LinkState.Connecting)));
    }

    /// <summary>Else both games serve, and when the two use the code again each waits at his own.</summary>
    [Test]
    public async Task WhoCorrectsHisCodeLeavesItToTheOtherMachineToServe()
    {
        var here = Machine(1, other: 2);
        var a = Open(here);
        using var friend = new UdpClient(new IPEndPoint(Machine(2, other: 1).Loopback, 0));
        byte[] message = new DiscoveryMessage(DiscoveryMessageKind.SeekFriend, 0, DiscoveryMessage.GetSearchKey("1.0", "12345678"), 0).Write();
        a.Link.Connect(new("1.0", Room: "12345679"));
        await SendFor(seconds: 11);
        a.Link.Disconnect();
        await Player.Until(() => a.Link.State == LinkState.Offline, a);
        a.Link.Connect(new("1.0", Room: "12345678"));
        await SendFor(seconds: 3);
        Assert.That((services, a.Link.State), Is.EqualTo((0, LinkState.Connecting)));

        async Task SendFor(int seconds)
        {
            for (int i = 0; i < seconds * 5; i++)
            {
                await friend.SendAsync(message, new IPEndPoint(here.Loopback, port));
                await Task.Delay(200);
            }
        }
    }

    [Test]
    public async Task WhoHasFoundHisFriendServesNobodyElse()
    {
        var (here, there) = (Machine(1, other: 2), Machine(2, other: 1));
        using var friend = new UdpClient(new IPEndPoint(there.Loopback, port));
        var a = Open(here);
        a.Link.Connect(new("1.0", Room: "12345678"));
        var heard = await friend.ReceiveAsync();
        var message = DiscoveryMessage.Read(heard.Buffer)!.Value;
        await friend.SendAsync((message with { Kind = DiscoveryMessageKind.Come, Port = (ushort)port }).Write(), heard.RemoteEndPoint);
        await Player.Until(() => a.Link.State == LinkState.Offline, a);                // nobody is at that port
        await friend.SendAsync((message with { GameNumber = ulong.MaxValue }).Write(), new IPEndPoint(here.Loopback, port));
        await Task.Delay(500);
        Assert.That(services, Is.Zero);
    }

    /// <summary>As when three seek the same at once. Else he would wait at his own place the next time, and his friend elsewhere.</summary>
    [Test]
    public async Task AServiceThatIsReadyOnlyAfterTheFriendWasFoundElsewhereIsNoPlaceToMeet()
    {
        startTime = TimeSpan.FromSeconds(1);
        var (here, there) = (Machine(1, other: 2), Machine(2, other: 1));
        using var friend = new UdpClient(new IPEndPoint(there.Loopback, port));
        var a = Open(here);
        a.Link.Connect(new("1.0", Room: "12345678"));
        var heard = await friend.ReceiveAsync();
        var message = DiscoveryMessage.Read(heard.Buffer)!.Value;
        await friend.SendAsync((message with { GameNumber = ulong.MaxValue }).Write(), new IPEndPoint(here.Loopback, port));
        await Player.Until(() => services == 1, a);
        await friend.SendAsync((message with { Kind = DiscoveryMessageKind.Come, Port = (ushort)port }).Write(), heard.RemoteEndPoint);
        await Player.Until(() => a.Link.State == LinkState.Offline, a);                // nobody is at that port
        await Task.Delay(3000);
        a.Link.Connect(new("1.0", Room: "12345678"));
        await Task.Delay(1000);
        a.Link.Pump();
        Assert.That(a.Link.State, Is.EqualTo(LinkState.Connecting));
    }

    /// <summary>The game that starts the service isn't searching itself, and hears nothing more once the other game on its machine has stopped.</summary>
    [Test]
    public async Task AServiceForAnotherGameThatHasStoppedSearchingIsNoPlaceToMeet()
    {
        startTime = TimeSpan.FromSeconds(4);
        var (here, there) = (Machine(1, other: 2), Machine(2, other: 1));
        using var friend = new UdpClient(new IPEndPoint(there.Loopback, port));
        var (host, a) = (Open(here), Open(here));
        host.Link.Connect(new("1.0", Room: "87654321"));
        await friend.ReceiveAsync();                                                // the host has the shared port now
        host.Link.Disconnect();
        await Player.Until(() => host.Link.State == LinkState.Offline, host);

        a.Link.Connect(new("1.0", Room: "12345678"));
        UdpReceiveResult heard;
        DiscoveryMessage message;
        do
        {
            heard = await friend.ReceiveAsync();
            message = DiscoveryMessage.Read(heard.Buffer)!.Value;
        }
        while (message.SearchKey != DiscoveryMessage.GetSearchKey("1.0", "12345678"));
        await friend.SendAsync((message with { GameNumber = ulong.MaxValue }).Write(), new IPEndPoint(here.Loopback, port));
        await Player.Until(() => services == 1, a);
        await friend.SendAsync((message with { Kind = DiscoveryMessageKind.Come, Port = (ushort)port }).Write(), heard.RemoteEndPoint);
        await Player.Until(() => a.Link.State == LinkState.Offline, a);                // nobody is at that port

        await Task.Delay(6000);
        a.Link.Connect(new("1.0", Room: "12345678"));
        await Task.Delay(1500);
        a.Link.Pump();
        Assert.That(a.Link.State, Is.EqualTo(LinkState.Connecting));
    }

    [Test]
    public async Task AFloodFromManyAddressesKeepsNoFriendsApart()
    {
        LanAddresses here = Machine(1, other: 2), there = Machine(2, other: 1);
        var (a, b) = (Open(here), Open(there));
        a.Link.Connect(new("1.0", Room: "12345670"));
        b.Link.Connect(new("1.0", Room: "12345671"));                               // from now on both hear other machines
        UdpClient[] flood = [.. Enumerable.Range(10, 10).Select(static it => new UdpClient(new IPEndPoint(Machine((byte)it, other: 1).Loopback, 0)))];
        using var stop = new CancellationTokenSource();
        var flooding = Task.Run(async () =>
        {
            for (; !stop.IsCancellationRequested; await Task.Delay(500))
                for (int i = 0; i < 100; i++)
                    foreach (var place in new[] { here, there })
                        await flood[i % 10].SendAsync(new DiscoveryMessage(DiscoveryMessageKind.SeekFriend, (ulong)i, DiscoveryMessage.GetSearchKey("1.0", $"{i}"), 0).Write(), new IPEndPoint(place.Loopback, port));
        });
        await Task.Delay(1000);
        a.Link.Disconnect();
        b.Link.Disconnect();
        await Player.Until(() => a.Link.State == LinkState.Offline && b.Link.State == LinkState.Offline, a, b);
        await Task.Delay(3000);                                                     // the players' own places are taken, too
        a.Link.Connect(new("1.0", Room: "12345678"));
        b.Link.Connect(new("1.0", Room: "12345678"));
        try { await Player.Until(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, a, b); }
        finally
        {
            await stop.CancelAsync();
            await flooding;
            foreach (var one in flood) one.Dispose();
        }
    }

    [Test]
    public async Task WhenTheGameThatServesEndsTheOthersMeetAgain()
    {
        var (server, a, b) = (Open(), Open(), Open());
        server.Link.Connect(new("1.0"));
        await Task.Delay(2000);
        a.Link.Connect(new("1.0"));
        b.Link.Connect(new("1.0"));
        await Player.Until(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, server, a, b);
        a.Link.JoinOrCreate("12345678", Player.AnyRoom);
        b.Link.JoinOrCreate("12345678", Player.AnyRoom);
        await Player.Until(() => a.Link.Room?.Players.Length == 2 && b.Link.Room is not null, a, b);

        await server.DisposeAsync();
        await Player.Until(() => a.Lost is not null && b.Lost is not null, a, b);
        a.Link.Rejoin();
        b.Link.Rejoin();
        await Player.Until(() => a.Link.Room is not null && b.Link.Room is not null && a.Link.Room.Players.All(static it => !it.IsAway), a, b);
        Assert.That(services, Is.EqualTo(2));
    }

    [TestCase("192.168.1.7", 24, "192.168.1.255")]
    [TestCase("10.1.2.3", 8, "10.255.255.255")]
    [TestCase("172.17.130.1", 20, "172.17.143.255")]
    public void EachNetworkHasItsOwnBroadcast(string address, int prefix, string expected) =>
        Assert.That(HomeNetwork.BroadcastOf(IPAddress.Parse(address), prefix), Is.EqualTo(IPAddress.Parse(expected)));

    /// <summary>Loopback addresses that stand for a machine of the network. macOS has only one of them, so the test is skipped there.</summary>
    private static LanAddresses Machine(byte number, byte other)
    {
        var own = new IPAddress([127, 0, 0, number]);
        try { new UdpClient(new IPEndPoint(own, 0)).Dispose(); }
        catch (SocketException error) when (error.SocketErrorCode == SocketError.AddressNotAvailable) { Assert.Ignore($"This system has no address {own} to stand for another machine."); }
        return new(own, own, () => [new([127, 0, 0, other])]);
    }

    private Player Open(LanAddresses? place = null)
    {
        var player = new Player(new LanServiceFinder(new(Serve, TimeProvider.System, port, place), "1.0", TimeProvider.System));
        players.Add(player);
        return player;
    }

    private async Task<ILanHost> Serve(bool isWide)
    {
        Interlocked.Increment(ref services);
        await Task.Delay(startTime);
        return new Service(await DuelService.Start(new() { Listen = isWide ? IPAddress.Any : IPAddress.Loopback }));
    }

    private sealed class Service(DuelService service) : ILanHost
    {
        public int Port => service.Port;

        public ValueTask DisposeAsync() => service.DisposeAsync();
    }
}
