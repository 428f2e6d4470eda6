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

/// <summary>The link to others through a service. All that it waits for happens on other threads; what comes of it waits for <see cref="Pump"/>.</summary>
/// <param name="secret">See <see cref="PlayerSecret"/>.</param>
public sealed class RealtimeClient(IServiceFinder finder, byte[] secret, TimeProvider clock) : IRealtime
{
    private const int PingTries = 3;

    private static readonly TimeSpan connectPatience = TimeSpan.FromSeconds(5), pingPatience = TimeSpan.FromSeconds(2), farewell = TimeSpan.FromSeconds(0.5);

    private readonly ConcurrentQueue<Action> inbox = new();
    private Line? line;
    private CancellationTokenSource? connecting;
    private SignIn signIn = new("");
    private Uri? address;
    private RoomView? memory, news;
    private bool isReturning;
    private RoomPlan plan = new(Limits.KeepMs, 0, null);

    public event Action? Connected;
    public event Action<LostCause>? Disconnected;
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

    public void Greet() => finder.Greet();

    public void Connect(SignIn request)
    {
        if (State != LinkState.Offline) return;
        signIn = request;
        _ = Open(returnTo: null);
    }

    public void Disconnect() => inbox.Enqueue(() => End(LostCause.ByPlayer));

    public void JoinRandom(RoomFilter filter, RoomPlan? otherwise)
    {
        // A room of somebody else's is kept as long as one's own would be.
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
        if (memory is not { } room) inbox.Enqueue(() => JoinFailed?.Invoke(JoinError.NotFound));
        else if (State == LinkState.Offline) _ = Open(room);
        else if (State == LinkState.Ready && !isReturning) Return(room);
    }

    public void Leave(bool mayReturn) => line?.Call(async hub =>
    {
        await hub.InvokeAsync(nameof(IServiceCalls.Leave), mayReturn);
        Tell(hub, () =>
        {
            if (Room is not null) (Room, news, State) = (null, null, LinkState.Ready);
        });
    });

    public void ChangeRoom(bool isOpen, bool isVisible, int keepEmptyMs)
    {
        plan = plan with { KeepEmptyMs = keepEmptyMs };
        line?.Call(hub => hub.SendAsync(nameof(IServiceCalls.Change), isOpen, isVisible, keepEmptyMs));
    }

    public void Raise(byte code, byte[] data)
    {
        if (data.Length > Limits.EventBytes) throw new ArgumentException($"An event holds at most {Limits.EventBytes} bytes, this one has {data.Length}.");
        line?.Call(hub => hub.SendAsync(nameof(IServiceCalls.Raise), code, data));
    }

    /// <summary>An error in a handler ends that call only.</summary>
    public void Pump()
    {
        for (int count = inbox.Count; count > 0 && inbox.TryDequeue(out var tell); count--)
        {
            try { tell(); }
            catch (Exception error) { Log.Fault(error, nameof(RealtimeClient)); }
        }
    }

    public void PingRegions() => _ = Task.Run(async () =>
    {
        var found = address is null ? [] : await Ping(address);
        inbox.Enqueue(() =>
        {
            Regions = found;
            RegionsPinged?.Invoke();
        });
    });

    /// <summary>Waits a moment for what was said last.</summary>
    public async ValueTask DisposeAsync()
    {
        connecting?.Cancel();
        if (line is { } open)
        {
            line = null;
            try { await open.Close(hurry: false).WaitAsync(farewell, clock).ConfigureAwait(false); }
            catch (TimeoutException) { }
        }
        await finder.DisposeAsync().ConfigureAwait(false);
    }

