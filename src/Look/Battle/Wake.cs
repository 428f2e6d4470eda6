using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the particle trails that arrows leave behind during some of the game's seasons.</summary>
public static class Wake
{
    /// <summary>How long each particle is visible, in seconds.</summary>
    public const float Lifetime = 1.2f;

    /// <summary>Time between particles, in seconds.</summary>
    private const float Interval = 0.05f;

    /// <summary>Draws a trail of embers that rise and shrink.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="path">The arrow's path.</param>
    /// <param name="time">Time since the start of the path, in seconds.</param>
    /// <param name="end">
    /// Time between the start of the path and the end of the flight, in seconds. No particles are added after that.
    /// </param>
    public static void Embers(Paper p, Arrow.Flight path, float time, float end)
    {
        foreach (var (at, age, i) in GetParticles(path, time, end))
            p.Fill(i % 3 == 0 ? Element.Fire.Outer : Element.Fire.Middle, Disc(at + P(7 * MathF.Sin(age * 6 + i), -46 * age), 5.5f * (1 - age)));
    }

    /// <summary>Draws a trail of snowflakes that sink and sway.</summary>
    /// <inheritdoc cref="Embers"/>
    public static void Flakes(Paper p, Arrow.Flight path, float time, float end)
    {
        foreach (var (lost, age, i) in GetParticles(path, time, end))
        {
            SKPoint at = lost + P(12 * MathF.Sin(age * 5 + i), 60 * age);
            SKPath Flake(float r) => Poly(0, [.. Enumerable.Range(0, 6).Select(k => at + Mul(Dir(k * 60 + i * 25 + age * 90), r))]);
            float size = 7.5f * MathF.Min(1, 2 - 2 * age);
            p.Fill(Element.Ice.Outer, Flake(size));
            p.Fill(Element.Ice.Inner, Flake(size * 0.64f));
        }
    }

    /// <summary>Returns the visible particles: the point where each one left the arrow, its age from 0 to 1, and its number.</summary>
    private static IEnumerable<(SKPoint At, float Age, int Number)> GetParticles(Arrow.Flight path, float time, float end)
    {
        // Negative times refer to the path before the arrow last changed direction.
        int first = (int)MathF.Ceiling(MathF.Max(-path.StartTime, time - Lifetime) / Interval);
        int last = (int)MathF.Floor(MathF.Min(time, end) / Interval);
        for (int i = first; i <= last; i++)
            yield return (path.Beside(i * Interval, 13 * MathF.Sin(i * 2.4f)), (time - i * Interval) / Lifetime, i);
    }
}
