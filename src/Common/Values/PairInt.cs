namespace Morvek.Common;

/// <summary>Range of integers, used in settings. Both limits are inclusive.</summary>
public record struct PairInt(int First, int Second)
{
    /// <summary>Returns a random integer from the range, including both limits.</summary>
    public readonly int GetRandom() => Rnd.Random(First, Second + 1);

    public override readonly string ToString() => $"{First} - {Second}";
}
