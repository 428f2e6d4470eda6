namespace Kelthorn.Battle;

/// <summary>
/// Health or shield points. Store this struct in a field, not in a property. A property returns a copy, so changes would be lost.
/// </summary>
public struct ArcherHealth(float max) : IHealth
{
    public readonly float Max => max;

    /// <summary>Points lost so far, from 0 to <see cref="Max"/>.</summary>
    public float Lost { get; private set; }

    public readonly float Current => Max - Lost;

    public readonly float Fraction => Current / Max;

    /// <summary>Subtracts damage from the remaining points.</summary>
    /// <returns>Whether no points are left.</returns>
    public bool TakeDamage(float amount)
    {
        Lost = Math.Min(Lost + amount, Max);
        return Lost >= Max;
    }

    public void Restore(float amount) => Lost = Math.Max(0, Lost - amount);
}
