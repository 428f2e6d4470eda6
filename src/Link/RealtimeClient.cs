using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Net.Http.Json;
using System.Threading.Channels;
using Kelthorn.Engine;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Client for the multiplayer service, which connects players with each other. Network calls run on background threads, and
/// <see cref="Pump"/> applies their results.
/// </summary>
/// <param name="finder">Finds the service to connect to.</param>
/// <param name="secret">The secret returned by <see cref="PlayerSecret.Read"/>.</param>
/// <param name="clock">Time source for ping measurements and for the timeout on disposal.</param>
public sealed class RealtimeClient(IServiceFinder finder, byte[] secret, TimeProvider clock) : IRealtime
{
    /// <summary>Number of pings sent to each region. Only the fastest one counts.</summary>
    private const int PingAttempts = 3;

    private static readonly TimeSpan connectTimeout = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan pingTimeout = TimeSpan.FromSeconds(2);

    /// <summary>Maximum time to wait for queued calls to be delivered when this client is disposed.</summary>
    private static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(0.5);

    /// <summary>Actions for the next call to <see cref="Pump"/>. They apply network results and raise events.</summary>
    private readonly ConcurrentQueue<Action> inbox = new();

    private Connection? connection;

    /// <summary>Cancels the connection attempt in progress. Null if there is none.</summary>
    private CancellationTokenSource? connectAttempt;

    private SignIn signIn = new("");
    private Uri? serviceAddress;

    /// <summary>
    /// Last known state of the most recently joined room. Kept after the player leaves or disconnects, so that <see cref="Rejoin"/> can
    /// return to the room.
    /// </summary>
    private RoomView? lastRoom;

    /// <summary>
    /// The latest room state sent by the service. It may belong to a room whose <see cref="JoinAnswer"/> hasn't arrived yet.
    /// </summary>
    private RoomView? latestUpdate;

    private bool isReturning;
    private RoomPlan plan = new(Limits.KeepMs, 0, null);

    public event Action? Connected;
    public event Action<DisconnectReason>? Disconnected;
    public event Action? RegionsPinged;
    public event Action? Joined;
    public event Action<JoinError>? JoinFailed;
    public event Action<RoomPlayer>? PlayerEntered;
    public event Action<RoomPlayer>? PlayerLeft;
    public event Action<byte, byte[]>? EventReceived;

    public LinkState State { get; private set; }

    public bool CanMeetOthers => finder.CanMeetOthers;

    public string UserId { get; } = PublicId.Of(secret);

    public string Region { get; private set; } = "";

    public IReadOnlyList<RegionPing> Regions { get; private set; } = [];

    public RoomView? Room { get; private set; }

    public bool IsMaster => Room is { } room && room.Players.Any(player => player.UserId == UserId && player.Seat == room.MasterSeat);

    public void AnnouncePresence() => finder.AnnouncePresence();

    public void Connect(SignIn request)
    {
        if (State != LinkState.Offline) return;
        signIn = request;
        _ = Open(returnTo: null);
    }

    public void Disconnect() => inbox.Enqueue(() => End(DisconnectReason.ByPlayer));

