using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>A room on any of the servers, identified by its <see cref="Keys.Room"/> key.</summary>
public interface IRoomGrain : IGrainWithStringKey
{
    /// <summary>Gives a player a seat, creating the room if it doesn't exist.</summary>
    Task<Joining> Join(string user, PlayerLink link, RoomPlan plan);

    /// <inheritdoc cref="IServiceCalls.Rejoin"/>
    Task<Joining> Rejoin(string user, PlayerLink link, RoomPlan plan, RoomView memory);

    /// <summary>Disconnects a player from the room.</summary>
    /// <param name="link">The player's connection.</param>
    /// <param name="mayReturn">Whether to keep the seat so that the player can return.</param>
    Task Leave(PlayerLink link, bool mayReturn);

    /// <summary>Marks a player as connected again after their server has answered late.</summary>
    Task Hear(PlayerLink link);

    Task Change(PlayerLink link, bool isOpen, bool isVisible, int keepEmptyMs);
}

/// <summary>Result of an attempt to join a room.</summary>
/// <param name="Answer">Answer to send to the player's game.</param>
/// <param name="Other">Connection of the other player in the room, or null if there is none.</param>
[GenerateSerializer, Immutable]
public sealed record Joining([property: Id(0)] JoinAnswer Answer, [property: Id(1)] PlayerLink? Other);
