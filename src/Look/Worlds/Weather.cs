using System.Runtime.CompilerServices;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the weather of a world, such as snow, rain or leaves. The wind determines how many particles there are and how fast they fly.
/// </summary>
public static class Weather
{
    /// <summary>Length of a gust, in canvas units.</summary>
    private const float GustLength = 700;

    /// <summary>Distance that a gust travels to cross the whole canvas, in canvas units.</summary>
    private const float GustDistance = Style.W + GustLength;

    /// <summary>Speed of a gust in full wind, in canvas units per second.</summary>
    private const float GustSpeed = 900;

    /// <summary>Size of the area in which particles move, in canvas units. Particles that leave one side reappear on the other.</summary>
    private const float Width = Style.W + 160, Height = Style.H + 160;

    private static readonly ConditionalWeakTable<PaperWorld, WeatherParticleCache> particleCaches = [];

    /// <summary>Draws the weather particles, and gusts in strong wind.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="wind">Wind from -1 (full wind to the left) to 1 (full wind to the right).</param>
    /// <param name="windOffset">Integral of the wind over time. It keeps particles from jumping when the wind changes.</param>
    /// <param name="time">Time in seconds.</param>
    /// <param name="viewOffset">Camera offset in canvas units, used for parallax.</param>
    public static void Draw(Paper p, float wind, float windOffset, float time, SKPoint viewOffset = default)
    {
        WeatherParameters air = p.World.Scenery.Weather;
        WeatherParticleCache particles = particleCaches.GetValue(p.World, static world => new(world));
        float count = Lerp(air.CalmCount, air.FullWindCount, MathF.Abs(wind));
        var random = new Random(4);
        SKMatrix matrix = p.Canvas.TotalMatrix;

        p.Canvas.Save();
        p.Canvas.ResetMatrix();
        for (int i = 0; i < count; i++)
        {
            float depth = 0.6f + 0.4f * random.NextSingle();
            float size = Lerp(air.MinSize, air.MaxSize, random.NextSingle()) * depth * MathF.Min(1, count - i);
            float x = random.NextSingle() * Width + (windOffset * air.FullWindSpeed - viewOffset.X) * depth;
            float y = random.NextSingle() * Height + (time * air.FallSpeed - viewOffset.Y) * depth;
            float sway = MathF.Sin(time * 1.6f + i * 1.7f);
            SKPoint at = P((x % Width + Width) % Width - 80 + sway * 14, (y % Height + Height) % Height - 80);
            particles.Draw(p.Canvas, matrix, at, size, (time * 60 + i * 47) * air.Spin, wind);
        }
        p.Canvas.Restore();

        float gustStrength = Math.Clamp(10 * (MathF.Abs(wind) - 0.65f), 0, 1);
        for (int i = 0; i < 4 && gustStrength > 0; i++)
            Gust(p, i, wind, windOffset - viewOffset.X / GustSpeed, gustStrength);
    }

    /// <summary>Draws a single gust on its way across the canvas. <paramref name="progress"/> runs from 0 to 1.</summary>
    public static void Gust(Paper p, float wind, float progress) => Gust(p, 0, wind, MathF.Sign(wind) * progress * GustDistance / GustSpeed, 1);

    /// <summary>Draws a gust as a thin strip with a curl at its front. At a lower <paramref name="strength"/>, the strip is thinner.</summary>
    private static void Gust(Paper p, int row, float wind, float windOffset, float strength)
    {
        float dir = wind < 0 ? -1 : 1, x = (row * GustDistance / 4 + windOffset * GustSpeed) % GustDistance;
        SKPoint at = P((x + GustDistance) % GustDistance - GustLength / 2, 430 + row * 140 % 230);
        SKPoint On(float dx, float dy) => at + P(dx * dir, dy);
        var strip = Brush(
            [On(-330, 10), On(-200, -12), On(-70, 8), On(20, 2), On(62, -22), On(54, -58), On(20, -60), On(12, -34), On(32, -26)],
            0.5f * strength, 3 * strength, 6 * strength, 5 * strength, 2 * strength);
        p.Fill(p.World.Tone(3.2f), strip);
    }
}
