namespace Kelthorn.Server;

/// <summary>Reference to a player's connection: its ID, and a proxy that any server can call.</summary>
[GenerateSerializer, Immutable]
public sealed record PlayerLink([property: Id(0)] string Connection, [property: Id(1)] IPlayerGate Gate);
