using System.Collections.Concurrent;
using Kelthorn.Protocol;
using Microsoft.AspNetCore.SignalR;

namespace Kelthorn.Server;

/// <summary>A signed-in player's connection to this server.</summary>
public sealed class PlayerConnection(ISingleClientProxy player, string user, string version, TimeProvider clock) : IPlayerGate
{
    /// <summary>
    /// How long to wait after the most recent message before sending a keep-alive. A client that receives nothing for 5 seconds assumes
    /// that the service is dead.
    /// </summary>
    private static readonly TimeSpan keepAliveInterval = TimeSpan.FromSeconds(2);

    /// <summary>
    /// How often to call the player's room. If the room's server has stopped, the call loads the room on another one. Otherwise, Redis would
    /// delete the room after a while, even if the player is still waiting there.
    /// </summary>
    private static readonly TimeSpan roomCallInterval = TimeSpan.FromMinutes(1);

    private readonly Lock sync = new();
    private volatile PlayerLink? opponent;
    private RoomView? roomView;

    /// <summary>Timestamp of the most recent message sent to the player.</summary>
    private long lastMessageTime;

    public string User => user;

    public string Version => version;

    /// <summary>Reference that other servers use to reach this connection.</summary>
    public PlayerLink Link { get; set; } = null!;

    public IRoomGrain? Room { get; private set; }

    /// <summary>Timestamp at which to resume sending events to the opponent's server after it has stopped responding.</summary>
    public long RelayPauseEnd { get; set; }

    /// <summary>
    /// Connection of the other player in the room, or null. Events are sent directly to it rather than through the room, so a duel
    /// continues while its room moves to another server.
    /// </summary>
    public PlayerLink? Opponent => opponent;

    /// <summary>
    /// Whether this player is in a duel and their client sets up the battle. This is true for only one of the two players, so it can be
    /// used to count duels.
    /// </summary>
    public bool IsDuelMaster =>
        roomView is { Players.Length: Limits.PlayersInRoom } room && room.Players.Any(player => player.Seat == room.MasterSeat && player.UserId == user);

    public void Enter(IRoomGrain room, Joining joining)
    {
        Room = room;
        UpdateRoom(joining.Answer.Room!, joining.Other);
    }

    public void Leave()
    {
        lock (sync)
        {
            Room = null;
            roomView = null;
            opponent = null;
        }
    }

    /// <summary>
    /// Clears the opponent's connection after their server has died. The room provides the new connection when the opponent returns.
    /// </summary>
    public void ForgetOpponent(PlayerLink lostOpponent)
    {
        lock (sync)
            if (opponent == lostOpponent) opponent = null;
    }

    public Task RoomChanged(RoomView room, PlayerLink? other)
    {
        UpdateRoom(room, other);
        Volatile.Write(ref lastMessageTime, clock.GetTimestamp());
        return player.SendAsync(nameof(IPlayerCalls.RoomChanged), room);
    }

    public Task Event(byte code, byte[] data)
    {
        Volatile.Write(ref lastMessageTime, clock.GetTimestamp());
        return player.SendAsync(nameof(IPlayerCalls.Event), code, data);
    }

    /// <summary>
    /// Sends a keep-alive whenever the player hasn't received anything for a while, until the connection ends. Each connection has its own
    /// timer, because sending keep-alives to all players at the same time would delay every duel. Also keeps the player's room active.
    /// </summary>
    public async Task SendKeepAlives(CancellationToken connectionEnded)
    {
        long lastRoomCall = clock.GetTimestamp();
        while (!connectionEnded.IsCancellationRequested)
        {
            if (clock.GetElapsedTime(lastRoomCall) >= roomCallInterval)
            {
                lastRoomCall = clock.GetTimestamp();
                Room?.Hear(Link).Ignore();
            }

            var silence = clock.GetElapsedTime(Volatile.Read(ref lastMessageTime));
            if (silence >= keepAliveInterval)
            {
                Volatile.Write(ref lastMessageTime, clock.GetTimestamp());
                silence = TimeSpan.Zero;
                await player.SendAsync(nameof(IPlayerCalls.Awake), connectionEnded);
            }
            await Task.Delay(keepAliveInterval - silence, clock, connectionEnded).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    public Task Answer() => Task.CompletedTask;

    /// <summary>
    /// Applies a new room state unless a newer one is already known. A change can arrive before the response to the call that joined the
    /// room.
    /// </summary>
    private void UpdateRoom(RoomView room, PlayerLink? other)
    {
        lock (sync)
        {
            if (roomView is not null && roomView.Revision >= room.Revision) return;
            roomView = room;
            opponent = other;
            RelayPauseEnd = 0;
        }
    }
}

/// <summary>
/// Connections of this server's players, keyed by connection ID. This also keeps them from being garbage-collected, because Orleans only
/// holds weak references to them.
/// </summary>
public sealed class PlayerConnections : ConcurrentDictionary<string, PlayerConnection>;
