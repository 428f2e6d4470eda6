namespace Kelthorn.Look;

/// <summary>The arrows, by what their heads are cut like, with the numbers that the game has for them.</summary>
public enum ArrowKind { Plain, Fire, Cluster, Bomb, Ice, Tesla, Arc, Sword, Laser, Shard, Acid, Vampire, Dispel, Ghost }
