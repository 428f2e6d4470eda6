using System.Collections.Concurrent;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>A signed-in connection of this server.</summary>
public sealed class Gate(ISingleClientProxy player, string user, string version, TimeProvider clock) : IPlayerGate
{
    /// <summary>A game that hears nothing for 5 s takes the service for dead.</summary>
    private static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(2);

    private readonly Lock sync = new();
    private volatile PlayerLink? other;
    private RoomView? view;
    private long lastWord;

    public string User => user;

    public string Version => version;

    public PlayerLink Link { get; set; } = null!;

    public IRoomGrain? Room { get; private set; }

    /// <summary>Until then, as a timestamp, nothing goes to another server: it doesn't answer.</summary>
    public long HoldsBackUntil { get; set; }

    /// <summary>The one who is in the same room. His connection gets this one's events directly, so that a duel goes on while its room moves.</summary>
    public PlayerLink? Other => other;

    /// <summary>He is in a duel, and has its master's seat.</summary>
    public bool LeadsDuel => view is { Players.Length: Limits.PlayersInRoom } room && room.Players.Any(player => player.Seat == room.MasterSeat && player.UserId == user);

    public void Enter(IRoomGrain room, Joining joining)
    {
        Room = room;
        Follow(joining.Answer.Room!, joining.Other);
    }

    public void Leave()
    {
        lock (sync) (Room, view, other) = (null, null, null);
    }

    /// <summary>His server has died. The room will tell where he is next.</summary>
    public void Forget(PlayerLink gone)
    {
        lock (sync)
            if (other == gone) other = null;
    }

    public Task RoomChanged(RoomView room, PlayerLink? other)
    {
        Follow(room, other);
        Volatile.Write(ref lastWord, clock.GetTimestamp());
        return player.SendAsync(nameof(IPlayerCalls.RoomChanged), room);
    }

    public Task Event(byte code, byte[] data)
    {
        Volatile.Write(ref lastWord, clock.GetTimestamp());
        return player.SendAsync(nameof(IPlayerCalls.Event), code, data);
    }

    /// <summary>Tells the player that the service lives whenever he has heard nothing for a while. Each connection does so at its own times: all at once would hold up every duel.</summary>
    /// <param name="isGone">The connection has ended.</param>
    public async Task KeepAwake(CancellationToken isGone)
    {
        while (!isGone.IsCancellationRequested)
        {
            var silence = clock.GetElapsedTime(Volatile.Read(ref lastWord));
            if (silence >= longestSilence)
            {
                Volatile.Write(ref lastWord, clock.GetTimestamp());
                silence = TimeSpan.Zero;
                await player.SendAsync(nameof(IPlayerCalls.Awake), isGone);
            }
            await Task.Delay(longestSilence - silence, clock, isGone).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    public Task Answer() => Task.CompletedTask;

    /// <summary>News of a room can overtake the answer to who has just joined it.</summary>
    private void Follow(RoomView room, PlayerLink? with)
    {
        lock (sync)
            if (view is null || view.Revision < room.Revision) (view, other, HoldsBackUntil) = (room, with, 0);
    }
}

/// <summary>The signed-in connections of this server, by their ids. They are held here: what other servers refer to isn't.</summary>
public sealed class Gates : ConcurrentDictionary<string, Gate>;
