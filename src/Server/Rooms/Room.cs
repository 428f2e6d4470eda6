using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// State and rules of a room, without timers or network calls. Rooms are saved to Redis as JSON that omits 0 and false, so numbers and
/// flags must default to these values.
/// </summary>
[GenerateSerializer]
public sealed class Room
{
    [Id(0)] public string Name { get; set; } = "";

    [Id(1)] public RoomPlan Plan { get; set; } = new(0, 0, null);

    /// <summary>Whether new players can join.</summary>
    [Id(2)] public bool IsOpen { get; set; }

    /// <summary>Whether random searches can find this room.</summary>
    [Id(3)] public bool IsVisible { get; set; }

    /// <summary>How long to keep the room while nobody is connected, in milliseconds.</summary>
    [Id(4)] public int KeepEmptyMs { get; set; }

    /// <summary>Seat number of the master, the player whose client sets up the battle.</summary>
    [Id(5)] public int MasterSeat { get; set; }

    /// <summary>Highest seat number assigned so far.</summary>
    [Id(6)] public int LastSeat { get; set; }

    /// <summary>Seats of connected players and of players who may return, in the order in which they joined.</summary>
    [Id(7)] public List<Seat> Seats { get; set; } = [];

    /// <summary>When the last connected player left. Only valid while <see cref="IsEmpty"/> is true.</summary>
    [Id(8)] public DateTime EmptySince { get; set; }

    /// <summary>Incremented on every save. Clients use it to recognise outdated states.</summary>
    [Id(9)] public int Revision { get; set; }

    /// <summary>Room state sent to the players.</summary>
    public RoomView View => new(
        Name, IsOpen, IsVisible, MasterSeat,
        [.. Seats.Select(static seat => new RoomPlayer(seat.Number, seat.User, seat.AwaySince is not null))],
        Revision);

    /// <summary>Whether nobody is connected. Seats may still be reserved for players who can return.</summary>
    public bool IsEmpty => Seats.TrueForAll(static seat => seat.AwaySince is not null);

    public static Room Create(string name, RoomPlan plan) => new()
    {
        Name = name,
        Plan = plan,
        KeepEmptyMs = plan.KeepEmptyMs,
        IsOpen = true,
        IsVisible = plan.Tags is not null,
    };

    /// <summary>
    /// Recreates a room that was lost when its server died, from the most recent state that one of its players received. The room is closed
    /// to new players, and the previous ones count as away until they return.
    /// </summary>
    /// <param name="current">
    /// A new room with the same name where the other player is already waiting, or null. Players in it stay connected.
    /// </param>
    public static Room Restore(RoomView memory, RoomPlan plan, DateTime now, Room? current = null) => new()
    {
        Name = memory.Name,
        Plan = plan,
        KeepEmptyMs = plan.KeepEmptyMs,
        IsOpen = false,
        IsVisible = false,
        MasterSeat = memory.MasterSeat,
        LastSeat = memory.Players.Max(static player => player.Seat),
        Seats = [.. memory.Players.Select(player => current?.Seats.Find(seat => seat.User == player.UserId) is { } seat
            ? new Seat { Number = player.Seat, User = player.UserId, Link = seat.Link, AwaySince = seat.AwaySince }
            : new Seat { Number = player.Seat, User = player.UserId, AwaySince = now })],
        EmptySince = now,
        Revision = current?.Revision ?? 0,
    };

    /// <summary>
    /// Whether the opponent from a lost room is already waiting in this new room of the same name. This happens if they joined it by name
    /// instead of rejoining.
    /// </summary>
    public bool HasPlayersFrom(RoomView memory, string user) =>
        IsOpen && Seats.TrueForAll(seat => seat.User != user && memory.Players.Any(player => player.UserId == seat.User));

    /// <summary>Gives a player a new seat, or their previous one if it has been kept.</summary>
    /// <param name="onlyReturn">Whether to turn away players who don't already have a seat.</param>
    public JoinAnswer Join(string user, PlayerLink link, bool onlyReturn)
    {
        var seat = Seats.Find(it => it.User == user);
        if (seat is null)
        {
            if (onlyReturn) return new(JoinError.NotFound, null);
            if (!IsOpen) return new(JoinError.Closed, null);
            if (Seats.Count == Limits.PlayersInRoom) return new(JoinError.Full, null);
            seat = new() { Number = ++LastSeat, User = user };
            Seats.Add(seat);
        }

        seat.AwaySince = null;
        seat.Link = link;
        if (Seats.Count == Limits.PlayersInRoom) IsOpen = IsVisible = false;
        UpdateMaster();
        return new(JoinError.None, View);
    }

    /// <summary>
    /// Removes a player's old seat if they join this room as a new player while their previous duel in it is still running. Their client
    /// has lost track of that duel and can't return to it.
    /// </summary>
    /// <returns>Whether a seat was removed.</returns>
    public bool RemoveLostPlayer(string user, PlayerLink link, DateTime now)
    {
        if (IsOpen || Seats.Find(it => it.User == user && it.Link != link) is not { } seat) return false;
        Leave(seat, mayReturn: false, now);
        return true;
    }

    /// <summary>
    /// Removes a player, or marks them as away if they may return. Before an opponent has joined, the seat is always removed, because the
    /// next player shouldn't have to wait for somebody who is away.
    /// </summary>
    public void Leave(Seat seat, bool mayReturn, DateTime now)
    {
        if (mayReturn && !IsOpen && Plan.KeepPlayerMs > 0) seat.AwaySince = now;
        else Seats.Remove(seat);
        UpdateMaster();
        if (IsEmpty) EmptySince = now;
    }

    /// <summary>Removes the seats of players who have been away for too long.</summary>
    /// <returns>Whether any seats were removed.</returns>
    public bool RemoveExpiredSeats(DateTime now) =>
        Seats.RemoveAll(seat => seat.AwaySince is { } since && now - since >= TimeSpan.FromMilliseconds(Plan.KeepPlayerMs)) > 0;

    /// <summary>Whether the room can be deleted, because there are no seats left or nobody has been connected for too long.</summary>
    public bool IsOver(DateTime now) => Seats.Count == 0 || (IsEmpty && now - EmptySince >= TimeSpan.FromMilliseconds(KeepEmptyMs));

    /// <summary>
    /// Makes the player with the oldest seat the new master if the previous master's seat is gone. A master who is only away remains the
    /// master.
    /// </summary>
    private void UpdateMaster()
    {
        if (!Seats.Exists(seat => seat.Number == MasterSeat)) MasterSeat = Seats.FirstOrDefault()?.Number ?? MasterSeat;
    }
}
