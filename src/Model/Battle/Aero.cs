namespace Kelthorn.Battle;

/// <summary>How strongly gravity and wind act on one arrow. All factors say how much of the force is taken away.</summary>
public struct Aero
{
    public float FlyFactor { get; set; }

    /// <summary>For wind that doesn't blow the way of the shot.</summary>
    public float WindFactor { get; set; }

    /// <summary>For wind that blows the way of the shot.</summary>
    public float DirectWindFactor { get; set; }

    /// <summary>Values for <see cref="WindFactor"/> from an aim angle upwards, in rising order.</summary>
    public Dictionary<float, float>? AngleWindFactor { get; set; }

    /// <summary>Values for <see cref="DirectWindFactor"/> from an aim angle upwards, in rising order.</summary>
    public Dictionary<float, float>? AngleDirectWindFactor { get; set; }

    /// <summary>As they were set up, before the first aim.</summary>
    public float? DefaultWindFactor { get; set; }

    public float? DefaultDirectWindFactor { get; set; }

    public void SetWindFactorByAim(float aimAngle)
    {
        if (DefaultWindFactor is null || DefaultDirectWindFactor is null) (DefaultWindFactor, DefaultDirectWindFactor) = (WindFactor, DirectWindFactor);
        WindFactor = FactorAt(aimAngle, AngleWindFactor) ?? DefaultWindFactor.Value;
        DirectWindFactor = FactorAt(aimAngle, AngleDirectWindFactor) ?? DefaultDirectWindFactor.Value;
    }

    private static float? FactorAt(float aimAngle, Dictionary<float, float>? factors)
    {
        float? found = null;
        foreach (var (from, factor) in factors ?? [])
            if (from <= aimAngle) found = factor;
        return found;
    }
}
