namespace Morvek.Common;

/// <summary>A range of numbers in the settings.</summary>
public record struct PairFloat(float First, float Second)
{
    /// <summary>Returns a random number from the range, including both limits.</summary>
    public readonly float GetRandom() => Rnd.Random(First, Second);

    public override readonly string ToString() => $"{First} - {Second}";
}
