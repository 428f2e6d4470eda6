using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// How games find each other without a service on the net. Who has searched once holds a port that all know, if no other game of this machine does, and answers there for
/// all players here; whoever seeks rings there twice a second. Other machines are only heard once somebody here seeks a friend, so that no firewall asks before. When
/// two seek the same, the holder starts a service in his game and tells both where. Between two machines it is that of the player with the smaller number.
/// </summary>
/// <param name="start">Starts a service for this machine, or for the whole home network.</param>
/// <param name="port">The same in all games.</param>
/// <param name="place">Of this machine; the usual one if nothing is said.</param>
public sealed class Doorbell(Func<bool, Task<IHomeService>> start, TimeProvider clock, int port = Doorbell.UsualPort, HomePlace? place = null) : IAsyncDisposable, IServerLogger
{
    public const int UsualPort = 47_815;

    /// <summary>A flood of rings must not fill the memory, nor keep others out if it comes from one machine.</summary>
    private const int MostSeekers = 64, MostPerMachine = 8;

    /// <summary>Rings that tell of a player who may soon seek: a minute.</summary>
    private const int Greetings = 120;

    /// <summary>A bell that is silent for so long has been answered or given up. If the other machine doesn't answer for so long, it can't be reached from here.</summary>
    private static readonly TimeSpan interval = TimeSpan.FromSeconds(0.5), silence = TimeSpan.FromSeconds(2.5), patience = TimeSpan.FromSeconds(10);

