using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Somebody who has a seat in a room.</summary>
/// <param name="Seat">1 for the first who came; it stays his.</param>
/// <param name="IsAway">His link is lost, his seat is kept.</param>
[GenerateSerializer, Immutable]
public sealed record RoomPlayer([property: Id(0)] int Seat, [property: Id(1)] string UserId, [property: Id(2)] bool IsAway);
