namespace Kelthorn.Battle;

/// <summary>An amount of damage, before what it meets weakens or strengthens it.</summary>
public readonly record struct Damage(float Base);
