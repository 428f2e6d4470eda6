using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Result of an attempt to join a room.</summary>
/// <param name="Error">Why the attempt failed, or <see cref="JoinError.None"/> if it succeeded.</param>
/// <param name="Room">State of the room, or null if the attempt failed.</param>
[GenerateSerializer, Immutable]
public sealed record JoinAnswer([property: Id(0)] JoinError Error, [property: Id(1)] RoomView? Room);
