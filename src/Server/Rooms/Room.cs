using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>The rules of one room. Time is handed in, and nothing here knows of connections. A Redis keeps no value that is 0 or false, so nothing else may be there from the start.</summary>
[GenerateSerializer]
public sealed class Room
{
    [Id(0)] public string Name { get; set; } = "";

    [Id(1)] public RoomPlan Plan { get; set; } = new(0, 0, null);

    /// <summary>Others can come in.</summary>
    [Id(2)] public bool IsOpen { get; set; }

    /// <summary>Searches find it.</summary>
    [Id(3)] public bool IsVisible { get; set; }

    [Id(4)] public int KeepEmptyMs { get; set; }

    [Id(5)] public int MasterSeat { get; set; }

    [Id(6)] public int LastSeat { get; set; }

    [Id(7)] public List<Seat> Seats { get; set; } = [];

    [Id(8)] public DateTime EmptySince { get; set; }

    /// <inheritdoc cref="RoomView"/>
    [Id(9)] public int Revision { get; set; }

    public RoomView View => new(Name, IsOpen, IsVisible, MasterSeat, [.. Seats.Select(static seat => new RoomPlayer(seat.Number, seat.User, seat.AwaySince is not null))], Revision);

    /// <summary>Nobody is connected.</summary>
    public bool IsEmpty => Seats.TrueForAll(static seat => seat.AwaySince is not null);

    public static Room Create(string name, RoomPlan plan) => new() { Name = name, Plan = plan, KeepEmptyMs = plan.KeepEmptyMs, IsOpen = true, IsVisible = plan.Tags is not null };

    /// <summary>A room that no service knows any more, as one of its players remembers it: all are away, and nobody else comes in.</summary>
    /// <param name="present">Whoever is here already because he has asked for the same name anew.</param>
    public static Room Restore(RoomView memory, RoomPlan plan, DateTime now, Room? present = null) => new()
    {
        Name = memory.Name,
        Plan = plan,
        KeepEmptyMs = plan.KeepEmptyMs,
        IsOpen = false,
        IsVisible = false,
        MasterSeat = memory.MasterSeat,
        LastSeat = memory.Players.Max(static player => player.Seat),
        Seats = [.. memory.Players.Select(player => present?.Seats.Find(seat => seat.User == player.UserId) is { } seat
            ? new Seat { Number = player.Seat, User = player.UserId, Link = seat.Link, AwaySince = seat.AwaySince }
            : new Seat { Number = player.Seat, User = player.UserId, AwaySince = now })],
        EmptySince = now,
        Revision = present?.Revision ?? 0,
    };

    /// <summary>Somebody waits here for a player who remembers him from a room that was lost.</summary>
    public bool Awaits(string user, RoomView memory) =>
        IsOpen && Seats.TrueForAll(seat => seat.User != user && memory.Players.Any(player => player.UserId == seat.User));

    public JoinAnswer Join(string user, PlayerLink link, bool onlyBack)
    {
        var seat = Seats.Find(it => it.User == user);
        if (seat is null)
        {
            if (onlyBack) return new(JoinError.NotFound, null);
            if (!IsOpen) return new(JoinError.Closed, null);
            if (Seats.Count == Limits.PlayersInRoom) return new(JoinError.Full, null);
            Seats.Add(seat = new() { Number = ++LastSeat, User = user });
        }
        (seat.AwaySince, seat.Link) = (null, link);
        if (Seats.Count == Limits.PlayersInRoom) IsOpen = IsVisible = false;
        PickMaster();
        return new(JoinError.None, View);
    }

    /// <summary>A player asks anew for the room in which he had a duel: his game has lost it, and waits for nobody there.</summary>
    /// <returns>Whether he had a seat.</returns>
    public bool Forget(string user, PlayerLink link, DateTime now)
    {
        if (IsOpen || Seats.Find(it => it.User == user && it.Link != link) is not { } seat) return false;
        Leave(seat, mayReturn: false, now);
        return true;
    }

    /// <param name="mayReturn">His seat is kept. Where nobody has come yet there is nothing to return to, and who comes now must not wait for him.</param>
    public void Leave(Seat seat, bool mayReturn, DateTime now)
    {
        if (mayReturn && !IsOpen && Plan.KeepPlayerMs > 0) seat.AwaySince = now;
        else Seats.Remove(seat);
        PickMaster();
        if (IsEmpty) EmptySince = now;
    }

    /// <summary>Gives up seats whose players stay away too long.</summary>
    /// <returns>Whether there were any.</returns>
    public bool Expire(DateTime now) => Seats.RemoveAll(seat => seat.AwaySince is { } since && now - since >= TimeSpan.FromMilliseconds(Plan.KeepPlayerMs)) > 0;

    /// <summary>Without a seat that is kept nobody can come back.</summary>
    public bool IsOver(DateTime now) => Seats.Count == 0 || (IsEmpty && now - EmptySince >= TimeSpan.FromMilliseconds(KeepEmptyMs));

    /// <summary>Whoever has been here longest, also while he is away.</summary>
    private void PickMaster()
    {
        if (!Seats.Exists(seat => seat.Number == MasterSeat)) MasterSeat = Seats.FirstOrDefault()?.Number ?? MasterSeat;
    }
}
