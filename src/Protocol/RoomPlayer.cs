using Orleans;

namespace Kelthorn.Protocol;

/// <summary>A player who has a seat in a room.</summary>
/// <param name="Seat">Seat number, starting at 1. It doesn't change when another player leaves.</param>
/// <param name="UserId">The player's public ID.</param>
/// <param name="IsAway">Whether the player has lost their connection. Their seat is kept for a while, so that they can return.</param>
[GenerateSerializer, Immutable]
public sealed record RoomPlayer([property: Id(0)] int Seat, [property: Id(1)] string UserId, [property: Id(2)] bool IsAway);
