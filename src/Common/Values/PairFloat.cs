namespace Morvek.Common;

/// <summary>Range of floating-point numbers, used in settings.</summary>
public record struct PairFloat(float First, float Second)
{
    /// <summary>Returns a random number from the range, including both limits.</summary>
    public readonly float GetRandom() => Rnd.Random(First, Second);

    public override readonly string ToString() => $"{First} - {Second}";
}
