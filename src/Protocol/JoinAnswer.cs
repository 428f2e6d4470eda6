namespace Kelthorn.Protocol;

/// <summary>What comes of an attempt to get into a room.</summary>
/// <param name="Room">Null if there was an error.</param>
/// <param name="Seat">That of the player who asked.</param>
public sealed record JoinAnswer(JoinError Error, RoomView? Room, int Seat);
