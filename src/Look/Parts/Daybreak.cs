using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the background of the battle pass road. Daylight covers the part that the player has completed. Day, dawn and night are separate
/// pictures, so that they can be cached for a road of any length.
/// </summary>
public static class Daybreak
{
    /// <summary>Width of the dawn picture.</summary>
    public const float Width = 380;

    /// <summary>Distance from the left edge of the dawn picture to the player's position on the road.</summary>
    public const float Here = 70;

    private const float NightTone = 6.5f, DuskTone = 5.4f, Step = 1.25f, Apart = 64, Wobble = 46, Lift = 14;
    private const int Sheets = 4;

    /// <summary>Draws the uniform background of the road ahead of the player.</summary>
    public static void Night(Paper p, float width, float height) => Plain(p, NightTone, width, height);

    /// <summary>Draws the uniform background of the completed part of the road.</summary>
    public static void Day(Paper p, float width, float height) => Plain(p, DuskTone - (Sheets - 1) * Step, width, height);

    /// <summary>Draws the transition from day to night. The left edge is as bright as the day, and the right edge is transparent.</summary>
    public static void Draw(Paper p, float height)
    {
        for (int i = Sheets - 1; i >= 0; i--)
        {
            float tone = DuskTone - (Sheets - 1 - i) * Step;
            Lay(p, Here + 10 + i * Apart, tone, i, height);
        }
        p.Grain();
    }

    /// <summary>
    /// Draws a sheet of light that extends from the left edge to <paramref name="x"/>. The seed varies the shape of its right edge.
    /// </summary>
    public static void Lay(Paper p, float x, float tone, int seed, float height = Style.H)
    {
        var sheet = Cut(p.World, x, seed, height);
        p.Shadow(Lift, 7.6f, sheet);
        p.Cut(p.World.Tone(tone), p.World.Tone(tone - 1), P(1, 0), 3, sheet);
    }

    private static void Plain(Paper p, float tone, float width, float height)
    {
        p.Fill(p.World.Tone(tone), Box(0, 0, width, height));
        p.Grain();
    }

    private static SKPath Cut(PaperWorld world, float x, int seed, float height)
    {
        var random = new Random(seed * 7 + 1);
        float Any(float from, float to) => Lerp(from, to, (float)random.NextDouble());
        var (edge, round) = world.Scenery.Side(height, Any);
        return Poly(
            round,
            [P(-Reach, -Reach), P(x, -Reach), .. edge.Select(at => P(x + at.X * Wobble, at.Y)), P(x, height + Reach), P(-Reach, height + Reach)]);
    }

    /// <summary>How far the sheets extend beyond the picture.</summary>
    private const float Reach = 120;
}
