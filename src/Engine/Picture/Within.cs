namespace Kelthorn.Engine;

/// <summary>Range from which random numbers are picked.</summary>
public readonly record struct Within(float Min, float Max)
{
    public static implicit operator Within(float always) => new(always, always);

    public static implicit operator Within((float Min, float Max) ends) => new(ends.Min, ends.Max);

    public static Within operator *(Within it, float by) => new(it.Min * by, it.Max * by);

    public float Pick(Random random) => Min + (Max - Min) * random.NextSingle();
}
