namespace Kelthorn.Look;

/// <summary>The fourteen arrows, by what their heads are cut like.</summary>
public enum ArrowKind { Plain, Fire, Cluster, Bomb, Ice, Tesla, Arc, Sword, Laser, Shard, Acid, Vampire, Dispel, Ghost }
