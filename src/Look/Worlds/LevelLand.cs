using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// The land that the road of the player's levels leads through, as high as the canvas. Each zone is a sheet of its own, torn from the paper of its world, and lies on the
/// one before it.
/// </summary>
public static class LevelLand
{
    /// <summary>Where its first border is, out of sight, and the first level; and from one level to the next.</summary>
    public const float Start = -60, First = 300, Step = 296;

    /// <summary>How far a zone's sheet and its shadow reach beyond the borders.</summary>
    public const float Beyond = 74;

    /// <summary>How far its left edge goes to and fro.</summary>
    private const int Tear = 40;

    /// <summary>So high is what stands at the top of the page.</summary>
    private const float TopBar = 130;

    /// <summary>Where a landmark stands in its world.</summary>
    private const float Landmark = 1060;

    private static readonly float[] ridge = [820, 766, 838, 796, 752, 826, 780], hills = [740, 684, 752, 700, 716, 676];

    /// <summary>The road at a level, or on the way from one to the next.</summary>
    public static SKPoint At(float level) => On(First + (level - 1) * Step);

    /// <summary>The road at a place.</summary>
    public static SKPoint On(float x) => P(x, Wave(ridge, (x - First) / Step));

    /// <summary>A zone, from its left border on.</summary>
    /// <param name="left">Where in the land its border is.</param>
    /// <param name="number">Zones with odd and with even numbers show their world from two sides.</param>
    public static void Draw(Paper p, float left, float width, int number)
    {
        var random = new Random(number);
        var edge = new List<SKPoint>();
        for (float y = -60; y < Style.H + 200; y += random.Next(90, 200)) edge.Add(P(random.Next(-Tear, Tear), y));
        float right = width + Beyond;
        var sheet = Poly(0, [.. edge, P(right, Style.H + 200), P(right, -60)]);
        p.Shadow(16, 7.5f, sheet);
        p.Canvas.Save();
        p.Canvas.ClipPath(sheet, antialias: true);
        // The hut of the swamp is lower than other landmarks.
        DrawWorld(p, P(width * 0.46f, p.World.Scenery is Swamp ? -110 : -40), number % 2 == 0);
        Scenery.Lay(p, new(5, [Ground(x => Wave(hills, x / 340))]));
        Scenery.Lay(p, new(6.8f, [Ground(x => On(x).Y)]));
        p.Canvas.Translate(width * 0.46f - Landmark, 34);
        Scenery.Lay(p, Scenery.Near());
        p.Canvas.Translate(Landmark - width * 0.46f, -34);
        p.Grain();
        p.Canvas.Restore();
        p.Canvas.ClipRect(new(-2 * Tear, TopBar, right, Style.H + 200));                // behind the page's title it would be a line through it
        p.Outline(p.World.Tone(1), 4, sheet);

        SKPath Ground(Func<float, float> height)
        {
            const int step = 12;
            var line = Enumerable.Range(0, (int)((right + 2 * Step) / step)).Select(i => i * step - Step).Select(x => P(x, height(left + x)));
            return Poly(0, [.. line, P(right + Step, Style.H * 2), P(-Step, Style.H * 2)]);
        }
    }

    /// <summary>Its sky, and what stands in it.</summary>
    private static void DrawWorld(Paper p, SKPoint landmark, bool isMirrored)
    {
        p.Canvas.Save();
        p.Canvas.Translate(landmark.X, landmark.Y);
        if (isMirrored) p.Canvas.Scale(-1, 1);
        p.Canvas.Translate(-Landmark, 0);
        Scenery.Sky(p);
        foreach (var sheet in p.World.Scenery.Land().Take(2)) Scenery.Lay(p, sheet);
        p.Canvas.Restore();
    }

    /// <summary>A soft line through heights that come again and again.</summary>
    private static float Wave(float[] heights, float at)
    {
        int i = (int)MathF.Floor(at);
        float t = at - i, a = Height(i - 1), b = Height(i), c = Height(i + 1), d = Height(i + 2);
        return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));

        float Height(int n) => heights[(n % heights.Length + heights.Length) % heights.Length];
    }
}
