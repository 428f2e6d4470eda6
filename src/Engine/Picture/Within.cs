namespace Kelthorn.Engine;

/// <summary>A number that is drawn by lot between two others.</summary>
public readonly record struct Within(float Least, float Most)
{
    public static implicit operator Within(float always) => new(always, always);

    public static implicit operator Within((float Least, float Most) ends) => new(ends.Least, ends.Most);

    public static Within operator *(Within it, float by) => new(it.Least * by, it.Most * by);

    public float Pick(Random random) => Least + (Most - Least) * random.NextSingle();
}
