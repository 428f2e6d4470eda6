namespace Kelthorn.Look;

public enum ArrowKind { Plain, Fire, Cluster, Bomb, Ice, Tesla, Arc, Sword, Laser, Shard, Acid, Vampire, Dispel, Ghost }
