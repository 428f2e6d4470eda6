namespace Kelthorn.Look;

/// <summary>Icons for the status effects on an archer.</summary>
public enum StatusEffectIcon { Fire, Ice, Spark, Acid, Swamp, Wound, Healing }
