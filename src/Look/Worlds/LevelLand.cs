using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Landscape of the level map, with the road that connects the levels. Each zone shows one world on its own sheet of paper, whose torn left
/// edge overlaps the previous zone.
/// </summary>
public static class LevelLand
{
    /// <summary>Map x coordinate of the first zone's left border, which is off screen.</summary>
    public const float StartX = -60;

    /// <summary>Map x coordinate of the first level.</summary>
    public const float FirstLevelX = 300;

    /// <summary>Horizontal distance from one level to the next, in canvas units.</summary>
    public const float LevelDistance = 296;

    /// <summary>How far a zone's sheet and its shadow extend beyond the borders of the zone, in canvas units.</summary>
    public const float Overhang = 74;

    /// <summary>How far the torn left edge of a zone can deviate from a straight line, in canvas units.</summary>
    private const int TearDepth = 40;

    /// <summary>Height of the bar at the top of the page, in canvas units.</summary>
    private const float TopBarHeight = 130;

    /// <summary>x coordinate of the landmark in every world's scenery.</summary>
    private const float LandmarkX = 1060;

    /// <summary>y coordinates of the road at successive levels. The series repeats.</summary>
    private static readonly float[] roadHeights = [820, 766, 838, 796, 752, 826, 780];

    /// <summary>y coordinates of the hills behind the road, at regular intervals. The series repeats.</summary>
    private static readonly float[] hillHeights = [740, 684, 752, 700, 716, 676];

    /// <summary>Returns the position of a level on the road. Pass a fraction for a position between two levels.</summary>
    public static SKPoint GetLevelPosition(float level) => GetRoadPosition(FirstLevelX + (level - 1) * LevelDistance);

    /// <summary>Returns the point on the road at the given map x coordinate.</summary>
    public static SKPoint GetRoadPosition(float x) => P(x, GetCurveHeight(roadHeights, (x - FirstLevelX) / LevelDistance));

    /// <summary>Draws a zone with its left border at x = 0.</summary>
    /// <param name="p">The paper to draw on, in the colours of the zone's world.</param>
    /// <param name="left">Map x coordinate of the zone's left border, used to continue the road from the previous zone.</param>
    /// <param name="width">Width of the zone, in canvas units.</param>
    /// <param name="number">
    /// Zone number, which determines the shape of the torn edge. Zones with even numbers show mirrored scenery.
    /// </param>
    public static void Draw(Paper p, float left, float width, int number)
    {
        var random = new Random(number);
        var edge = new List<SKPoint>();
        for (float y = -60; y < Style.H + 200; y += random.Next(90, 200)) edge.Add(P(random.Next(-TearDepth, TearDepth), y));
        float right = width + Overhang;
        var sheet = Poly(0, [.. edge, P(right, Style.H + 200), P(right, -60)]);
        p.Shadow(16, 7.5f, sheet);

        p.Canvas.Save();
        p.Canvas.ClipPath(sheet, antialias: true);
        // The hut in the swamp is lower than other landmarks.
        DrawWorld(p, P(width * 0.46f, p.World.Scenery is Swamp ? -110 : -40), number % 2 == 0);
        Scenery.DrawSheet(p, new(5, [Ground(x => GetCurveHeight(hillHeights, x / 340))]));
        Scenery.DrawSheet(p, new(6.8f, [Ground(x => GetRoadPosition(x).Y)]));
        p.Canvas.Translate(width * 0.46f - LandmarkX, 34);
        Scenery.DrawSheet(p, Scenery.GetBrambles());
        p.Canvas.Translate(LandmarkX - width * 0.46f, -34);
        p.Grain();
        p.Canvas.Restore();

        // Without this clipping, the outline would run through the page title.
        p.Canvas.ClipRect(new(-2 * TearDepth, TopBarHeight, right, Style.H + 200));
        p.Outline(p.World.Tone(1), 4, sheet);

        SKPath Ground(Func<float, float> height)
        {
            const int step = 12;
            var line = Enumerable.Range(0, (int)((right + 2 * LevelDistance) / step)).Select(i => i * step - LevelDistance).Select(x => P(x, height(left + x)));
            return Poly(0, [.. line, P(right + LevelDistance, Style.H * 2), P(-LevelDistance, Style.H * 2)]);
        }
    }

    /// <summary>
    /// Draws a world's sky, distant land and landmark. <paramref name="landmark"/> contains the x coordinate of the landmark, and how far
    /// down the whole drawing is moved.
    /// </summary>
    private static void DrawWorld(Paper p, SKPoint landmark, bool isMirrored)
    {
        p.Canvas.Save();
        p.Canvas.Translate(landmark.X, landmark.Y);
        if (isMirrored) p.Canvas.Scale(-1, 1);
        p.Canvas.Translate(-LandmarkX, 0);
        Scenery.DrawSky(p);
        foreach (var sheet in p.World.Scenery.GetLand().Take(2)) Scenery.DrawSheet(p, sheet);
        p.Canvas.Restore();
    }

    /// <summary>Returns a height from a repeating series. A fractional index interpolates smoothly between two heights.</summary>
    private static float GetCurveHeight(float[] heights, float index)
    {
        int i = (int)MathF.Floor(index);
        float t = index - i, a = Height(i - 1), b = Height(i), c = Height(i + 1), d = Height(i + 2);
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));

        float Height(int n) => heights[(n % heights.Length + heights.Length) % heights.Length];
    }
}
