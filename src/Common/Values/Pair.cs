namespace Morvek.Common;

/// <summary>Two values that belong together, such as the limits of a range.</summary>
public record struct Pair<T1, T2>(T1 First, T2 Second)
{
    public override readonly string ToString() => $"{First} | {Second}";
}
