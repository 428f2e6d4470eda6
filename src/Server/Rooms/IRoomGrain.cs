using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>A room, wherever it lives. Its key is <see cref="Keys.Room"/>.</summary>
public interface IRoomGrain : IGrainWithStringKey
{
    /// <summary>Makes the room if there is none.</summary>
    Task<Joining> Join(string user, PlayerLink link, RoomPlan plan);

    /// <inheritdoc cref="IServiceCalls.Rejoin"/>
    Task<Joining> Rejoin(string user, PlayerLink link, RoomPlan plan, RoomView memory);

    Task Leave(PlayerLink link, bool mayReturn);

    /// <summary>Somebody who was taken for away answers.</summary>
    Task Hear(PlayerLink link);

    Task Change(PlayerLink link, bool isOpen, bool isVisible, int keepEmptyMs);
}

/// <param name="Other">Who is there already.</param>
[GenerateSerializer, Immutable]
public sealed record Joining([property: Id(0)] JoinAnswer Answer, [property: Id(1)] PlayerLink? Other);
