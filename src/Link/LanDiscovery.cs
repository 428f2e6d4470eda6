using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds other clients on this machine and the local network over UDP, for players without a dedicated server. While searching, a client
/// sends a message twice a second to a shared port, which only one client per machine can open. When two players have the same search key,
/// that client hosts a duel service and sends its port to both. If they are on different machines, the random client IDs decide which one
/// hosts. Messages from other machines are only received once a player here has searched for a friend, so firewalls don't ask for
/// permission before then.
/// </summary>
/// <param name="startHost">Starts a duel service for the whole local network (true) or only for this machine (false).</param>
/// <param name="clock">Clock for the message interval and timeouts.</param>
/// <param name="port">The shared port. It must be the same for all clients.</param>
/// <param name="addresses">Addresses to use, or null for <see cref="LanAddresses.Default"/>.</param>
public sealed class LanDiscovery(
    Func<bool, Task<ILanHost>> startHost,
    TimeProvider clock,
    int port = LanDiscovery.DefaultPort,
    LanAddresses? addresses = null)
    : IAsyncDisposable, IServerLogger
{
    public const int DefaultPort = 47_815;

    /// <summary>Maximum number of searching clients to keep track of. Prevents a flood of messages from using up the memory.</summary>
    private const int MaxSeekers = 64;

    /// <summary>
    /// Maximum number of searching clients to keep track of per remote machine, so that no single machine can crowd out the rest.
    /// </summary>
    private const int MaxSeekersPerMachine = 8;

    /// <summary>Number of messages sent to announce a player who may start searching soon. Sending them all takes one minute.</summary>
    private const int AnnouncementCount = 120;

    private static readonly TimeSpan messageInterval = TimeSpan.FromSeconds(0.5);

    /// <summary>How long a client can be silent before its search is considered over.</summary>
    private static readonly TimeSpan seekerTimeout = TimeSpan.FromSeconds(2.5);

    /// <summary>How long to wait for another machine to start hosting before this one hosts instead.</summary>
    private static readonly TimeSpan remoteHostTimeout = TimeSpan.FromSeconds(10);

    private readonly LanAddresses addresses = addresses ?? LanAddresses.Default;
    private readonly Lock sync = new();
    private readonly CancellationTokenSource closing = new();

    /// <summary>Searching clients, keyed by their random ID.</summary>
    private readonly Dictionary<ulong, Seeker> seekers = [];

    /// <summary>Port of the duel service where players with the same search key meet, keyed by that search key.</summary>
    private readonly Dictionary<UInt128, ushort> meetingPorts = [];

    /// <summary>Duel services hosted by this client. Index 0 is for this machine only, index 1 for the local network.</summary>
    private readonly Task<ILanHost>?[] hosts = new Task<ILanHost>?[2];

    private readonly ulong gameNumber = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8));

    /// <summary>Socket on the shared port, or null while another client on this machine is using that port.</summary>
    private Socket? sharedSocket;

    /// <summary>Socket on any free port, for sending messages and receiving the replies.</summary>
    private Socket? ownSocket;

    private Search? currentSearch;
    private Search? announcement;
    private int announcementsLeft;
    private Task? messageLoop;

    /// <summary>Timestamp at which to stop receiving messages from other machines.</summary>
    private long remoteListeningEnd;

    /// <summary>Whether another client has been detected on this machine.</summary>
    public bool HasHeardOthers { get; private set; }

    /// <summary>
    /// Announces this client to others on this machine before its player starts searching. If there is another client, one of the two
    /// starts a duel service straight away, because that takes several seconds.
    /// </summary>
    /// <param name="searchKey">Key that the player's search will use, from <see cref="DiscoveryMessage.GetSearchKey"/>.</param>
    public void AnnouncePresence(UInt128 searchKey)
    {
        lock (sync)
        {
            announcement = new(searchKey, IsWide: false);
            announcementsLeft = AnnouncementCount;
        }
        messageLoop ??= Task.Run(SendMessages, CancellationToken.None);
    }

    /// <summary>Searches until another player with the same search key is found.</summary>
    /// <param name="searchKey">Result of <see cref="DiscoveryMessage.GetSearchKey"/>.</param>
    /// <param name="isWide">Whether to search the whole local network rather than just this machine.</param>
    /// <param name="stop">Cancels the search.</param>
    /// <returns>Address of the duel service where the two players can meet.</returns>
    public async Task<IPEndPoint> Seek(UInt128 searchKey, bool isWide, CancellationToken stop)
    {
        var search = new Search(searchKey, isWide);
        lock (sync) currentSearch = search;
        messageLoop ??= Task.Run(SendMessages, CancellationToken.None);

        try { return await search.Found.Task.WaitAsync(stop).ConfigureAwait(false); }
        finally
        {
            lock (sync)
                if (currentSearch == search)
                {
                    currentSearch = null;
                    seekers.Remove(gameNumber);             // otherwise, the next player could be matched with this finished search
                }
        }
    }

    public async ValueTask DisposeAsync()
    {
        await closing.CancelAsync().ConfigureAwait(false);
        if (messageLoop is not null) await messageLoop.ConfigureAwait(false);
        sharedSocket?.Dispose();
        ownSocket?.Dispose();

        foreach (var host in hosts)
        {
            if (host is not { IsCompletedSuccessfully: true }) continue;
            await (await host.ConfigureAwait(false)).DisposeAsync().ConfigureAwait(false);
        }
    }

    private async Task SendMessages()
    {
        using var timer = new PeriodicTimer(messageInterval, clock);
        try
        {
            do
            {
                Search? search;
                lock (sync) search = currentSearch ?? (announcementsLeft-- > 0 ? announcement : null);
                OpenSockets(search is { IsWide: true });
                if (ownSocket is null) return;
                if (search is null) continue;

                var message = new DiscoveryMessage(search.IsWide ? DiscoveryMessageKind.SeekFriend : DiscoveryMessageKind.Seek, gameNumber, search.Key, 0);
                if (sharedSocket is null) Send(ownSocket, message.Write(), new(addresses.Loopback, port));
                else Handle(message, sender: null);

                if (!search.IsWide) continue;
                foreach (var network in addresses.GetBroadcasts()) Send(ownSocket, message.Write(), new(network, port));
            }
            while (await timer.WaitForNextTickAsync(closing.Token).ConfigureAwait(false));
        }
        catch (OperationCanceledException) { }
    }

    /// <summary>
    /// Opens the sockets, or reopens them if they need to listen on a different address. Takes over the shared port as soon as it is free.
    /// </summary>
    /// <param name="isFriendSought">Whether this client is also searching on other machines.</param>
    private void OpenSockets(bool isFriendSought)
    {
        if (isFriendSought) ListenToOtherMachines();

        // Keep listening for friends who have met on this client's service. They will look for each other here again, and one of them may
        // arrive much later than the other.
        bool hostsNetwork = hosts[1] is not null;
        bool hearsOtherMachines = hostsNetwork || clock.GetTimestamp() < Volatile.Read(ref remoteListeningEnd);
        var address = hearsOtherMachines ? addresses.Any : addresses.Loopback;
        ownSocket = Reopen(ownSocket, address, 0);
        sharedSocket = Reopen(sharedSocket, address, port);
    }

    /// <summary>
    /// Keeps receiving messages from other machines for a few more seconds. A friend may still need a reply after this player has found
    /// them.
    /// </summary>
    private void ListenToOtherMachines() =>
        Volatile.Write(ref remoteListeningEnd, clock.GetTimestamp() + (long)(remoteHostTimeout.TotalSeconds * clock.TimestampFrequency));

    private Socket? Reopen(Socket? socket, IPAddress address, int localPort)
    {
        if (socket?.LocalEndPoint is IPEndPoint current && current.Address.Equals(address)) return socket;
        socket?.Dispose();
        return Open(address, localPort);
    }

    /// <summary>Opens a socket and starts listening. Returns null if the port is already in use or can't be opened.</summary>
    private Socket? Open(IPAddress address, int localPort)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.ExclusiveAddressUse = true;
            socket.EnableBroadcast = true;
            socket.Bind(new IPEndPoint(address, localPort));

            _ = Listen(socket);
            return socket;
        }
        catch (SocketException error)
        {
            socket.Dispose();

            bool isExpected = error.SocketErrorCode is SocketError.AddressAlreadyInUse or SocketError.AccessDenied;
            if (!isExpected)
                this.LogServer($"Can't search for other games on port {localPort}: {error.Message}", LogLevel.Warning);
            return null;
        }
    }

    private async Task Listen(Socket socket)
    {
        byte[] buffer = new byte[DiscoveryMessage.Length + 1]; // one extra byte, to detect messages that are too long
        var anyAddress = new IPEndPoint(IPAddress.Any, 0);

        while (!closing.IsCancellationRequested)
        {
            try
            {
                var received = await socket.ReceiveFromAsync(buffer, SocketFlags.None, anyAddress, closing.Token).ConfigureAwait(false);
                if (received.RemoteEndPoint is not IPEndPoint sender || !HomeNetwork.IsNear(sender.Address)) continue;
                if (DiscoveryMessage.Read(buffer.AsSpan(0, received.ReceivedBytes)) is { } message)
                    Handle(message, sender);
            }
            catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException) { return; }
            // Windows throws this if nobody was listening where the last message was sent, or if a packet was too long.
            catch (SocketException) when (!closing.IsCancellationRequested) { await Task.Yield(); }
            catch (SocketException) { return; }
        }
    }

    /// <summary>Handles a message from another client, or from this one if <paramref name="sender"/> is null.</summary>
    private void Handle(DiscoveryMessage message, IPEndPoint? sender)
    {
        if (message.Kind is DiscoveryMessageKind.Seek or DiscoveryMessageKind.SeekFriend)
        {
            bool isOwnBroadcast = sender is not null && message.GameNumber == gameNumber;
            if (isOwnBroadcast) return;
            lock (sync) HandleSearch(message, sender);
            return;
        }

        if (sender is null || message.GameNumber != gameNumber) return;
        bool isLocal = addresses.IsLocal(sender.Address);
        if (isLocal) HasHeardOthers = true;
        if (message.Kind != DiscoveryMessageKind.Come || message.Port == 0) return;

        lock (sync)
        {
            if (currentSearch is not { } search || search.Key != message.SearchKey) return;
            if (search.IsWide || isLocal) search.Found.TrySetResult(new(sender.Address, message.Port));
        }
    }

    private void HandleSearch(DiscoveryMessage message, IPEndPoint? sender)
    {
        long now = clock.GetTimestamp();
        RemoveSilentSeekers(now);

        bool isLocal = sender is null || addresses.IsLocal(sender.Address);
        if (!seekers.TryGetValue(message.GameNumber, out var seeker) || seeker.SearchKey != message.SearchKey)
        {
            if (!CanAdd(message.SearchKey, isLocal ? null : sender)) return;
            seeker = new(message.GameNumber, message.SearchKey, now);
            seekers[message.GameNumber] = seeker;
        }

        // If a client on this machine is also searching the network, its messages arrive twice.
        if (!isLocal && seeker.IsLocal) return;
        seeker.IsLocal = isLocal;
        seeker.IsWide = message.Kind == DiscoveryMessageKind.SeekFriend;
        seeker.Address = sender;
        seeker.LastHeard = now;
        if (isLocal && sender is not null) HasHeardOthers = true;
        if (isLocal && seeker.IsWide) ListenToOtherMachines();

        if (meetingPorts.TryGetValue(message.SearchKey, out ushort meetingPort))
        {
            SendToMeeting(seeker, meetingPort);
            return;
        }

        // Keep replying while a service is starting. Otherwise, the player would give up before it is ready.
        if (isLocal && sender is not null) Reply(DiscoveryMessageKind.Here, seeker, 0, sender);

        var partner = seekers.Values.FirstOrDefault(it => it != seeker && CanMeet(it, seeker));
        if (partner is not null) HostFor(seeker, partner, now);
    }

    private void RemoveSilentSeekers(long now)
    {
        var silent = seekers.Where(it => clock.GetElapsedTime(it.Value.LastHeard, now) > seekerTimeout).ToArray();
        foreach (var (number, _) in silent) seekers.Remove(number);
    }

    /// <summary>
    /// Whether to keep track of a newly received search. Pass null as <paramref name="remoteSender"/> if it comes from this machine.
    /// </summary>
    private bool CanAdd(UInt128 searchKey, IPEndPoint? remoteSender)
    {
        if (remoteSender is null) return seekers.Count < MaxSeekers;

        // Ignore remote players until somebody here is searching with the same key. Otherwise, the other machine's time to start hosting
        // could run out before then, and both machines would host. This also keeps a flood of messages from crowding out other searches.
        bool isSoughtHere = meetingPorts.ContainsKey(searchKey) || seekers.Values.Any(it => it.IsLocal && it.SearchKey == searchKey);
        if (!isSoughtHere || seekers.Count >= MaxSeekers) return false;
        return seekers.Values.Count(it => remoteSender.Address.Equals(it.Address?.Address)) < MaxSeekersPerMachine;
    }

    /// <summary>
    /// Whether two players can meet. A random search only matches players on this machine, even if a message from another machine claims
    /// otherwise.
    /// </summary>
    private static bool CanMeet(Seeker one, Seeker other)
    {
        if (one.SearchKey != other.SearchKey) return false;
        if (one.IsLocal && other.IsLocal) return true;
        return (one.IsLocal || other.IsLocal) && one.IsWide && other.IsWide;
    }

    /// <summary>
    /// Sends two players to this client's duel service, starting it if necessary. Does nothing while the other player's machine is expected
    /// to host.
    /// </summary>
    private void HostFor(Seeker one, Seeker other, long now)
    {
        if (!one.IsLocal || !other.IsLocal)
        {
            var (local, remote) = one.IsLocal ? (one, other) : (other, one);
            if (local.GameNumber > remote.GameNumber && clock.GetElapsedTime(remote.FirstHeard, now) < remoteHostTimeout)
                return;
        }

        // Friends on the same machine also get a service for the whole network, because the next player with the same code may be on
        // another machine.
        bool isWide = one.IsWide;
        ref var host = ref hosts[isWide ? 1 : 0];
        if (host is null)
        {
            host = Task.Run(() => startHost(isWide));
            _ = MeetWhenReady(host, one.SearchKey);
        }
        else if (host.IsCompletedSuccessfully) MeetAt((ushort)host.GetAwaiter().GetResult().Port, one.SearchKey);
    }

    private async Task MeetWhenReady(Task<ILanHost> host, UInt128 searchKey)
    {
        try
        {
            int hostPort = (await host.ConfigureAwait(false)).Port;
            lock (sync)
            {
                // Silent players are otherwise only removed when a message arrives, and there may have been none since.
                RemoveSilentSeekers(clock.GetTimestamp());

                // If nobody here is still searching, the player has given up or found an opponent elsewhere.
                bool isStillSought = seekers.Values.Any(it => it.IsLocal && it.SearchKey == searchKey);
                if (isStillSought) MeetAt((ushort)hostPort, searchKey);
            }
        }
        catch (Exception error) { this.LogServer($"Can't host a service for other players: {error.Message}", LogLevel.Warning); }
    }

    /// <summary>Sends all players with this search key to the duel service on a port, including those who start searching later.</summary>
    private void MeetAt(ushort hostPort, UInt128 searchKey)
    {
        meetingPorts[searchKey] = hostPort;
        foreach (var seeker in seekers.Values.Where(it => it.SearchKey == searchKey)) SendToMeeting(seeker, hostPort);
    }

    private void SendToMeeting(Seeker seeker, ushort hostPort)
    {
        if (seeker.Address is { } address) Reply(DiscoveryMessageKind.Come, seeker, hostPort, address);
        else if (currentSearch is { } search && search.Key == seeker.SearchKey)
            search.Found.TrySetResult(new(addresses.Loopback, hostPort));
    }

    private void Reply(DiscoveryMessageKind kind, Seeker seeker, ushort hostPort, IPEndPoint address) =>
        Send(sharedSocket, new DiscoveryMessage(kind, seeker.GameNumber, seeker.SearchKey, hostPort).Write(), address);

    private static void Send(Socket? socket, byte[] message, IPEndPoint address)
    {
        // Ignore errors: if one network adapter isn't connected, another one may still reach the other clients.
        try { socket?.SendTo(message, address); }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    /// <summary>A search by this client's own player.</summary>
    private sealed record Search(UInt128 Key, bool IsWide)
    {
        public TaskCompletionSource<IPEndPoint> Found { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    /// <summary>A searching client, as tracked by the client that holds the shared port.</summary>
    private sealed class Seeker(ulong gameNumber, UInt128 searchKey, long now)
    {
        public ulong GameNumber => gameNumber;

        public UInt128 SearchKey => searchKey;

        /// <summary>Timestamp of the first message received for this search.</summary>
        public long FirstHeard { get; } = now;

        /// <summary>Timestamp of the latest message received for this search.</summary>
        public long LastHeard { get; set; } = now;

        public bool IsLocal { get; set; }

        /// <summary>Whether the player is searching for a friend, who may be on another machine.</summary>
        public bool IsWide { get; set; }

        /// <summary>Address to send replies to, or null for this client's own player.</summary>
        public IPEndPoint? Address { get; set; }
    }
}