    private readonly HomePlace place = place ?? HomePlace.Usual;
    private readonly Lock sync = new();
    private readonly CancellationTokenSource closing = new();
    private readonly Dictionary<ulong, Seeker> seekers = [];
    private readonly Dictionary<UInt128, ushort> meetings = [];
    private readonly Task<IHomeService>?[] services = new Task<IHomeService>?[2];
    private readonly ulong number = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8));
    private Socket? held, own;
    private Search? search, greeting;
    private Task? ringing;
    private int greetings;

    /// <summary>As a timestamp.</summary>
    private long hearsOthersUntil;

    /// <summary>Another game on this machine has been heard.</summary>
    public bool HasHeardOthers { get; private set; }

    /// <summary>The games of this machine learn of each other before anybody seeks. If there are two, a service gets ready, which takes seconds.</summary>
    /// <param name="sought">By whoever seeks then.</param>
    public void Greet(UInt128 sought)
    {
        lock (sync) (greeting, greetings) = (new(sought, IsWide: false), Greetings);
        ringing ??= Task.Run(Ring, CancellationToken.None);
    }

    /// <summary>Rings until there is somebody who seeks the same.</summary>
    /// <param name="isWide">In the whole home network, not only on this machine.</param>
    /// <returns>Where to meet.</returns>
    public async Task<IPEndPoint> Seek(UInt128 sought, bool isWide, CancellationToken stop)
    {
        var mine = new Search(sought, isWide);
        lock (sync) search = mine;
        ringing ??= Task.Run(Ring, CancellationToken.None);
        try { return await mine.Found.Task.WaitAsync(stop).ConfigureAwait(false); }
        finally
        {
            lock (sync)
                if (search == mine)
                {
                    search = null;
                    seekers.Remove(number);         // else this game would serve the next one, though there is a place to meet
                }
        }
    }

    public async ValueTask DisposeAsync()
    {
        await closing.CancelAsync().ConfigureAwait(false);
        if (ringing is not null) await ringing.ConfigureAwait(false);
        held?.Dispose();
        own?.Dispose();
        foreach (var service in services)
            if (service is { IsCompletedSuccessfully: true }) await (await service.ConfigureAwait(false)).DisposeAsync().ConfigureAwait(false);
    }

    private async Task Ring()
    {
        using var timer = new PeriodicTimer(interval, clock);
        try
        {
            do
            {
                Search? now;
                lock (sync) now = search ?? (greetings-- > 0 ? greeting : null);
                OpenSockets(now is { IsWide: true });
                if (own is null) return;
                if (now is null) continue;
                var ring = new Ring(now.IsWide ? RingKind.SeekFriend : RingKind.Seek, number, now.Sought, 0);
                if (held is null) Send(own, ring.Write(), new(place.Own, port));
                else Hear(ring, null);
                if (now.IsWide)
                    foreach (var network in place.Others()) Send(own, ring.Write(), new(network, port));
            }
            while (await timer.WaitForNextTickAsync(closing.Token).ConfigureAwait(false));
        }
        catch (OperationCanceledException) { }
    }

    /// <summary>The port as soon as no other game of this machine has it.</summary>
    /// <param name="isFriendSought">By this game, at other machines too.</param>
    private void OpenSockets(bool isFriendSought)
    {
        if (isFriendSought) HearOthers();
        // Friends who have met here seek each other here again, and one of them may wait for long.
        var at = services[1] is not null || clock.GetTimestamp() < Volatile.Read(ref hearsOthersUntil) ? place.Open : place.Own;
        own = Renew(own, at, 0);
        held = Renew(held, at, port);
    }

    /// <summary>The friend may not have got his answer yet when this player has his.</summary>
    private void HearOthers() => Volatile.Write(ref hearsOthersUntil, clock.GetTimestamp() + (long)(patience.TotalSeconds * clock.TimestampFrequency));

    private Socket? Renew(Socket? socket, IPAddress address, int at)
    {
        if (socket?.LocalEndPoint is IPEndPoint now && now.Address.Equals(address)) return socket;
        socket?.Dispose();
        return Open(address, at);
    }

    /// <returns>Null if the port is taken, or the system lets no game talk to others.</returns>
    private Socket? Open(IPAddress address, int at)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            (socket.ExclusiveAddressUse, socket.EnableBroadcast) = (true, true);
            socket.Bind(new IPEndPoint(address, at));
            _ = Listen(socket);
            return socket;
        }
        catch (SocketException error)
        {
            socket.Dispose();
            if (error.SocketErrorCode is not (SocketError.AddressAlreadyInUse or SocketError.AccessDenied)) this.LogServer($"No doorbell at port {at}: {error.Message}", LogLevel.Warning);
            return null;
        }
    }

    private async Task Listen(Socket socket)
    {
        byte[] bytes = new byte[Multiplayer.Ring.Length + 1];
        var anybody = new IPEndPoint(IPAddress.Any, 0);
        while (!closing.IsCancellationRequested)
        {
            try
            {
                var got = await socket.ReceiveFromAsync(bytes, SocketFlags.None, anybody, closing.Token).ConfigureAwait(false);
                if (got.RemoteEndPoint is IPEndPoint from && HomeNetwork.IsNear(from.Address) && Multiplayer.Ring.Read(bytes.AsSpan(0, got.ReceivedBytes)) is { } ring) Hear(ring, from);
            }
            catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException) { return; }
            // Windows reports here that nobody listens where the last ring went, or that a packet was too long.
            catch (SocketException) when (!closing.IsCancellationRequested) { await Task.Yield(); }
            catch (SocketException) { return; }
        }
    }

    /// <param name="from">Null for this game's own ring.</param>
    private void Hear(Ring ring, IPEndPoint? from)
    {
        if (ring.Kind is RingKind.Seek or RingKind.SeekFriend)
        {
            // A broadcast comes back to its own machine, too.
            if (from is not null && ring.Number == number) return;
            lock (sync) Answer(ring, from);
            return;
        }
        if (from is null || ring.Number != number) return;
        if (place.IsHere(from.Address)) HasHeardOthers = true;
        if (ring.Kind != RingKind.Come || ring.Port == 0) return;
        lock (sync)
            if (search is { } mine && mine.Sought == ring.Sought && (mine.IsWide || place.IsHere(from.Address))) mine.Found.TrySetResult(new(from.Address, ring.Port));
    }

    private void Answer(Ring ring, IPEndPoint? from)
    {
        long now = clock.GetTimestamp();
        foreach (var (gone, _) in seekers.Where(it => clock.GetElapsedTime(it.Value.LastHeard, now) > silence).ToArray()) seekers.Remove(gone);
        bool isLocal = from is null || place.IsHere(from.Address);
        if (!seekers.TryGetValue(ring.Number, out var seeker) || seeker.Sought != ring.Sought)
        {
            // Only from when both seek it does it count how long he has been heard: else both games would serve. Nor can a flood take others' places.
            if (!isLocal && !meetings.ContainsKey(ring.Sought) && !seekers.Values.Any(it => it.IsLocal && it.Sought == ring.Sought)) return;
            if (seekers.Count >= MostSeekers || (!isLocal && seekers.Values.Count(it => from!.Address.Equals(it.From?.Address)) >= MostPerMachine)) return;
            seekers[ring.Number] = seeker = new(ring.Number, ring.Sought, now);
        }
        // Who rings from here and into the network is heard twice.
        if (!isLocal && seeker.IsLocal) return;
        (seeker.IsLocal, seeker.IsWide, seeker.From, seeker.LastHeard) = (isLocal, ring.Kind == RingKind.SeekFriend, from, now);
        if (isLocal && from is not null) HasHeardOthers = true;
        if (isLocal && seeker.IsWide) HearOthers();

        if (meetings.TryGetValue(ring.Sought, out ushort meeting))
        {
            Tell(seeker, meeting);
            return;
        }
        // Also while a service starts, or he would give up before it is there.
        if (isLocal && from is not null) Send(held, new Ring(RingKind.Here, ring.Number, ring.Sought, 0).Write(), from);
        if (seekers.Values.FirstOrDefault(it => it != seeker && CanMeet(it, seeker)) is { } other) ServeBoth(seeker, other, now);
    }

    /// <summary>Whoever seeks anybody only meets players of this machine, whatever others say.</summary>
    private static bool CanMeet(Seeker one, Seeker other) =>
        one.Sought == other.Sought && ((one.IsLocal && other.IsLocal) || ((one.IsLocal || other.IsLocal) && one.IsWide && other.IsWide));

    /// <summary>Unless it is for the other player's machine to do.</summary>
    private void ServeBoth(Seeker one, Seeker other, long now)
    {
        if (!one.IsLocal || !other.IsLocal)
        {
            var (here, there) = one.IsLocal ? (one, other) : (other, one);
            if (here.Number > there.Number && clock.GetElapsedTime(there.FirstHeard, now) < patience) return;
        }
        // Friends of one machine, too: the next one with the same code can be at another.
        bool isWide = one.IsWide;
        ref var service = ref services[isWide ? 1 : 0];
        if (service is null) _ = Invite(service = Task.Run(() => start(isWide)), one.Sought);
        else if (service.IsCompletedSuccessfully) Meet(one.Sought, (ushort)service.GetAwaiter().GetResult().Port);
    }

    private async Task Invite(Task<IHomeService> service, UInt128 sought)
    {
        try
        {
            int at = (await service.ConfigureAwait(false)).Port;
            lock (sync)
                if (seekers.Values.Any(it => it.IsLocal && it.Sought == sought)) Meet(sought, (ushort)at);     // else he has found the others elsewhere meanwhile, or has given up
        }
        catch (Exception error) { this.LogServer($"This game can't serve others: {error.Message}", LogLevel.Warning); }
    }

    private void Meet(UInt128 sought, ushort at)
    {
        meetings[sought] = at;
        foreach (var seeker in seekers.Values.Where(it => it.Sought == sought)) Tell(seeker, at);
    }

    private void Tell(Seeker seeker, ushort at)
    {
        if (seeker.From is { } from) Send(held, new Ring(RingKind.Come, seeker.Number, seeker.Sought, at).Write(), from);
        else if (search is { } mine && mine.Sought == seeker.Sought) mine.Found.TrySetResult(new(place.Own, at));
    }

    private static void Send(Socket? socket, byte[] ring, IPEndPoint to)
    {
        // What a network card without a way out can't send, another one can.
        try { socket?.SendTo(ring, to); }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    private sealed record Search(UInt128 Sought, bool IsWide)
    {
        public TaskCompletionSource<IPEndPoint> Found { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    private sealed class Seeker(ulong number, UInt128 sought, long now)
    {
        public ulong Number => number;

        public UInt128 Sought => sought;

        public long FirstHeard { get; } = now;

        public long LastHeard { get; set; } = now;

        public bool IsLocal { get; set; }

        /// <summary>He seeks a friend.</summary>
        public bool IsWide { get; set; }

        /// <summary>Null for the player of this game.</summary>
        public IPEndPoint? From { get; set; }
    }
}