    public void JoinRandom(RoomFilter filter, RoomPlan? otherwise)
    {
        // If the service has to recreate the room for Rejoin, it uses this plan, even if another player created the room.
        plan = otherwise ?? plan;
        Enter(hub => hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.JoinRandom), filter, otherwise));
    }

    public void JoinOrCreate(string name, RoomPlan plan)
    {
        this.plan = plan;
        Enter(hub => hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.JoinOrCreate), name, plan));
    }

    public void Rejoin()
    {
        if (lastRoom is not { } room) inbox.Enqueue(() => JoinFailed?.Invoke(JoinError.NotFound));
        else if (State == LinkState.Offline) _ = Open(room);
        else if (State == LinkState.Ready && !isReturning) ReturnTo(room);
    }

    public void Leave(bool mayReturn) => connection?.Call(async hub =>
    {
        await hub.InvokeAsync(nameof(IServiceCalls.Leave), mayReturn);
        Post(hub, () =>
        {
            if (Room is null) return;
            Room = null;
            latestUpdate = null;
            State = LinkState.Ready;
        });
    });

    public void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs)
    {
        plan = plan with { KeepEmptyMs = keepEmptyMs };
        connection?.Call(hub => hub.SendAsync(nameof(IServiceCalls.Change), isOpen, isVisible, keepEmptyMs));
    }

    public void Raise(byte code, byte[] data)
    {
        if (data.Length > Limits.EventBytes)
            throw new ArgumentException($"An event can't be larger than {Limits.EventBytes} bytes, but this one has {data.Length}.");

        connection?.Call(hub => hub.SendAsync(nameof(IServiceCalls.Raise), code, data));
    }

    public void Pump()
    {
        for (int count = inbox.Count; count > 0 && inbox.TryDequeue(out var action); count--)
        {
            try { action(); }
            // An exception in one event handler mustn't stop the others from running.
            catch (Exception error) { Log.Exception(error, nameof(RealtimeClient)); }
        }
    }

    public void PingRegions() => _ = Task.Run(async () =>
    {
        var pings = serviceAddress is null ? [] : await PingAll(serviceAddress);
        inbox.Enqueue(() =>
        {
            Regions = pings;
            RegionsPinged?.Invoke();
        });
    });

    /// <summary>Closes the connection after waiting briefly for the last calls to arrive.</summary>
    public async ValueTask DisposeAsync()
    {
        connectAttempt?.Cancel();
        if (connection is { } open)
        {
            connection = null;
            try { await open.Close(dropCalls: false).WaitAsync(closeTimeout, clock).ConfigureAwait(false); }
            catch (TimeoutException) { }
        }
        await finder.DisposeAsync().ConfigureAwait(false);
    }

    /// <summary>Connects and signs in to the service in the background. <see cref="Pump"/> then applies the result.</summary>
    /// <param name="returnTo">Room to rejoin once connected, or null.</param>
    private async Task Open(RoomView? returnTo)
    {
        State = LinkState.Connecting;
        var attempt = connectAttempt = new CancellationTokenSource();
        HubConnection? hub = null;
        try
        {
            // Run this on another thread, so that it can't hold up the current frame.
            await Task.Run(async () =>
            {
                serviceAddress = await finder.Find(signIn, returnTo?.Name ?? signIn.Room, returnTo is null ? null : serviceAddress, attempt.Token);

                using var timeout = CancellationTokenSource.CreateLinkedTokenSource(attempt.Token);
                timeout.CancelAfter(connectTimeout);
                hub = Build(await FindRegion(serviceAddress, signIn.Region, timeout.Token));
                await hub.StartAsync(timeout.Token);
                await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, signIn.Version, secret, timeout.Token);
            }).ConfigureAwait(false);

            inbox.Enqueue(() => Begin(hub!, attempt, returnTo));
        }
        catch (Exception error)
        {
            if (hub is not null) await hub.DisposeAsync().ConfigureAwait(false);
            inbox.Enqueue(() =>
            {
                if (connectAttempt == attempt) End(GetReason(error));
            });
        }
    }

    private static DisconnectReason GetReason(Exception connectError)
    {
        if (connectError is not HubException) return DisconnectReason.Unreachable;
        return connectError.Message.Contains(ServiceAddress.WrongVersion) ? DisconnectReason.WrongVersion : DisconnectReason.Refused;
    }

    private void Begin(HubConnection hub, CancellationTokenSource attempt, RoomView? returnTo)
    {
        bool isCancelled = connectAttempt != attempt;
        if (isCancelled)
        {
            _ = hub.DisposeAsync().AsTask();
            return;
        }

        connectAttempt = null;
        connection = new(hub);
        latestUpdate = null;
        isReturning = false;
        State = LinkState.Ready;
        Region = signIn.Region ?? "";

        // The connection may already have been lost again.
        if (hub.State != HubConnectionState.Connected) End(DisconnectReason.TimedOut);
        else if (returnTo is not null) ReturnTo(returnTo);
        else Connected?.Invoke();
    }

    private HubConnection Build(Uri service)
    {
        var hub = new HubConnectionBuilder()
            .WithUrl(new Uri(service, ServiceAddress.Duels), options =>
            {
                options.SkipNegotiation = true;
                options.Transports = HttpTransportType.WebSockets;
                if (HomeNetwork.IsNear(service)) options.WebSocketConfiguration = static socket => socket.Proxy = null;
            })
            .WithServerTimeout(TimeSpan.FromSeconds(5))
            .WithKeepAliveInterval(TimeSpan.FromSeconds(2))
            .AddMessagePackProtocol()
            .Build();

        hub.On<RoomView>(nameof(IPlayerCalls.RoomChanged), room => Post(hub, () => Update(room)));
        hub.On<byte, byte[]>(nameof(IPlayerCalls.Event), (code, data) => Post(hub, () =>
        {
            if (Room is not null) EventReceived?.Invoke(code, data);
        }));
        hub.On(nameof(IPlayerCalls.Awake), static () => { });

        // A timeout, a broken connection and a service shutdown each cause a different exception, but the player can rejoin after any of
        // them.
        hub.Closed += _ =>
        {
            Post(hub, () => End(DisconnectReason.TimedOut));
            return Task.CompletedTask;
        };
        return hub;
    }

    /// <summary>
    /// Queues an action for the next <see cref="Pump"/>. It is skipped if <paramref name="hub"/> is no longer the current connection by
    /// then.
    /// </summary>
    private void Post(HubConnection hub, Action action) => inbox.Enqueue(() =>
    {
        if (connection?.Hub == hub) action();
    });

    private void End(DisconnectReason reason)
    {
        if (State == LinkState.Offline) return;
        connectAttempt?.Cancel();
        _ = connection?.Close(dropCalls: reason != DisconnectReason.ByPlayer);

        connectAttempt = null;
        connection = null;
        Room = null;
        State = LinkState.Offline;
        Disconnected?.Invoke(reason);
    }

    private void ReturnTo(RoomView room)
    {
        isReturning = true;
        Enter(hub => hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.Rejoin), room, plan));
    }

    private void Enter(Func<HubConnection, Task<JoinAnswer>> call) => connection?.Call(async hub =>
    {
        JoinAnswer answer;
        try { answer = await call(hub); }
        catch (HubException)
        {
            // The service has an internal problem, for example with its database. The game tries again after a lost connection.
            Post(hub, () => End(DisconnectReason.TimedOut));
            throw;
        }

        Post(hub, () =>
        {
            isReturning = false;
            if (answer.Room is not { } room)
            {
                JoinFailed?.Invoke(answer.Error);
                return;
            }

            Room = lastRoom = room;
            State = LinkState.InRoom;
            Joined?.Invoke();
            if (latestUpdate is not null) Update(latestUpdate);
        });
    });

    /// <summary>
    /// Applies a room state sent by the service, unless it is outdated. Also stores it, because it can arrive before the answer to the call
    /// that joined the room.
    /// </summary>
    private void Update(RoomView room)
    {
        latestUpdate = room;
        if (Room is not { } previous || previous.Name != room.Name || previous.Revision >= room.Revision) return;

        Room = lastRoom = room;
        foreach (var player in room.Players)
            if (!player.IsAway && !IsConnected(previous, player)) PlayerEntered?.Invoke(player);

        foreach (var player in previous.Players)
        {
            if (player.IsAway || IsConnected(room, player)) continue;
            PlayerLeft?.Invoke(room.Players.FirstOrDefault(it => it.UserId == player.UserId) ?? player);
        }
    }

    private static bool IsConnected(RoomView room, RoomPlayer player) => room.Players.Any(it => it.UserId == player.UserId && !it.IsAway);

    /// <summary>
    /// Returns the address of the region with the given code, or <paramref name="service"/> if the code is null or unknown.
    /// </summary>
    private static async Task<Uri> FindRegion(Uri service, string? code, CancellationToken stop)
    {
        if (code is null) return service;
        using var web = new HttpClient();
        var regions = await web.GetFromJsonAsync<Region[]>(new Uri(service, ServiceAddress.Regions), stop);
        return regions?.FirstOrDefault(it => it.Code == code) is { } region ? new(region.Address) : service;
    }

    private async Task<RegionPing[]> PingAll(Uri service)
    {
        using var web = new HttpClient { Timeout = pingTimeout };
        try
        {
            var regions = await web.GetFromJsonAsync<Region[]>(new Uri(service, ServiceAddress.Regions));
            var times = await Task.WhenAll((regions ?? []).Select(async region => (region.Code, Time: await Ping(web, region))));
            return [.. times.Where(static it => it.Time is not null).Select(static it => new RegionPing(it.Code, it.Time!.Value))];
        }
        catch (Exception error) when (IsUnavailable(error)) { return []; }
    }

    /// <summary>
    /// Pings a region several times and returns the shortest response time, in milliseconds. Returns null if the region can't be reached or
    /// isn't accepting new players.
    /// </summary>
    private async Task<int?> Ping(HttpClient web, Region region)
    {
        try
        {
            double shortest = double.MaxValue;
            for (int i = 0; i < PingAttempts; i++)
            {
                long start = clock.GetTimestamp();
                // A service responds with an error status while it isn't accepting new players.
                using var response = (await web.GetAsync(new Uri(new Uri(region.Address), ServiceAddress.Ping))).EnsureSuccessStatusCode();
                shortest = Math.Min(shortest, clock.GetElapsedTime(start).TotalMilliseconds);
            }
            return (int)shortest;
        }
        catch (Exception error) when (IsUnavailable(error)) { return null; }
    }

    /// <summary>Whether an exception means that a service can't be reached or sent an unusable response.</summary>
    private static bool IsUnavailable(Exception error) =>
        error is HttpRequestException or OperationCanceledException or System.Text.Json.JsonException or UriFormatException;

    /// <summary>
    /// An open connection to the service, with a queue of outgoing calls. Calls run one at a time, so that events are sent in order.
    /// </summary>
    [SuppressMessage("Design", "CA1001", Justification = "Close disposes the hub")]
    private sealed class Connection
    {
        private readonly Channel<Func<HubConnection, Task>> calls = Channel.CreateUnbounded<Func<HubConnection, Task>>(new() { SingleReader = true });
        private readonly Task callLoop;

        public Connection(HubConnection hub)
        {
            Hub = hub;
            callLoop = Task.Run(RunCalls);
        }

        public HubConnection Hub { get; }

        public void Call(Func<HubConnection, Task> call) => calls.Writer.TryWrite(call);

        /// <summary>Closes the connection. Later calls are ignored.</summary>
        /// <param name="dropCalls">Whether to close immediately instead of waiting for the queued calls to be delivered.</param>
        public async Task Close(bool dropCalls)
        {
            // Closing a connection drops any unsent calls, so wait for the answer to one last call. By then, all earlier ones have arrived.
            if (!dropCalls) Call(static hub => hub.InvokeAsync(nameof(IServiceCalls.Leave), true));
            calls.Writer.TryComplete();
            if (!dropCalls) await callLoop.ConfigureAwait(false);
            await Hub.DisposeAsync().ConfigureAwait(false);
        }

        private async Task RunCalls()
        {
            await foreach (var call in calls.Reader.ReadAllAsync())
            {
                try { await call(Hub); }
                catch (Exception) when (Hub.State != HubConnectionState.Connected) { return; }  // the hub's Closed event handles this
                catch (HubException error) { Log.Exception(error, nameof(RealtimeClient)); }    // the service refused the call
            }
        }
    }
}
