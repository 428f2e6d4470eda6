using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// Manages the players of a multiplayer room. Battle events bypass this grain, so a duel continues while the room moves to another server.
/// </summary>
public sealed class RoomGrain(
    [PersistentState("room", RoomGrain.Storage)] IPersistentState<Room> saved,
    PlayerConnections localConnections,
    TimeProvider clock)
    : Grain, IRoomGrain
{
    public const string Storage = "rooms";

    private static readonly TimeSpan checkInterval = TimeSpan.FromSeconds(2);
    private static readonly TimeSpan callTimeout = TimeSpan.FromSeconds(1);

    /// <summary>When the room was last saved, as a clock timestamp. 0 until the first save.</summary>
    private long lastSaveTime;

    private Room Room => saved.State;

    private string Key => this.GetPrimaryKeyString();

    private DateTime Now => clock.GetUtcNow().UtcDateTime;

    /// <summary>Lobby that lists this room for random searches, or null if players can only join the room by name.</summary>
    private ILobbyGrain? Lobby => Room.Plan.Tags is { } tags ? GrainFactory.GetGrain<ILobbyGrain>(Keys.Lobby(Key, tags.Version, tags.Low)) : null;

    public override Task OnActivateAsync(CancellationToken cancellationToken)
    {
        this.RegisterGrainTimer(CheckPlayers, new GrainTimerCreationOptions(checkInterval, checkInterval) { KeepAlive = true });
        return Task.CompletedTask;
    }

    public async Task<Joining> Join(string user, PlayerLink link, RoomPlan plan)
    {
        // A saved room may be left over from a server that died together with its players' connections.
        Room.RemoveExpiredSeats(Now);
        bool isNew = !saved.RecordExists || Room.IsOver(Now);
        if (!isNew && Room.RemoveLostPlayer(user, link, Now))
        {
            // The other player may be gone as well, if their server has died. We find out when we send them the change.
            if (!Room.IsEmpty) await Update(hasChanged: true);
            isNew = Room.IsEmpty;
        }

        if (isNew) saved.State = Room.Create(Keys.RoomName(Key), plan);
        return await Enter(user, link, onlyReturn: false);
    }

    public Task<Joining> Rejoin(string user, PlayerLink link, RoomPlan plan, RoomView memory)
    {
        if (!saved.RecordExists) saved.State = Room.Restore(memory, plan, Now);
        else if (Room.HasPlayersFrom(memory, user)) saved.State = Room.Restore(memory, plan, Now, Room);
        return Enter(user, link, onlyReturn: true);
    }

    public async Task Leave(PlayerLink link, bool mayReturn)
    {
        // If no seat uses this connection, the player has already replaced it with a newer one.
        if (Room.Seats.Find(it => it.Link == link) is not { } seat) return;
        Room.Leave(seat, mayReturn, Now);
        seat.Link = null;
        await Update(hasChanged: true);
    }

    public async Task Hear(PlayerLink link)
    {
        if (Room.Seats.Find(it => it.Link == link && it.AwaySince is not null) is not { } seat) return;
        seat.AwaySince = null;
        await Update(hasChanged: true);
    }

    public async Task Change(PlayerLink link, bool isOpen, bool isVisible, int keepEmptyMs)
    {
        bool isPlayer = Room.Seats.Exists(seat => seat.Link == link);
        bool hasChanged = (Room.IsOpen, Room.IsVisible, Room.KeepEmptyMs) != (isOpen, isVisible, keepEmptyMs);
        if (!isPlayer || !hasChanged) return;

        Room.IsOpen = isOpen;
        Room.IsVisible = isVisible;
        Room.KeepEmptyMs = keepEmptyMs;
        if (!isVisible && Lobby is { } lobby) await lobby.Withdraw(Key);
        await Update(hasChanged: true);
    }

    private async Task<Joining> Enter(string user, PlayerLink link, bool onlyReturn)
    {
        var answer = Room.Join(user, link, onlyReturn);
        if (answer.Error != JoinError.None) return new(answer, null);

        try { await Save(); }
        catch
        {
            // The player hasn't joined, so go back to the saved state. Otherwise, their seat would keep the room closed.
            DeactivateOnIdle();
            throw;
        }
        // The other player must know about this one before receiving events from them.
        await NotifyPlayers(except: link);
        await OfferToLobby();
        return new(answer with { Room = Room.View }, FindOther(link)?.Link);
    }

    /// <summary>
    /// Timer callback that finds players whose server has died, removes expired seats, and deletes the room if nobody can use it any more.
    /// </summary>
    private async Task CheckPlayers()
    {
        if (!saved.RecordExists)
        {
            DeactivateOnIdle();
            return;
        }

        bool hasLostPlayer = false;
        foreach (var seat in FindConnected(except: null))
        {
            bool isLocal = localConnections.ContainsKey(seat.Link!.Connection);
            if (!isLocal && !await TryCall(seat, static player => player.Answer())) hasLostPlayer = true;
        }

        bool hasExpiredSeat = Room.RemoveExpiredSeats(Now);
        bool needsSave = clock.GetElapsedTime(lastSaveTime) > Cluster.RoomExpiry / 2; // otherwise the room would expire in Redis
        await Update(hasLostPlayer || hasExpiredSeat || needsSave);
        if (saved.RecordExists) await OfferToLobby();
    }

    /// <summary>
    /// Deletes the room if nobody can use it any more. Otherwise, if the room has changed, saves it and notifies the connected players.
    /// </summary>
    private async Task Update(bool hasChanged)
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
            int connectedCount = FindConnected(except: null).Length;
            await NotifyPlayers(except: null);

            // Players who couldn't be reached now count as away, but those who were notified before them don't know that yet.
            bool hasLostPlayer = FindConnected(except: null).Length < connectedCount;
            if (hasLostPlayer) await Update(hasChanged: true);
        }
    }

    private async Task Save()
    {
        Room.Revision++;
        await saved.WriteStateAsync();
        lastSaveTime = clock.GetTimestamp();
    }

    /// <summary>
    /// Lists this room in its lobby if the room is visible. Called regularly, because the lobby's list is lost if its server dies.
    /// </summary>
    private Task OfferToLobby() => Room.IsVisible && Lobby is { } lobby ? lobby.Add(new(Key, Room.Plan)) : Task.CompletedTask;

    private async Task NotifyPlayers(PlayerLink? except)
    {
        foreach (var seat in FindConnected(except)) await TryCall(seat, player => player.RoomChanged(Room.View, FindOther(seat.Link!)?.Link));
    }

    /// <summary>Makes a call to a player's connection. If the call fails, marks the player as away or removes them from the room.</summary>
    /// <returns>Whether the player still counts as connected.</returns>
    private async Task<bool> TryCall(Seat seat, Func<IPlayerGate, Task> call)
    {
        var link = seat.Link!;
        try
        {
            await call(link.Gate).WaitAsync(callTimeout, clock);
            return true;
        }
        // Keep the seat in an open room. No opponent is waiting for this player yet, and without a seat, nobody could find them.
        catch (TimeoutException) when (Room.IsOpen) { return true; }
        catch (TimeoutException) { _ = WaitForAnswer(link); }
        catch (OrleansException) { }

        Room.Leave(seat, mayReturn: true, Now);
        return false;
    }

    /// <summary>
    /// Keeps waiting for a connection that didn't answer in time, and marks the player as connected again if it does. Its server may just
    /// be busy.
    /// </summary>
    private async Task WaitForAnswer(PlayerLink link)
    {
        try
        {
            await link.Gate.Answer();
            await this.AsReference<IRoomGrain>().Hear(link);
        }
        catch (Exception error) when (error is TimeoutException or OrleansException) { }
    }

    private Seat[] FindConnected(PlayerLink? except) => [.. Room.Seats.Where(seat => seat.AwaySince is null && seat.Link != except)];

    private Seat? FindOther(PlayerLink link) => Room.Seats.Find(seat => seat.Link != link && seat.AwaySince is null);
}
