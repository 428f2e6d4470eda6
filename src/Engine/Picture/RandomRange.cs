namespace Kelthorn.Engine;

/// <summary>A range from which random values are picked.</summary>
public readonly record struct RandomRange(float Min, float Max)
{
    public static implicit operator RandomRange(float value) => new(value, value);

    public static implicit operator RandomRange((float Min, float Max) range) => new(range.Min, range.Max);

    public static RandomRange operator *(RandomRange range, float factor) => new(range.Min * factor, range.Max * factor);

    public float Pick(Random random) => Min + (Max - Min) * random.NextSingle();
}
