using System.Net;
using System.Net.Sockets;
using Kelthorn.Multiplayer;

namespace Kelthorn.Server.Tests;

/// <summary>Tests how clients discover each other on the local network, without an internet server.</summary>
public sealed class LanDiscoveryTest
{
    private readonly List<Player> players = [];
    private int port;

    /// <summary>Number of duel services started by the clients.</summary>
    private int serviceCount;

    /// <summary>Simulated startup time of a duel service.</summary>
    private TimeSpan serviceStartTime;

    [SetUp]
    public void SetUp()
    {
        using var free = new UdpClient(0);
        (port, serviceCount, serviceStartTime) = (((IPEndPoint)free.Client.LocalEndPoint!).Port, 0, default);
    }

    [TearDown]
    public async Task TearDown()
    {
        foreach (var player in players) await player.DisposeAsync();
        players.Clear();
    }

    [TestCase(null)]
    [TestCase("12345678")]
    public async Task OnlyPlayersWithMatchingSearchesMeet(string? room)
    {
        var (a, b, c) = (CreatePlayer(), CreatePlayer(), CreatePlayer());
        a.Link.Connect(new("1.0", Room: room));
        c.Link.Connect(new("1.0", Room: "87654321"));
        await Task.Delay(1500);
        Assert.That((a.Link.State, serviceCount), Is.EqualTo((LinkState.Connecting, 0)), "no service is started before two players can meet");

        b.Link.Connect(new("1.0", Room: room));
        await Player.WaitUntil(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, a, b, c);
        Assert.That((serviceCount, c.Link.State), Is.EqualTo((1, LinkState.Connecting)));
        Assert.That(a.Link.CanMeetOthers && b.Link.CanMeetOthers);
    }

    [Test]
    public async Task SimultaneousSearchersDetectEachOtherBeforeTheServiceIsReady()
    {
        serviceStartTime = TimeSpan.FromSeconds(2);
        var (a, b) = (CreatePlayer(), CreatePlayer());
        a.Link.Connect(new("1.0"));
        b.Link.Connect(new("1.0"));
        await Player.WaitUntil(() => a.Link.CanMeetOthers && b.Link.CanMeetOthers, a, b);
        Assert.That((a.Link.State, b.Link.State), Is.EqualTo((LinkState.Connecting, LinkState.Connecting)));
    }

    /// <summary>
    /// Clients detect each other before any player searches for an opponent. Otherwise, the first player to search would get a bot. One
    /// client also starts a service in advance, because that takes several seconds.
    /// </summary>
    [Test]
    public async Task GamesDetectEachOtherBeforeAnyoneSearches()
    {
        var (a, b) = (CreatePlayer(), CreatePlayer());
        a.Link.AnnouncePresence();
        await Task.Delay(1000);
        Assert.That((a.Link.CanMeetOthers, serviceCount), Is.EqualTo((false, 0)));
        b.Link.AnnouncePresence();
        await Player.WaitUntil(() => a.Link.CanMeetOthers && b.Link.CanMeetOthers && serviceCount == 1, a, b);
        Assert.That((a.Link.State, b.Link.State), Is.EqualTo((LinkState.Offline, LinkState.Offline)));
        b.Link.Connect(new("1.0"));
        await Player.WaitUntil(() => b.Link.State == LinkState.Ready, a, b);
    }

    /// <summary>
    /// Random opponents only meet on the same machine, but friends can also meet across the network. This must work even if another client
    /// on the same machine is using the shared port.
    /// </summary>
    [Test]
    public async Task FriendsMeetAcrossTheNetwork()
    {
        LanAddresses here = SimulateMachine(1, other: 2), there = SimulateMachine(2, other: 1);
        var (first, a, b) = (CreatePlayer(here), CreatePlayer(here), CreatePlayer(there));
        first.Link.Connect(new("1.0"));
        b.Link.Connect(new("1.0"));
        await Task.Delay(1500);
        Assert.That((first.Link.State, b.Link.State), Is.EqualTo((LinkState.Connecting, LinkState.Connecting)));

        b.Link.Disconnect();
        await Player.WaitUntil(() => b.Link.State == LinkState.Offline, b);
        a.Link.Connect(new("1.0", Room: "12345678"));
        b.Link.Connect(new("1.0", Room: "12345678"));
        await Player.WaitUntil(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, first, a, b);
    }

