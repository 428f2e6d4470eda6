namespace Kelthorn.Server;

/// <summary>Where a player's connection is held: its id, and the way there from another server.</summary>
[GenerateSerializer, Immutable]
public sealed record PlayerLink([property: Id(0)] string Connection, [property: Id(1)] IPlayerGate Gate);
