namespace Kelthorn.Look;

/// <summary>What an effect looks like on an archer. Frozen is the block of ice, frosted the crust that is left of it.</summary>
public enum Ailment { None, Burning, Frozen, Frosted, Electrified, Acid, Poisoned, Healing }
