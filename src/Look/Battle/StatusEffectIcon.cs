namespace Kelthorn.Look;

/// <summary>Icons of the status effects that an archer can have.</summary>
public enum StatusEffectIcon { Fire, Ice, Spark, Acid, Swamp, Wound, Healing }
