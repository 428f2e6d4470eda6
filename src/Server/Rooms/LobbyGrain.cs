using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>
/// Lobby that keeps its list of waiting rooms only in memory. If its server dies, the rooms add themselves to the list again.
/// </summary>
public sealed class LobbyGrain : Grain, ILobbyGrain
{
    /// <summary>Rooms that are waiting for an opponent, keyed by room key.</summary>
    private readonly Dictionary<string, Offer> offers = [];

    public Task<Offer?> Match(RoomFilter filter, Offer? otherwise)
    {
        var match = offers.Values.FirstOrDefault(offer => filter.Fits(offer.Plan.Tags!));
        if (match is not null)
        {
            // Keep the lobby active even if it is empty now, so that the next player doesn't have to wait for it to be activated again. It
            // can be deactivated once the room withdraws itself.
            offers.Remove(match.Room);
            return Task.FromResult<Offer?>(match);
        }

        if (otherwise is not null) offers[otherwise.Room] = otherwise;
        DeactivateIfEmpty();
        return Task.FromResult<Offer?>(null);
    }

    public Task Add(Offer offer)
    {
        offers[offer.Room] = offer;
        return Task.CompletedTask;
    }

    public Task Withdraw(string room)
    {
        offers.Remove(room);
        DeactivateIfEmpty();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Deactivates an empty lobby to free its memory. A client can request any of four billion lobbies, so unused ones mustn't pile up.
    /// </summary>
    private void DeactivateIfEmpty()
    {
        if (offers.Count == 0) DeactivateOnIdle();
    }
}
