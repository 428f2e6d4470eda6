using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// List of rooms that are waiting for an opponent. There is a separate lobby for each <see cref="Keys.Lobby"/> key, and a search only
/// covers one of them.
/// </summary>
public interface ILobbyGrain : IGrainWithStringKey
{
    /// <summary>
    /// Removes and returns a room that matches the filter. If there is none, adds the caller's own room, if any, and returns null.
    /// </summary>
    Task<Offer?> Match(RoomFilter filter, Offer? otherwise);

    Task Add(Offer offer);

    Task Withdraw(string room);
}

/// <summary>A room that is waiting for an opponent.</summary>
/// <param name="Room">The room's key, see <see cref="Keys.Room"/>.</param>
/// <param name="Plan">The room's settings.</param>
[GenerateSerializer, Immutable]
public sealed record Offer([property: Id(0)] string Room, [property: Id(1)] RoomPlan Plan);
