namespace Kelthorn.Look;

/// <summary>Arrow types. The game casts <c>ArrowheadType</c> to this enum, so the numeric values must match.</summary>
public enum ArrowKind { Plain, Fire, Cluster, Bomb, Ice, Tesla, Arc, Sword, Laser, Shard, Acid, Vampire, Dispel, Ghost }