    /// <summary>A modified client claims to be searching for a friend, but uses the search key for random opponents.</summary>
    [Test]
    public async Task AModifiedGameOnAnotherMachineCannotJoinARandomDuel()
    {
        var here = SimulateMachine(1, other: 2);
        var (a, friend) = (CreatePlayer(here), CreatePlayer(here));
        a.Link.Connect(new("1.0"));
        friend.Link.Connect(new("1.0", Room: "12345678"));  // this makes the machine listen to others
        using var modifiedGame = new UdpClient(new IPEndPoint(SimulateMachine(2, other: 1).Loopback, 0));
        byte[] message = new DiscoveryMessage(DiscoveryMessageKind.SeekFriend, ulong.MaxValue, DiscoveryMessage.GetSearchKey("1.0", null), 0).Write();
        for (int i = 0; i < 10; i++)
        {
            await modifiedGame.SendAsync(message, new IPEndPoint(here.Loopback, port));
            await Task.Delay(200);
        }
        Assert.That((serviceCount, a.Link.State), Is.EqualTo((0, LinkState.Connecting)));
    }

    /// <summary>
    /// A player enters a wrong code and then the right one. Only the friend's client may host a service. If both did, the friends would
    /// wait on different services the next time.
    /// </summary>
    [Test]
    public async Task TheFriendsMachineStillHostsAfterACorrectedCode()
    {
        var here = SimulateMachine(1, other: 2);
        var a = CreatePlayer(here);
        using var friend = new UdpClient(new IPEndPoint(SimulateMachine(2, other: 1).Loopback, 0));
        byte[] message = new DiscoveryMessage(DiscoveryMessageKind.SeekFriend, 0, DiscoveryMessage.GetSearchKey("1.0", "12345678"), 0).Write();
        a.Link.Connect(new("1.0", Room: "12345679"));
        await SendFor(seconds: 11);

        a.Link.Disconnect();
        await Player.WaitUntil(() => a.Link.State == LinkState.Offline, a);
        a.Link.Connect(new("1.0", Room: "12345678"));
        await SendFor(seconds: 3);

        Assert.That((serviceCount, a.Link.State), Is.EqualTo((0, LinkState.Connecting)));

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
    public async Task APlayerWhoHasFoundTheirFriendHostsForNobodyElse()
    {
        var (here, there) = (SimulateMachine(1, other: 2), SimulateMachine(2, other: 1));
        using var friend = new UdpClient(new IPEndPoint(there.Loopback, port));
        var a = CreatePlayer(here);
        a.Link.Connect(new("1.0", Room: "12345678"));
        var heard = await friend.ReceiveAsync();
        var message = DiscoveryMessage.Read(heard.Buffer)!.Value;
        await friend.SendAsync((message with { Kind = DiscoveryMessageKind.Come, Port = (ushort)port }).Write(), heard.RemoteEndPoint);
        await Player.WaitUntil(() => a.Link.State == LinkState.Offline, a); // nothing is listening on that port
        await friend.SendAsync((message with { GameNumber = ulong.MaxValue }).Write(), new IPEndPoint(here.Loopback, port));
        await Task.Delay(500);
        Assert.That(serviceCount, Is.Zero);
    }

    /// <summary>
    /// The player finds their friend on another machine while their own machine is still starting a service. The next search must not use
    /// that service, because the friend wouldn't be there. This can happen if three players search with the same code at the same time.
    /// </summary>
    [Test]
    public async Task AServiceThatIsReadyTooLateIsNotUsedForTheNextSearch()
    {
        serviceStartTime = TimeSpan.FromSeconds(1);
        var (here, there) = (SimulateMachine(1, other: 2), SimulateMachine(2, other: 1));
        using var friend = new UdpClient(new IPEndPoint(there.Loopback, port));
        var a = CreatePlayer(here);
        a.Link.Connect(new("1.0", Room: "12345678"));
        var heard = await friend.ReceiveAsync();

        await CheckThatALateServiceIsNotUsed(a, here, friend, heard, startDelay: 3000, searchTime: 1000);
    }

    /// <summary>
    /// Another client on this machine starts a service for the player, but the friend is found elsewhere before the service is ready. The
    /// player's next search must not use that service. No messages arrive in the meantime, because they would make the other client remove
    /// the finished search.
    /// </summary>
    [Test]
    public async Task AServiceForAGameThatHasStoppedSearchingIsNotUsedLater()
    {
        serviceStartTime = TimeSpan.FromSeconds(4);
        var (here, there) = (SimulateMachine(1, other: 2), SimulateMachine(2, other: 1));
        using var friend = new UdpClient(new IPEndPoint(there.Loopback, port));
        var (host, a) = (CreatePlayer(here), CreatePlayer(here));
        host.Link.Connect(new("1.0", Room: "87654321"));
        await friend.ReceiveAsync();                        // the host is using the shared port now
        host.Link.Disconnect();
        await Player.WaitUntil(() => host.Link.State == LinkState.Offline, host);

        a.Link.Connect(new("1.0", Room: "12345678"));
        UdpReceiveResult heard;
        do heard = await friend.ReceiveAsync();
        while (DiscoveryMessage.Read(heard.Buffer)!.Value.SearchKey != DiscoveryMessage.GetSearchKey("1.0", "12345678"));

        await CheckThatALateServiceIsNotUsed(a, here, friend, heard, startDelay: 6000, searchTime: 1500);
    }

    [Test]
    public async Task FriendsMeetDespiteAFloodOfMessages()
    {
        LanAddresses here = SimulateMachine(1, other: 2), there = SimulateMachine(2, other: 1);
        var (a, b) = (CreatePlayer(here), CreatePlayer(there));
        a.Link.Connect(new("1.0", Room: "12345670"));
        b.Link.Connect(new("1.0", Room: "12345671"));       // this makes both machines listen to each other

        UdpClient[] flood = [.. Enumerable.Range(10, 10).Select(static it => new UdpClient(new IPEndPoint(SimulateMachine((byte)it, other: 1).Loopback, 0)))];
        using var stop = new CancellationTokenSource();
        var flooding = Task.Run(async () =>
        {
            for (; !stop.IsCancellationRequested; await Task.Delay(500))
                for (int i = 0; i < 100; i++)
                    foreach (var addresses in new[] { here, there })
                    {
                        var message = new DiscoveryMessage(DiscoveryMessageKind.SeekFriend, (ulong)i, DiscoveryMessage.GetSearchKey("1.0", $"{i}"), 0);
                        await flood[i % 10].SendAsync(message.Write(), new IPEndPoint(addresses.Loopback, port));
                    }
        });

        await Task.Delay(1000);
        a.Link.Disconnect();
        b.Link.Disconnect();
        await Player.WaitUntil(() => a.Link.State == LinkState.Offline && b.Link.State == LinkState.Offline, a, b);
        await Task.Delay(3000);                             // by now, the flood has displaced the players' old searches
        a.Link.Connect(new("1.0", Room: "12345678"));
        b.Link.Connect(new("1.0", Room: "12345678"));

        try { await Player.WaitUntil(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, a, b); }
        finally
        {
            await stop.CancelAsync();
            await flooding;
            foreach (var client in flood) client.Dispose();
        }
    }

    [Test]
    public async Task PlayersMeetAgainAfterTheHostingGameHasClosed()
    {
        var (server, a, b) = (CreatePlayer(), CreatePlayer(), CreatePlayer());
        server.Link.Connect(new("1.0"));
        await Task.Delay(2000);
        a.Link.Connect(new("1.0"));
        b.Link.Connect(new("1.0"));
        await Player.WaitUntil(() => a.Link.State == LinkState.Ready && b.Link.State == LinkState.Ready, server, a, b);
        a.Link.JoinOrCreate("12345678", Player.AnyRoom);
        b.Link.JoinOrCreate("12345678", Player.AnyRoom);
        await Player.WaitUntil(() => a.Link.Room?.Players.Length == 2 && b.Link.Room is not null, a, b);

        await server.DisposeAsync();
        await Player.WaitUntil(() => a.DisconnectCause is not null && b.DisconnectCause is not null, a, b);
        a.Link.Rejoin();
        b.Link.Rejoin();
        await Player.WaitUntil(() => a.Link.Room is not null && b.Link.Room is not null && a.Link.Room.Players.All(static it => !it.IsAway), a, b);
        Assert.That(serviceCount, Is.EqualTo(2));
    }

    [TestCase("192.168.1.7", 24, "192.168.1.255")]
    [TestCase("10.1.2.3", 8, "10.255.255.255")]
    [TestCase("172.17.130.1", 20, "172.17.143.255")]
    public void TheBroadcastAddressDependsOnTheNetworkPrefix(string address, int prefix, string expected) =>
        Assert.That(HomeNetwork.BroadcastOf(IPAddress.Parse(address), prefix), Is.EqualTo(IPAddress.Parse(expected)));

    /// <summary>
    /// Returns loopback addresses that simulate a machine on the local network. Skips the test on macOS, which has only one such address.
    /// </summary>
    /// <param name="number">Last byte of the simulated machine's address.</param>
    /// <param name="other">Last byte of the other machine's address, to which this machine sends its broadcasts.</param>
    private static LanAddresses SimulateMachine(byte number, byte other)
    {
        var own = new IPAddress([127, 0, 0, number]);
        try { new UdpClient(new IPEndPoint(own, 0)).Dispose(); }
        catch (SocketException error) when (error.SocketErrorCode == SocketError.AddressNotAvailable)
        {
            Assert.Ignore($"This system doesn't have the address {own}, which is needed to simulate another machine.");
        }
        return new(own, own, () => [new([127, 0, 0, other])]);
    }

    /// <summary>
    /// Lets a friend on another machine answer the player's search, after a service for it has begun to start on the player's own machine.
    /// Then checks that the player's next search doesn't use that service.
    /// </summary>
    /// <param name="player">The player, who is searching.</param>
    /// <param name="here">Addresses of the player's machine.</param>
    /// <param name="friend">Socket on the friend's machine.</param>
    /// <param name="heard">A search message that the friend has received from the player.</param>
    /// <param name="startDelay">Time that the service gets to finish starting, in milliseconds.</param>
    /// <param name="searchTime">Duration of the next search, in milliseconds.</param>
    private async Task CheckThatALateServiceIsNotUsed(
        Player player, LanAddresses here, UdpClient friend, UdpReceiveResult heard, int startDelay, int searchTime)
    {
        var message = DiscoveryMessage.Read(heard.Buffer)!.Value;
        await friend.SendAsync((message with { GameNumber = ulong.MaxValue }).Write(), new IPEndPoint(here.Loopback, port));
        await Player.WaitUntil(() => serviceCount == 1, player);
        await friend.SendAsync((message with { Kind = DiscoveryMessageKind.Come, Port = (ushort)port }).Write(), heard.RemoteEndPoint);
        await Player.WaitUntil(() => player.Link.State == LinkState.Offline, player); // nothing is listening on that port

        await Task.Delay(startDelay);
        player.Link.Connect(new("1.0", Room: "12345678"));
        await Task.Delay(searchTime);
        player.Link.Pump();
        Assert.That(player.Link.State, Is.EqualTo(LinkState.Connecting));
    }

    private Player CreatePlayer(LanAddresses? addresses = null)
    {
        var player = new Player(new LanServiceFinder(new(StartService, TimeProvider.System, port, addresses), "1.0", TimeProvider.System));
        players.Add(player);
        return player;
    }

    private async Task<ILanHost> StartService(bool isForNetwork)
    {
        Interlocked.Increment(ref serviceCount);
        await Task.Delay(serviceStartTime);
        return new Service(await DuelService.Start(new() { Listen = isForNetwork ? IPAddress.Any : IPAddress.Loopback }));
    }

    private sealed class Service(DuelService service) : ILanHost
    {
        public int Port => service.Port;

        public ValueTask DisposeAsync() => service.DisposeAsync();
    }
}
