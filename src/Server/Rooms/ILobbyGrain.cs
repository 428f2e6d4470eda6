using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// Lobby that lists rooms waiting for an opponent. There is a separate lobby for each <see cref="Keys.Lobby"/> key, and a search only
/// covers one of them.
/// </summary>
public interface ILobbyGrain : IGrainWithStringKey
{
    /// <summary>
    /// Removes a room that matches the filter from the lobby and returns it. If there is none, returns null and adds the caller's own room,
    /// <paramref name="otherwise"/>, unless that is null.
    /// </summary>
    Task<Offer?> Match(RoomFilter filter, Offer? otherwise);

    Task Add(Offer offer);

    Task Withdraw(string room);
}

/// <summary>A room listed in a lobby while it is waiting for an opponent.</summary>
/// <param name="Room">The room's key, see <see cref="Keys.Room"/>.</param>
/// <param name="Plan">The room's settings.</param>
[GenerateSerializer, Immutable]
public sealed record Offer([property: Id(0)] string Room, [property: Id(1)] RoomPlan Plan);
