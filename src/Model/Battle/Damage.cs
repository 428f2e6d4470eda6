namespace Kelthorn.Battle;

/// <summary>Amount of damage, before the target's damage factors are applied.</summary>
public readonly record struct Damage(float Base);
