using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>A multiplayer room, identified by its <see cref="Keys.Room"/> key. It can be hosted by any of the servers.</summary>
public interface IRoomGrain : IGrainWithStringKey
{
    /// <summary>Gives a player a seat, creating the room if it doesn't exist.</summary>
    Task<Joining> Join(string user, PlayerLink link, RoomPlan plan);

    /// <summary>
    /// Returns a player to their previous seat. If the room has been lost, it is restored from <paramref name="memory"/>, the most recent
    /// room state that the player received.
    /// </summary>
    Task<Joining> Rejoin(string user, PlayerLink link, RoomPlan plan, RoomView memory);

    /// <summary>Disconnects a player from the room.</summary>
    /// <param name="link">The player's connection.</param>
    /// <param name="mayReturn">Whether to keep the seat so that the player can return.</param>
    Task Leave(PlayerLink link, bool mayReturn);

    /// <summary>
    /// Marks a player as connected again when their server responds after a timeout. Players' servers also call this regularly, to keep the
    /// room active.
    /// </summary>
    Task Hear(PlayerLink link);

    Task Change(PlayerLink link, bool isOpen, bool isVisible, int keepEmptyMs);
}

/// <summary>Result of an attempt to join a room, as returned to the player's server.</summary>
/// <param name="Answer">Answer to send to the player's client.</param>
/// <param name="Other">Connection of the other player in the room, or null if there is none.</param>
[GenerateSerializer, Immutable]
public sealed record Joining([property: Id(0)] JoinAnswer Answer, [property: Id(1)] PlayerLink? Other);
