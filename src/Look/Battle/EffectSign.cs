namespace Kelthorn.Look;

/// <summary>What stays on an archer for some turns.</summary>
public enum EffectSign { Fire, Ice, Spark, Acid, Swamp, Wound, Healing }
