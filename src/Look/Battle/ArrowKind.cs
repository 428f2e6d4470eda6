namespace Kelthorn.Look;

/// <summary>Kinds of arrows. The game casts its <c>ArrowheadType</c> to this enum, so the numbers must match.</summary>
public enum ArrowKind { Plain, Fire, Cluster, Bomb, Ice, Tesla, Arc, Sword, Laser, Shard, Acid, Vampire, Dispel, Ghost }
