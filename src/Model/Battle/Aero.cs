namespace Kelthorn.Battle;

/// <summary>An arrow's resistance to gravity and wind.</summary>
public struct Aero
{
    /// <summary>Fraction by which gravity is reduced, from 0 (full gravity) to 1 (no gravity).</summary>
    public float FlyFactor { get; set; }

    /// <summary>Fraction by which headwind is reduced, from 0 (full wind) to 1 (no wind).</summary>
    public float WindFactor { get; set; }

    /// <summary>Fraction by which tailwind is reduced, from 0 (full wind) to 1 (no wind).</summary>
    public float DirectWindFactor { get; set; }

    /// <summary>
    /// Values for <see cref="WindFactor"/>, keyed by aim from 0 (straight down) to 1 (straight up). Each value applies from its key up to
    /// the next key. The keys must be in ascending order.
    /// </summary>
    public Dictionary<float, float>? AngleWindFactor { get; set; }

    /// <summary>
    /// Values for <see cref="DirectWindFactor"/>, keyed by aim from 0 (straight down) to 1 (straight up). Each value applies from its key
    /// up to the next key. The keys must be in ascending order.
    /// </summary>
    public Dictionary<float, float>? AngleDirectWindFactor { get; set; }

    /// <summary>The original value of <see cref="WindFactor"/>, or null until <see cref="SetWindFactorByAim"/> is called.</summary>
    public float? DefaultWindFactor { get; set; }

    /// <summary>The original value of <see cref="DirectWindFactor"/>, or null until <see cref="SetWindFactorByAim"/> is called.</summary>
    public float? DefaultDirectWindFactor { get; set; }

    /// <summary>
    /// Sets both wind factors to the values for the given aim. If none is defined for the aim, the original value applies.
    /// </summary>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead and 1 is straight up.</param>
    public void SetWindFactorByAim(float aim)
    {
        if (DefaultWindFactor is null || DefaultDirectWindFactor is null)
        {
            DefaultWindFactor = WindFactor;
            DefaultDirectWindFactor = DirectWindFactor;
        }
        WindFactor = FactorAt(aim, AngleWindFactor) ?? DefaultWindFactor.Value;
        DirectWindFactor = FactorAt(aim, AngleDirectWindFactor) ?? DefaultDirectWindFactor.Value;
    }

    private static float? FactorAt(float aim, Dictionary<float, float>? factors)
    {
        float? found = null;
        foreach (var (from, factor) in factors ?? [])
            if (from <= aim) found = factor;
        return found;
    }
}
