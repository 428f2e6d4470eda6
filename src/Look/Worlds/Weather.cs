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

    /// <summary>Distance that a gust covers when it crosses the whole picture, in canvas units.</summary>
    private const float GustWay = Style.W + GustLength;

    /// <summary>Speed of a gust in full wind, in canvas units per second.</summary>
    private const float GustPace = 900;

    /// <summary>
    /// Size of the area in which particles move, in canvas units. Particles that leave it on one side come back on the other.
    /// </summary>
    private const float Wide = Style.W + 160, High = Style.H + 160;

    private static readonly ConditionalWeakTable<PaperWorld, WeatherPieces> pieces = [];

    /// <summary>Draws the weather particles, and gusts in strong wind.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="wind">Wind from -1 (full wind to the left) to 1 (full wind to the right).</param>
    /// <param name="blown">
    /// Integral of the wind over time. Particles move by this offset, so that they don't jump when the wind changes.
    /// </param>
    /// <param name="time">Time in seconds.</param>
    /// <param name="passed">How far the view has moved, in canvas units.</param>
    public static void Draw(Paper p, float wind, float blown, float time, SKPoint passed = default)
    {
        WeatherParameters air = p.World.Scenery.Air;
        WeatherPieces pictures = pieces.GetValue(p.World, static world => new(world));
        float many = Lerp(air.Calm, air.Full, MathF.Abs(wind));
        var random = new Random(4);
        SKMatrix matrix = p.Canvas.TotalMatrix;

        p.Canvas.Save();
        p.Canvas.ResetMatrix();
        for (int i = 0; i < many; i++)
        {
            float depth = 0.6f + 0.4f * random.NextSingle();
            float size = Lerp(air.Small, air.Large, random.NextSingle()) * depth * MathF.Min(1, many - i);
            float x = random.NextSingle() * Wide + (blown * air.Carry - passed.X) * depth;
            float y = random.NextSingle() * High + (time * air.Fall - passed.Y) * depth;
            float sway = MathF.Sin(time * 1.6f + i * 1.7f);
            SKPoint at = P((x % Wide + Wide) % Wide - 80 + sway * 14, (y % High + High) % High - 80);
            pictures.Draw(p.Canvas, matrix, at, size, (time * 60 + i * 47) * air.Spin, wind);
        }
        p.Canvas.Restore();

        if (MathF.Abs(wind) > 0.65f)
            for (int i = 0; i < 4; i++)
                Gust(p, i, wind, blown - passed.X / GustPace * MathF.Sign(wind));
    }

    /// <summary>Draws a single gust that crosses the whole picture. <paramref name="part"/> is its progress, from 0 to 1.</summary>
    public static void Gust(Paper p, float wind, float part) => Gust(p, 0, wind, MathF.Sign(wind) * part * GustWay / GustPace);

    /// <summary>Draws a gust as a thin strip with a curl at its front.</summary>
    private static void Gust(Paper p, int row, float wind, float blown)
    {
        float dir = wind < 0 ? -1 : 1, x = (row * GustWay / 4 + blown * GustPace) % GustWay;
        SKPoint at = P((x + GustWay) % GustWay - GustLength / 2, 430 + row * 140 % 230);
        SKPoint On(float dx, float dy) => at + P(dx * dir, dy);
        var strip = Brush(
            [On(-330, 10), On(-200, -12), On(-70, 8), On(20, 2), On(62, -22), On(54, -58), On(20, -60), On(12, -34), On(32, -26)], 0.5f, 3,
            6, 5, 2);
        p.Fill(p.World.Tone(3.2f), strip);
    }
}
