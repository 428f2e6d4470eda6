using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What every arrow loses on its way at some times of the year, whatever its kind. It hangs in the air for a moment.</summary>
public static class Wake
{
    /// <summary>So long a piece is seen.</summary>
    public const float Seconds = 1.2f;

    private const float Every = 0.05f;

    /// <summary>They rise and go out.</summary>
    /// <param name="p">The canvas.</param>
    /// <param name="way">Of the arrow.</param>
    /// <param name="time">Seconds since the shot.</param>
    /// <param name="end">When its way was over; nothing falls off afterwards.</param>
    public static void Embers(Paper p, Arrow.Flight way, float time, float end)
    {
        foreach (var (at, age, i) in Lost(way, time, end))
            p.Fill(i % 3 == 0 ? Element.Fire.Out : Element.Fire.Mid, Disc(at + P(7 * MathF.Sin(age * 6 + i), -46 * age), 5.5f * (1 - age)));
    }

    /// <summary>They sink and sway.</summary>
    /// <inheritdoc cref="Embers"/>
    public static void Flakes(Paper p, Arrow.Flight way, float time, float end)
    {
        foreach (var (lost, age, i) in Lost(way, time, end))
        {
            SKPoint at = lost + P(12 * MathF.Sin(age * 5 + i), 60 * age);
            SKPath Flake(float r) => Poly(0, [.. Enumerable.Range(0, 6).Select(k => at + Mul(Dir(k * 60 + i * 25 + age * 90), r))]);
            float size = 7.5f * MathF.Min(1, 2 - 2 * age);
            p.Fill(Element.Ice.Out, Flake(size));
            p.Fill(Element.Ice.In, Flake(size * 0.64f));
        }
    }

    /// <param name="time">Below 0: on the way that it flew before something has turned it.</param>
    private static IEnumerable<(SKPoint At, float Age, int Number)> Lost(Arrow.Flight way, float time, float end)
    {
        int first = (int)MathF.Ceiling(MathF.Max(-way.Flown, time - Seconds) / Every), last = (int)MathF.Floor(MathF.Min(time, end) / Every);
        for (int i = first; i <= last; i++)
            yield return (way.Beside(i * Every, 13 * MathF.Sin(i * 2.4f)), (time - i * Every) / Seconds, i);
    }
}
