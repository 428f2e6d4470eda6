using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// The ground of a road that is walked from day into night: light comes from the left, as far as the player has. Night, the break of day and as many sheets of day as it
/// takes lie side by side, so that all of it can be kept however long the road is.
/// </summary>
public static class Daybreak
{
    /// <summary>The break of day is so wide, and the place that the light has reached lies so far from its left edge.</summary>
    public const float Width = 380, Here = 70;

    private const float NightTone = 6.5f, DuskTone = 5.4f, Step = 1.25f, Apart = 64, Wobble = 46, Lift = 14;
    private const int Sheets = 4;

    /// <summary>Pixels of it are the same everywhere.</summary>
    public static void Night(Paper p, float width, float height) => Plain(p, NightTone, width, height);

    /// <inheritdoc cref="Night"/>
    public static void Day(Paper p, float width, float height) => Plain(p, DuskTone - (Sheets - 1) * Step, width, height);

    /// <summary>Its left edge is day, its right one see-through.</summary>
    public static void Draw(Paper p, float height)
    {
        for (int i = Sheets - 1; i >= 0; i--)
        {
            float tone = DuskTone - (Sheets - 1 - i) * Step;
            Lay(p, Here + 10 + i * Apart, tone, i, height);
        }
        p.Grain();
    }

    /// <summary>One sheet of light from the left, cut in the way of its world.</summary>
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
        return Poly(round, [P(-Reach, -Reach), P(x, -Reach), .. edge.Select(at => P(x + at.X * Wobble, at.Y)), P(x, height + Reach), P(-Reach, height + Reach)]);
    }

    /// <summary>Sheets go on so far beyond the picture.</summary>
    private const float Reach = 120;
}
