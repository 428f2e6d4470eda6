using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>
/// SignalR hub that handles calls from clients. All arguments are untrusted. Each connection's calls run one at a time, so events stay in
/// order.
/// </summary>
internal sealed class DuelHub(
    IGrainFactory grains,
    PlayerConnections connections,
    ConnectionLimiter limiter,
    IHubContext<DuelHub> hub,
    TimeProvider clock)
    : Hub, IServiceCalls
{
    /// <summary>
    /// Maximum number of attempts to call a room or lobby. Calls can fail for a moment after the server hosting it has died.
    /// </summary>
    private const int MaxAttempts = 12;

    private static readonly TimeSpan retryInterval = TimeSpan.FromMilliseconds(250);
    private static readonly TimeSpan relayTimeout = TimeSpan.FromSeconds(1);

    private static readonly JoinAnswer refusal = new(JoinError.Refused, null);

    private PlayerConnection Caller => connections.TryGetValue(Context.ConnectionId, out var caller) ? caller : throw new HubException("sign in first");

    public Task<string> SignIn(int protocolVersion, string version, byte[] secret)
    {
        if (protocolVersion != Limits.ProtocolVersion) throw new HubException(ServiceAddress.WrongVersion);
        bool isValid = secret is { Length: Limits.SecretBytes } && IsValidVersion(version) && !connections.ContainsKey(Context.ConnectionId);
        if (!isValid) throw new HubException("bad request");

        string user = PublicId.Of(secret);
        var caller = new PlayerConnection(hub.Clients.Client(Context.ConnectionId), user, version, clock);
        caller.Link = new(Context.ConnectionId, grains.CreateObjectReference<IPlayerGate>(caller));
        connections[Context.ConnectionId] = caller;
        ConnectionLimiter.OnSignedIn(Context);
        _ = caller.SendKeepAlives(Context.ConnectionAborted);
        return Task.FromResult(user);
    }

    public async Task<JoinAnswer> JoinRandom(RoomFilter filter, RoomPlan? otherwise)
    {
        var caller = Caller;
        if (filter is null || !IsValidVersion(filter.Version) || !limiter.AllowsNewDuel(Context)) return refusal;
        if (otherwise is not null && !IsValidPlanFor(filter, otherwise)) return refusal;

        var lobby = grains.GetGrain<ILobbyGrain>(Keys.Lobby(caller.Version + "/", filter.Version, filter.Low));
        while (true)
        {
            var ownOffer = otherwise is null ? null : new Offer(Keys.Room(caller.Version, Guid.NewGuid().ToString("N")), otherwise);
            while (await Retry(() => lobby.Match(filter, ownOffer)) is { } match)
                if (await Join(match) is { Error: JoinError.None } joined) return joined;

            if (ownOffer is null) return new(JoinError.NoMatch, null);
            // If many players are searching, two others may meet in this room before its creator joins. In that case, start the search
            // again.
            if (await Join(ownOffer) is { Error: JoinError.None } created) return created;
        }

        Task<JoinAnswer> Join(Offer offer) => Enter(offer.Room, (room, player) => room.Join(player.User, player.Link, offer.Plan));
    }

    public async Task<JoinAnswer> JoinOrCreate(string name, RoomPlan plan)
    {
        var caller = Caller;
        if (!IsValidName(name) || !IsValidPlan(plan)) return refusal;
        if (!limiter.AllowsNewDuel(Context)) return new(JoinError.Full, null);
        return await Enter(Keys.Room(caller.Version, name), (room, player) => room.Join(player.User, player.Link, plan));
    }

    public async Task<JoinAnswer> Rejoin(RoomView memory, RoomPlan plan)
    {
        var caller = Caller;
        if (!IsValidRoomState(memory, caller.User) || !IsValidPlan(plan)) return refusal;
        return await Enter(Keys.Room(caller.Version, memory.Name), (room, player) => room.Rejoin(player.User, player.Link, plan, memory));
    }

    public async Task Leave(bool mayReturn)
    {
        var caller = Caller;
        if (caller.Room is not { } room) return;
        caller.Leave();
        await Retry(async () =>
        {
            await room.Leave(caller.Link, mayReturn);
            return true;
        });
    }

    public async Task Change(bool isOpen, bool isVisible, int keepEmptyMs)
    {
        var caller = Caller;
        if (caller.Room is not { } room) return;
        await Retry(async () =>
        {
            await room.Change(caller.Link, isOpen, isVisible, Math.Clamp(keepEmptyMs, 0, Limits.KeepMs));
            return true;
        });
    }

    public async Task Raise(byte code, byte[] data)
    {
        var caller = Caller;
        if (caller.Opponent is not { } opponent || data is not { Length: <= Limits.EventBytes }) return;
        if (connections.TryGetValue(opponent.Connection, out var local))
        {
            await local.Event(code, data);
            return;
        }

        // Events can get lost here. The room detects the cause and notifies the players, and their clients then resend the missing
        // messages.
        if (clock.GetTimestamp() < caller.RelayPauseEnd) return;
        try { await opponent.Gate.Event(code, data).WaitAsync(relayTimeout, clock); }
        catch (ClientNotAvailableException) { caller.ForgetOpponent(opponent); }
        catch (Exception error) when (error is TimeoutException or OrleansException)
        {
            // Without this pause, every call to an unresponsive server would take the full timeout, and later calls would queue up behind
            // it.
            caller.RelayPauseEnd = clock.GetTimestamp() + (long)(relayTimeout.TotalSeconds * clock.TimestampFrequency);
        }
    }

    public override async Task OnDisconnectedAsync(Exception? exception)
    {
        if (!connections.TryGetValue(Context.ConnectionId, out var caller)) return;
        try { await Leave(mayReturn: true); }
        finally
        {
            connections.TryRemove(Context.ConnectionId, out _);
            grains.DeleteObjectReference<IPlayerGate>(caller.Link.Gate);
        }
    }

    // Deserialised arguments can contain null even if their types don't allow it, so the checks below expect null everywhere.

    private static bool IsValidVersion(string? text) => text is { Length: > 0 and <= Limits.VersionLength } && !text.Contains('/');

    private static bool IsValidName(string? text) => text is { Length: >= 4 and <= Limits.NameLength } && text.All(char.IsAsciiLetterOrDigit);

    private static bool IsValidPlan(RoomPlan? plan) =>
        plan is { KeepPlayerMs: >= 0 and <= Limits.KeepMs, KeepEmptyMs: >= 0 and <= Limits.KeepMs } && (plan.Tags is null || IsValidVersion(plan.Tags.Version));

    /// <summary>Whether a room plan is valid and would list its room in the lobby that the filter searches.</summary>
    private static bool IsValidPlanFor(RoomFilter filter, RoomPlan plan) =>
        IsValidPlan(plan) && plan.Tags is { } tags && tags.Version == filter.Version && tags.Low == filter.Low;

    /// <summary>Whether a room state sent by a player is valid and includes a seat for that player.</summary>
    private static bool IsValidRoomState(RoomView? room, string user) =>
        room is { Players: { Length: > 0 and <= Limits.PlayersInRoom } players } && IsValidName(room.Name)
        && players.All(static player => player is { Seat: > 0 and < 1000, UserId.Length: > 0 and <= Limits.NameLength })
        && players.DistinctBy(static player => player.Seat).Count() == players.Length && players.Any(player => player.UserId == user);

    private async Task<JoinAnswer> Enter(string key, Func<IRoomGrain, PlayerConnection, Task<Joining>> join)
    {
        var caller = Caller;
        bool isAlreadyThere = caller.Room?.GetPrimaryKeyString() == key;
        if (!isAlreadyThere) await Leave(mayReturn: false);

        var room = grains.GetGrain<IRoomGrain>(key);
        var joining = await Retry(() => join(room, caller));
        if (joining.Answer.Error == JoinError.None) caller.Enter(room, joining);
        return joining.Answer;
    }

    /// <summary>Calls a room or lobby, and retries while its server can't be reached.</summary>
    private async Task<T> Retry<T>(Func<Task<T>> call)
    {
        for (int attempt = 1; ; attempt++)
        {
            try { return await call(); }
            catch (OrleansException) when (attempt < MaxAttempts) { await Task.Delay(retryInterval, clock); }
        }
    }
}
