namespace Kelthorn.Multiplayer;

/// <summary>The state of one object of the level.</summary>
/// <param name="ID">Its network id, the same on both machines.</param>
/// <param name="Bytes">A record of its own kind in its byte form.</param>
public readonly record struct SerData(uint ID, byte[]? Bytes);
