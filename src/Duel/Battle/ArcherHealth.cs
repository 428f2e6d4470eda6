namespace Kelthorn.Battle;

/// <summary>Health or shield points. Changing it needs a field: a property hands out a copy.</summary>
public struct ArcherHealth(float max) : IHealth
{
    public readonly float Max => max;

    /// <summary>From 0 to <see cref="Max"/>.</summary>
    public float Lost { get; private set; }

    public readonly float Current => Max - Lost;

    public readonly float Fraction => Current / Max;

    /// <returns>Whether nothing is left.</returns>
    public bool TakeDamage(float amount)
    {
        Lost = Math.Min(Lost + amount, Max);
        return Lost >= Max;
    }

    public void Restore(float amount) => Lost = Math.Max(0, Lost - amount);
}
