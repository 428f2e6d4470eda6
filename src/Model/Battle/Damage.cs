namespace Kelthorn.Battle;

/// <summary>
/// Damage of a hit before the target's damage multipliers are applied. If a bird, a fish or a fireball shard hits an archer, it is a
/// fraction of the archer's maximum health.
/// </summary>
public readonly record struct Damage(float Base);
