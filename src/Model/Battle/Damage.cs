namespace Kelthorn.Battle;

/// <summary>
/// Damage of a hit before the target's damage multipliers are applied. Usually in health points. If a bird, a fish or a fireball shard hits
/// an archer, it is a fraction of the archer's maximum health instead.
/// </summary>
public readonly record struct Damage(float Base);
