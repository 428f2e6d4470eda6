using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>What a connected game can call. Nothing that it sends is trusted. A call ends before the next one of the same connection begins, which keeps the order.</summary>
internal sealed class DuelHub(IGrainFactory grains, Gates gates, Doorkeeper door, IHubContext<DuelHub> hub, TimeProvider clock) : Hub, IServiceCalls
{
    /// <summary>For a moment after a server's death the others still look for rooms there.</summary>
    private const int Tries = 12;

    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(250), patience = TimeSpan.FromSeconds(1);

    private static readonly JoinAnswer refusal = new(JoinError.Refused, null);

    private Gate Me => gates.TryGetValue(Context.ConnectionId, out var gate) ? gate : throw new HubException("sign in first");

    public Task<string> SignIn(int protocolVersion, string version, byte[] secret)
    {
        if (protocolVersion != Limits.ProtocolVersion) throw new HubException(ServiceAddress.WrongVersion);
        if (secret is not { Length: Limits.SecretBytes } || !IsVersion(version) || gates.ContainsKey(Context.ConnectionId)) throw new HubException("bad request");
        string user = PublicId.Of(secret);
        var gate = new Gate(hub.Clients.Client(Context.ConnectionId), user, version, clock);
        gate.Link = new(Context.ConnectionId, grains.CreateObjectReference<IPlayerGate>(gate));
        gates[Context.ConnectionId] = gate;
        Doorkeeper.Welcome(Context);
        _ = gate.KeepAwake(Context.ConnectionAborted);
        return Task.FromResult(user);
    }

    public async Task<JoinAnswer> JoinRandom(RoomFilter filter, RoomPlan? otherwise)
    {
        var me = Me;
        if (filter is null || !IsVersion(filter.Version) || !door.LetsMeet(Context)) return refusal;
        if (otherwise is not null && (!IsPlan(otherwise) || otherwise.Tags is not { } tags || (tags.Version, tags.Low) != (filter.Version, filter.Low))) return refusal;
        var lobby = grains.GetGrain<ILobbyGrain>(Keys.Lobby(me.Version + "/", filter.Version, filter.Low));
        while (true)
        {
            var own = otherwise is null ? null : new Offer(Keys.Room(me.Version, Guid.NewGuid().ToString("N")), otherwise);
            while (await Persist(() => lobby.Match(filter, own)) is { } found)
                if (await Join(found) is { Error: JoinError.None } joined) return joined;
            if (own is null) return new(JoinError.NoMatch, null);
            // In a crowd two others can have met there before its owner comes.
            if (await Join(own) is { Error: JoinError.None } first) return first;
        }

        Task<JoinAnswer> Join(Offer offer) => Enter(offer.Room, (room, gate) => room.Join(gate.User, gate.Link, offer.Plan));
    }

    public async Task<JoinAnswer> JoinOrCreate(string name, RoomPlan plan)
    {
        var me = Me;
        if (!IsName(name) || !IsPlan(plan)) return refusal;
        if (!door.LetsMeet(Context)) return new(JoinError.Full, null);
        return await Enter(Keys.Room(me.Version, name), (room, gate) => room.Join(gate.User, gate.Link, plan));
    }

    public async Task<JoinAnswer> Rejoin(RoomView memory, RoomPlan plan)
    {
        var me = Me;
        if (!IsMemory(memory, me.User) || !IsPlan(plan)) return refusal;
        return await Enter(Keys.Room(me.Version, memory.Name), (room, gate) => room.Rejoin(gate.User, gate.Link, plan, memory));
    }

    public async Task Leave(bool mayReturn)
    {
        var me = Me;
        if (me.Room is not { } room) return;
        me.Leave();
        await Persist(async () =>
        {
            await room.Leave(me.Link, mayReturn);
            return true;
        });
    }

    public async Task Change(bool isOpen, bool isVisible, int keepEmptyMs)
    {
        var me = Me;
        if (me.Room is not { } room) return;
        await Persist(async () =>
        {
            await room.Change(me.Link, isOpen, isVisible, Math.Clamp(keepEmptyMs, 0, Limits.KeepMs));
            return true;
        });
    }

    public async Task Raise(byte code, byte[] data)
    {
        var me = Me;
        if (me.Other is not { } other || data is not { Length: <= Limits.EventBytes }) return;
        if (gates.TryGetValue(other.Connection, out var here))
        {
            await here.Event(code, data);
            return;
        }
        // If it gets lost, the room finds out why and tells, and the games send again what is missing.
        if (clock.GetTimestamp() < me.HoldsBackUntil) return;
        try { await other.Gate.Event(code, data).WaitAsync(patience, clock); }
        catch (ClientNotAvailableException) { me.Forget(other); }
        // Each call to a server that doesn't answer would take so long, and what comes later would wait behind it.
        catch (Exception error) when (error is TimeoutException or OrleansException) { me.HoldsBackUntil = clock.GetTimestamp() + (long)(patience.TotalSeconds * clock.TimestampFrequency); }
    }

    public override async Task OnDisconnectedAsync(Exception? exception)
    {
        if (!gates.TryGetValue(Context.ConnectionId, out var me)) return;
        try { await Leave(mayReturn: true); }
        finally
        {
            gates.TryRemove(Context.ConnectionId, out _);
            grains.DeleteObjectReference<IPlayerGate>(me.Link.Gate);
        }
    }

    // What arrives can lack anything, whatever the records promise.

    private static bool IsVersion(string? text) => text is { Length: > 0 and <= Limits.VersionLength } && !text.Contains('/');

    private static bool IsName(string? text) => text is { Length: >= 4 and <= Limits.NameLength } && text.All(char.IsAsciiLetterOrDigit);

    private static bool IsPlan(RoomPlan? plan) =>
        plan is { KeepPlayerMs: >= 0 and <= Limits.KeepMs, KeepEmptyMs: >= 0 and <= Limits.KeepMs } && (plan.Tags is null || IsVersion(plan.Tags.Version));

    private static bool IsMemory(RoomView? room, string user) =>
        room is { Players: { Length: > 0 and <= Limits.PlayersInRoom } players } && IsName(room.Name)
        && players.All(static player => player is { Seat: > 0 and < 1000, UserId.Length: > 0 and <= Limits.NameLength })
        && players.DistinctBy(static player => player.Seat).Count() == players.Length && players.Any(player => player.UserId == user);

    private async Task<JoinAnswer> Enter(string key, Func<IRoomGrain, Gate, Task<Joining>> join)
    {
        var me = Me;
        // Who asks twice for the same room stays in it.
        if (me.Room?.GetPrimaryKeyString() != key) await Leave(mayReturn: false);
        var room = grains.GetGrain<IRoomGrain>(key);
        var joining = await Persist(() => join(room, me));
        if (joining.Answer.Error == JoinError.None) me.Enter(room, joining);
        return joining.Answer;
    }

    private async Task<T> Persist<T>(Func<Task<T>> call)
    {
        for (int tries = 1; ; tries++)
        {
            try { return await call(); }
            catch (OrleansException) when (tries < Tries) { await Task.Delay(pause, clock); }
        }
    }
}
