namespace Kelthorn.Look;

public enum Ailment { None, Burning, Frozen, Frosted, Electrified, Acid, Poisoned, Healing }
