namespace Kelthorn.Look;

/// <summary>What a bonus box does: strikes the rival, heals, makes a heart of both archers' health, or makes both equal.</summary>
public enum BonusSign { Strike, Heal, Heart, Level }
