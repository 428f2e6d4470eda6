using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>Keeps nothing beyond its server's life: rooms that wait offer themselves again.</summary>
public sealed class LobbyGrain : Grain, ILobbyGrain
{
    private readonly Dictionary<string, Offer> waiting = [];

    public Task<Offer?> Match(RoomFilter filter, Offer? otherwise)
    {
        var found = waiting.Values.FirstOrDefault(offer => filter.Fits(offer.Plan.Tags!));
        if (found is not null) waiting.Remove(found.Room);
        else if (otherwise is not null) waiting[otherwise.Room] = otherwise;
        if (found is null) GoIfEmpty();                 // else the room will withdraw itself, and in a crowd the next ones don't have to wait for another lobby
        return Task.FromResult(found);
    }

    public Task Add(Offer offer)
    {
        waiting[offer.Room] = offer;
        return Task.CompletedTask;
    }

    public Task Withdraw(string room)
    {
        waiting.Remove(room);
        GoIfEmpty();
        return Task.CompletedTask;
    }

    /// <summary>A search can name any of four billion lobbies.</summary>
    private void GoIfEmpty()
    {
        if (waiting.Count == 0) DeactivateOnIdle();
    }
}
