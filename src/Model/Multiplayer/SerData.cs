namespace Kelthorn.Multiplayer;

/// <summary>Serialized state of an object in the level, such as an obstacle or a bird.</summary>
/// <param name="ID">ID of the object, which is the same on both clients.</param>
/// <param name="Bytes">The serialized state, or null if there is none. Its format depends on the kind of object.</param>
public readonly record struct SerData(uint ID, byte[]? Bytes);
