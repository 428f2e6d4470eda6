using Kelthorn.Protocol;

namespace Kelthorn.Server;

/// <summary>The rooms that wait for a player. There is one lobby for each <see cref="Keys.Lobby"/>, since what is in it has to be equal anyway.</summary>
public interface ILobbyGrain : IGrainWithStringKey
{
    /// <summary>Takes out a room that fits. If there is none, the other one waits from this moment on.</summary>
    Task<Offer?> Match(RoomFilter filter, Offer? otherwise);

    Task Add(Offer offer);

    Task Withdraw(string room);
}

/// <param name="Room">Its key.</param>
[GenerateSerializer, Immutable]
public sealed record Offer([property: Id(0)] string Room, [property: Id(1)] RoomPlan Plan);