    private async Task Open(RoomView? returnTo)
    {
        State = LinkState.Connecting;
        var stop = connecting = new CancellationTokenSource();
        HubConnection? hub = null;
        try
        {
            // Nothing of this may hold up the frame that asks for it.
            await Task.Run(async () =>
            {
                address = await finder.Find(signIn, returnTo?.Name ?? signIn.Room, returnTo is null ? null : address, stop.Token);
                using var patience = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
                patience.CancelAfter(connectPatience);
                hub = Build(await Choose(address, signIn.Region, patience.Token));
                await hub.StartAsync(patience.Token);
                await hub.InvokeAsync<string>(nameof(IServiceCalls.SignIn), Limits.ProtocolVersion, signIn.Version, secret, patience.Token);
            }).ConfigureAwait(false);
            inbox.Enqueue(() => Begin(hub!, stop, returnTo));
        }
        catch (Exception error)
        {
            if (hub is not null) await hub.DisposeAsync().ConfigureAwait(false);
            var cause = error is not HubException ? LostCause.Unreachable : error.Message.Contains(ServiceAddress.WrongVersion) ? LostCause.WrongVersion : LostCause.Refused;
            inbox.Enqueue(() =>
            {
                if (connecting == stop) End(cause);
            });
        }
    }

    private void Begin(HubConnection hub, CancellationTokenSource attempt, RoomView? returnTo)
    {
        if (connecting != attempt)
        {
            _ = hub.DisposeAsync().AsTask();
            return;
        }
        (connecting, line, news, isReturning, State, Region) = (null, new(hub), null, false, LinkState.Ready, signIn.Region ?? "");
        // It may have been lost again meanwhile.
        if (hub.State != HubConnectionState.Connected) End(LostCause.TimedOut);
        else if (returnTo is not null) Return(returnTo);
        else Connected?.Invoke();
    }

    private HubConnection Build(Uri service)
    {
        var hub = new HubConnectionBuilder().WithUrl(new Uri(service, ServiceAddress.Duels), connection =>
        {
            (connection.SkipNegotiation, connection.Transports) = (true, HttpTransportType.WebSockets);
            if (HomeNetwork.IsNear(service)) connection.WebSocketConfiguration = static socket => socket.Proxy = null;
        }).WithServerTimeout(TimeSpan.FromSeconds(5)).WithKeepAliveInterval(TimeSpan.FromSeconds(2)).AddMessagePackProtocol().Build();
        hub.On<RoomView>(nameof(IPlayerCalls.RoomChanged), room => Tell(hub, () => Show(room)));
        hub.On<byte, byte[]>(nameof(IPlayerCalls.Event), (code, data) => Tell(hub, () =>
        {
            if (Room is not null) EventReceived?.Invoke(code, data);
        }));
        hub.On(nameof(IPlayerCalls.Awake), static () => { });
        // Silence, a broken connection, a service that ends: each has an error of its own, and coming back is right for all.
        hub.Closed += _ =>
        {
            Tell(hub, () => End(LostCause.TimedOut));
            return Task.CompletedTask;
        };
        return hub;
    }

    /// <summary>What a connection says that was given up is dropped.</summary>
    private void Tell(HubConnection hub, Action tell) => inbox.Enqueue(() =>
    {
        if (line?.Hub == hub) tell();
    });

    private void End(LostCause cause)
    {
        if (State == LinkState.Offline) return;
        connecting?.Cancel();
        _ = line?.Close(hurry: cause != LostCause.ByPlayer);
        (connecting, line, Room, State) = (null, null, null, LinkState.Offline);
        Disconnected?.Invoke(cause);
    }

    private void Return(RoomView room)
    {
        isReturning = true;
        Enter(hub => hub.InvokeAsync<JoinAnswer>(nameof(IServiceCalls.Rejoin), room, plan));
    }

    private void Enter(Func<HubConnection, Task<JoinAnswer>> call) => line?.Call(async hub =>
    {
        var answer = await call(hub);
        Tell(hub, () =>
        {
            isReturning = false;
            if (answer.Room is not { } room)
            {
                JoinFailed?.Invoke(answer.Error);
                return;
            }
            (Room, memory, State) = (room, room, LinkState.InRoom);
            Joined?.Invoke();
            if (news is not null) Show(news);
        });
    });

