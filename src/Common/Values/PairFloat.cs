namespace Morvek.Common;

/// <summary>A range in settings.</summary>
public record struct PairFloat(float First, float Second)
{
    /// <summary>Both ends possible.</summary>
    public readonly float GetRandom() => Rnd.Random(First, Second);

    public override readonly string ToString() => $"{First} - {Second}";
}
