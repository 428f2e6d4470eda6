using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the background of the battle pass track, with daylight on the part that the player has completed. Day, dawn and night are separate
/// images, so they can be cached for a track of any length.
/// </summary>
public static class Daybreak
{
    /// <summary>Width of the image drawn by <see cref="Dawn"/>, in canvas units.</summary>
    public const float DawnWidth = 380;

    /// <summary>Distance from the left edge of the dawn image to the player's position on the track, in canvas units.</summary>
    public const float PlayerOffset = 70;

    private const float NightTone = 6.5f, DuskTone = 5.4f, ToneStep = 1.25f, SheetDistance = 64, EdgeDepth = 46, SheetLift = 14;
    private const int SheetCount = 4;

    /// <summary>Draws the uniform night background of the track ahead of the player.</summary>
    public static void Night(Paper p, float width, float height) => Plain(p, NightTone, width, height);

    /// <summary>Draws the uniform daylight background of the completed part of the track.</summary>
    public static void Day(Paper p, float width, float height) => Plain(p, DuskTone - (SheetCount - 1) * ToneStep, width, height);

    /// <summary>Draws the transition from day to night. The left edge is as bright as the day, and the right edge is transparent.</summary>
    public static void Dawn(Paper p, float height)
    {
        for (int i = SheetCount - 1; i >= 0; i--)
        {
            float tone = DuskTone - (SheetCount - 1 - i) * ToneStep;
            DrawSheet(p, PlayerOffset + 10 + i * SheetDistance, tone, i, height);
        }
        p.Grain();
    }

    /// <summary>
    /// Draws a sheet of paper from the left edge of the image to <paramref name="x"/>. The seed varies the shape of its right edge.
    /// </summary>
    public static void DrawSheet(Paper p, float x, float tone, int seed, float height = Style.H)
    {
        var sheet = GetSheetOutline(p.World, x, seed, height);
        p.Shadow(SheetLift, 7.6f, sheet);
        p.Cut(p.World.Tone(tone), p.World.Tone(tone - 1), P(1, 0), 3, sheet);
    }

    private static void Plain(Paper p, float tone, float width, float height)
    {
        p.Fill(p.World.Tone(tone), Box(0, 0, width, height));
        p.Grain();
    }

    private static SKPath GetSheetOutline(PaperWorld world, float x, int seed, float height)
    {
        var random = new Random(seed * 7 + 1);
        float Any(float from, float to) => Lerp(from, to, (float)random.NextDouble());
        var (edge, round) = world.Scenery.GetEdgeOutline(height, Any);
        return Poly(
            round,
            [
                P(-Overhang, -Overhang), P(x, -Overhang),
                .. edge.Select(at => P(x + at.X * EdgeDepth, at.Y)),
                P(x, height + Overhang), P(-Overhang, height + Overhang),
            ]);
    }

    /// <summary>How far the sheets extend beyond the edges of the image, in canvas units.</summary>
    private const float Overhang = 120;
}
