using Orleans;

namespace Kelthorn.Protocol;

/// <summary>What comes of an attempt to get into a room.</summary>
/// <param name="Room">Null if there was an error.</param>
[GenerateSerializer, Immutable]
public sealed record JoinAnswer([property: Id(0)] JoinError Error, [property: Id(1)] RoomView? Room);
