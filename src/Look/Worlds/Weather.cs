using System.Runtime.CompilerServices;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Snow, rain, dust, embers and leaves. One number drives them: the wind, from -1 to 1.</summary>
public static class Weather
{
    /// <summary>In canvas units: of a gust, from one side of the picture to the other, and what a full wind blows it on in a second.</summary>
    private const float GustLength = 700, GustWay = Style.W + GustLength, GustPace = 900;

    private const float Wide = Style.W + 160, High = Style.H + 160;

    private static readonly ConditionalWeakTable<PaperWorld, WeatherPieces> pieces = [];

    /// <param name="p">The canvas.</param>
    /// <param name="wind">From -1 to 1.</param>
    /// <param name="blown">The sum of wind x seconds so far, so that a change of wind moves nothing by a jump.</param>
    /// <param name="time">Seconds.</param>
    /// <param name="passed">How far the view has moved through the air.</param>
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
            float depth = 0.6f + 0.4f * random.NextSingle(),
                size = Lerp(air.Small, air.Large, random.NextSingle()) * depth * MathF.Min(1, many - i);
            float x = random.NextSingle() * Wide + (blown * air.Carry - passed.X) * depth,
                y = random.NextSingle() * High + (time * air.Fall - passed.Y) * depth,
                sway = MathF.Sin(time * 1.6f + i * 1.7f);
            SKPoint at = P((x % Wide + Wide) % Wide - 80 + sway * 14, (y % High + High) % High - 80);
            pictures.Draw(p.Canvas, matrix, at, size, (time * 60 + i * 47) * air.Spin, wind);
        }
        p.Canvas.Restore();
        if (MathF.Abs(wind) > 0.65f)
            for (int i = 0; i < 4; i++)
                Gust(p, i, wind, blown - passed.X / GustPace * MathF.Sign(wind));
    }

    /// <summary>One that crosses the whole picture; <paramref name="part"/> says how far it has come.</summary>
    public static void Gust(Paper p, float wind, float part) => Gust(p, 0, wind, MathF.Sign(wind) * part * GustWay / GustPace);

    /// <summary>A strip of air with a curl at its front.</summary>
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
