namespace Morvek.Common;

/// <summary>A range in settings.</summary>
public record struct PairInt(int First, int Second)
{
    /// <summary>Both ends possible.</summary>
    public readonly int GetRandom() => Rnd.Random(First, Second + 1);

    public override readonly string ToString() => $"{First} - {Second}";
}
