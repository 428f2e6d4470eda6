using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>Who is in a room. The events of a battle don't pass through here, so the room can move to another server meanwhile.</summary>
public sealed class RoomGrain([PersistentState("room", RoomGrain.Storage)] IPersistentState<Room> saved, Gates gates, TimeProvider clock) : Grain, IRoomGrain
{
    public const string Storage = "rooms";

    private static readonly TimeSpan lookInterval = TimeSpan.FromSeconds(2), patience = TimeSpan.FromSeconds(1);

    private long lastSave;

    private Room Room => saved.State;

    private string Key => this.GetPrimaryKeyString();

    private DateTime Now => clock.GetUtcNow().UtcDateTime;

    private ILobbyGrain? Lobby => Room.Plan.Tags is { } tags ? GrainFactory.GetGrain<ILobbyGrain>(Keys.Lobby(Key, tags.Version, tags.Low)) : null;

    public override Task OnActivateAsync(CancellationToken cancellationToken)
    {
        this.RegisterGrainTimer(Look, new GrainTimerCreationOptions(lookInterval, lookInterval) { KeepAlive = true });
        return Task.CompletedTask;
    }

    public async Task<Joining> Join(string user, PlayerLink link, RoomPlan plan)
    {
        // Its players may have gone with their server, and nobody has cleared it away.
        Room.Expire(Now);
        bool isNew = !saved.RecordExists || Room.IsOver(Now);
        if (!isNew && Room.Forget(user, link, Now))
        {
            // The other one may have gone with his server, which shows when he is told.
            if (!Room.IsEmpty) await KeepUp(hasChanged: true);
            isNew = Room.IsEmpty;
        }
        if (isNew) saved.State = Room.Create(Keys.RoomName(Key), plan);
        return await Enter(user, link, onlyBack: false);
    }

    public Task<Joining> Rejoin(string user, PlayerLink link, RoomPlan plan, RoomView memory)
    {
        if (!saved.RecordExists) saved.State = Room.Restore(memory, plan, Now);
        else if (Room.Awaits(user, memory)) saved.State = Room.Restore(memory, plan, Now, Room);
        return Enter(user, link, onlyBack: true);
    }

    public async Task Leave(PlayerLink link, bool mayReturn)
    {
        // Otherwise it is the late end of a connection that the player has replaced.
        if (Room.Seats.Find(it => it.Link == link) is not { } seat) return;
        Room.Leave(seat, mayReturn, Now);
        seat.Link = null;
        await KeepUp(hasChanged: true);
    }

    public async Task Hear(PlayerLink link)
    {
        if (Room.Seats.Find(it => it.Link == link && it.AwaySince is not null) is not { } seat) return;
        seat.AwaySince = null;
        await KeepUp(hasChanged: true);
    }

    public async Task Change(PlayerLink link, bool isOpen, bool isVisible, int keepEmptyMs)
    {
        if (Room.Seats.TrueForAll(seat => seat.Link != link) || (Room.IsOpen, Room.IsVisible, Room.KeepEmptyMs) == (isOpen, isVisible, keepEmptyMs)) return;
        (Room.IsOpen, Room.IsVisible, Room.KeepEmptyMs) = (isOpen, isVisible, keepEmptyMs);
        if (!isVisible && Lobby is { } lobby) await lobby.Withdraw(Key);
        await KeepUp(hasChanged: true);
    }

    private async Task<Joining> Enter(string user, PlayerLink link, bool onlyBack)
    {
        var answer = Room.Join(user, link, onlyBack);
        if (answer.Error != JoinError.None) return new(answer, null);
        await Save();
        // The other one hears of the player before the player's first event.
        await Tell(link);
        await OfferAgain();
        return new(answer with { Room = Room.View }, Other(link)?.Link);
    }

    /// <summary>Finds players whose server has died, and gives up seats that were kept long enough.</summary>
    private async Task Look()
    {
        if (!saved.RecordExists)
        {
            DeactivateOnIdle();
            return;
        }
        bool hasChanged = false;
        foreach (var seat in Present(except: null).Where(seat => !gates.ContainsKey(seat.Link!.Connection))) hasChanged |= !await Reaches(seat, static gate => gate.Answer());
        await KeepUp(hasChanged | Room.Expire(Now) | clock.GetElapsedTime(lastSave) > Cluster.RoomExpiry / 2);
        if (saved.RecordExists) await OfferAgain();
    }

    private async Task KeepUp(bool hasChanged)
    {
        if (Room.IsOver(Now))
        {
            if (Lobby is { } lobby) await lobby.Withdraw(Key);
            await saved.ClearStateAsync();
            DeactivateOnIdle();
        }
        else if (hasChanged)
        {
            await Save();
            int present = Present(except: null).Length;
            await Tell(except: null);
            // Who was told first doesn't know yet that another can't be reached.
            if (Present(except: null).Length < present) await KeepUp(hasChanged: true);
        }
    }

    private Task Save()
    {
        (Room.Revision, lastSave) = (Room.Revision + 1, clock.GetTimestamp());
        return saved.WriteStateAsync();
    }

    /// <summary>In case the lobby was lost with its server.</summary>
    private Task OfferAgain() => Room.IsVisible && Lobby is { } lobby ? lobby.Add(new(Key, Room.Plan)) : Task.CompletedTask;

    private async Task Tell(PlayerLink? except)
    {
        foreach (var seat in Present(except)) await Reaches(seat, gate => gate.RoomChanged(Room.View, Other(seat.Link!)?.Link));
    }

    private async Task<bool> Reaches(Seat seat, Func<IPlayerGate, Task> call)
    {
        var link = seat.Link!;
        try
        {
            await call(link.Gate).WaitAsync(patience, clock);
            return true;
        }
        // Nobody has come yet who would wait for him, and without his seat nobody would find him.
        catch (TimeoutException) when (Room.IsOpen) { return true; }
        catch (TimeoutException) { _ = AskAgain(link); }
        catch (OrleansException) { }
        Room.Leave(seat, mayReturn: true, Now);
        return false;
    }

    /// <summary>A very busy server takes its time, and its players were there all along.</summary>
    private async Task AskAgain(PlayerLink link)
    {
        try
        {
            await link.Gate.Answer();
            await this.AsReference<IRoomGrain>().Hear(link);
        }
        catch (Exception error) when (error is TimeoutException or OrleansException) { }
    }

    private Seat[] Present(PlayerLink? except) => [.. Room.Seats.Where(seat => seat.AwaySince is null && seat.Link != except)];

    private Seat? Other(PlayerLink link) => Room.Seats.Find(seat => seat.Link != link && seat.AwaySince is null);
}