    /// <summary>News of a room can come before the answer to who has just joined it.</summary>
    private void Show(RoomView now)
    {
        news = now;
        if (Room is not { } before || before.Name != now.Name || before.Revision >= now.Revision) return;
        Room = memory = now;
        foreach (var player in now.Players)
            if (!player.IsAway && !IsThere(before, player)) PlayerEntered?.Invoke(player);
        foreach (var player in before.Players)
            if (!player.IsAway && !IsThere(now, player)) PlayerLeft?.Invoke(now.Players.FirstOrDefault(it => it.UserId == player.UserId) ?? player);
    }

    private static bool IsThere(RoomView room, RoomPlayer player) => room.Players.Any(it => it.UserId == player.UserId && !it.IsAway);

    /// <summary>The address of a region; the service's own if it knows no such region.</summary>
    private static async Task<Uri> Choose(Uri service, string? region, CancellationToken stop)
    {
        if (region is null) return service;
        using var web = new HttpClient();
        var regions = await web.GetFromJsonAsync<Region[]>(new Uri(service, ServiceAddress.Regions), stop);
        return regions?.FirstOrDefault(it => it.Code == region) is { } found ? new(found.Address) : service;
    }

    private async Task<RegionPing[]> Ping(Uri service)
    {
        using var web = new HttpClient { Timeout = pingPatience };
        try
        {
            var regions = await web.GetFromJsonAsync<Region[]>(new Uri(service, ServiceAddress.Regions));
            var times = await Task.WhenAll((regions ?? []).Select(async region => (region.Code, Time: await Ping(web, region))));
            return [.. times.Where(static it => it.Time is not null).Select(static it => new RegionPing(it.Code, it.Time!.Value))];
        }
        catch (Exception error) when (IsSilence(error)) { return []; }
    }

    /// <summary>The shortest of a few times in milliseconds; null if nobody answers.</summary>
    private async Task<int?> Ping(HttpClient web, Region region)
    {
        try
        {
            double best = double.MaxValue;
            for (int i = 0; i < PingTries; i++)
            {
                long start = clock.GetTimestamp();
                // One where nobody new can meet says so.
                using var answer = (await web.GetAsync(new Uri(new Uri(region.Address), ServiceAddress.Ping))).EnsureSuccessStatusCode();
                best = Math.Min(best, clock.GetElapsedTime(start).TotalMilliseconds);
            }
            return (int)best;
        }
        catch (Exception error) when (IsSilence(error)) { return null; }
    }

    private static bool IsSilence(Exception error) => error is HttpRequestException or OperationCanceledException or System.Text.Json.JsonException or UriFormatException;

    /// <summary>An open connection, with the calls that wait for it: one after the other, so that events leave in their order.</summary>
    [SuppressMessage("Design", "CA1001", Justification = "Close does it")]
    private sealed class Line
    {
        private readonly Channel<Func<HubConnection, Task>> calls = Channel.CreateUnbounded<Func<HubConnection, Task>>(new() { SingleReader = true });
        private readonly Task sending;

        public Line(HubConnection hub)
        {
            Hub = hub;
            sending = Task.Run(Send);
        }

        public HubConnection Hub { get; }

        public void Call(Func<HubConnection, Task> call) => calls.Writer.TryWrite(call);

        /// <param name="hurry">What was said last needn't arrive.</param>
        public async Task Close(bool hurry)
        {
            // The connection drops what it hasn't sent yet when it closes; an answer tells that all before has arrived.
            if (!hurry) Call(static hub => hub.InvokeAsync(nameof(IServiceCalls.Leave), true));
            calls.Writer.TryComplete();
            if (!hurry) await sending.ConfigureAwait(false);
            await Hub.DisposeAsync().ConfigureAwait(false);
        }

        private async Task Send()
        {
            await foreach (var call in calls.Reader.ReadAllAsync())
            {
                try { await call(Hub); }
                catch (Exception) when (Hub.State != HubConnectionState.Connected) { return; }  // Closed tells the game
                catch (HubException error) { Log.Fault(error, nameof(RealtimeClient)); }        // the service didn't accept the call
            }
        }
    }
}
