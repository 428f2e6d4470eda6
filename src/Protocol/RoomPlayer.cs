namespace Kelthorn.Protocol;

/// <summary>Somebody who has a seat in a room.</summary>
/// <param name="Seat">1 for the first who came; it stays his.</param>
/// <param name="IsAway">His link is lost, his seat is kept.</param>
public sealed record RoomPlayer(int Seat, string UserId, bool IsAway);
