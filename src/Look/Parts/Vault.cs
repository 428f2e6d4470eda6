using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the background for opening chests and gifts: a lamp surrounded by five sheets of paper. The rarer the contents, the more sheets
/// are lit.
/// </summary>
public static class Vault
{
    /// <summary>Half the width of the opening in the innermost sheet of paper, in canvas units.</summary>
    private const float OpeningHalfWidth = 330;

    /// <summary>Half the height of the opening in the innermost sheet of paper, in canvas units.</summary>
    private const float OpeningHalfHeight = 270;

    /// <summary>How much the opening grows from one sheet of paper to the next, as a fraction of the innermost opening.</summary>
    private const float SheetStep = 0.6f;

    /// <summary>How long the confetti flies outwards, in seconds.</summary>
    private const float ScrapFlightTime = 0.5f;

    /// <summary>Delay before the confetti starts to fall, in seconds.</summary>
    private const float ScrapFallDelay = 0.3f;

    /// <summary>Time until the confetti has disappeared, in seconds.</summary>
    private const float ScrapLifetime = 1.9f;

    /// <summary>Draws the background: the lamp, the sheets of paper around it, and the floor.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="lamp">Centre of the light.</param>
    /// <param name="size">Scale of the openings in the sheets.</param>
    /// <param name="rarity">From 0 (normal) to 3 (legendary).</param>
    /// <param name="litSheets">Number of lit sheets, from 0 (dark) to 4. The innermost sheets are lit first.</param>
    /// <param name="floor">y coordinate of the floor.</param>
    public static void Draw(Paper p, SKPoint lamp, float size, int rarity, int litSheets, float floor)
    {
        PaperWorld w = Rarity.Worlds[rarity], night = PaperWorld.Castle;
        p.Canvas.Clear(litSheets > 0 ? w.Tone(0) : night.Tone(6.3f));
        if (litSheets > 0)
            Rays(p, w, 0.7f, lamp, rarity);

        for (int i = 0; i < 5; i++)
        {
            bool lit = i < litSheets;
            var hole = Hole(lamp, size, rarity, i);
            var sheet = Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(hole);

            // Only the shadow inside the opening is visible. The sheet itself covers the rest.
            p.LargeShadow(14, lit ? w.Tone(3.6f + i) : night.Ink, SKRect.Intersect(hole.Bounds, p.Canvas.LocalClipBounds), sheet);
            p.Fill(lit ? w.Tone(1 + i * 1.3f) : night.Tone(Math.Min(7.6f, 6.7f + (i - litSheets) * 0.3f)), sheet);

            SKColor edge = night.Tone(6.3f);
            if (lit) edge = w.Tone(i * 1.2f);
            else if (i == litSheets && i > 0) edge = w.Tone(4.4f);
            p.Outline(edge, 3, hole);
        }

        var ground = Hill(floor);
        p.LargeShadow(-10, night.Ink, SKRect.Intersect(SKRect.Inflate(ground.Bounds, 30, 30), p.Canvas.LocalClipBounds), ground);
        p.Cut(night.Tone(7.5f), litSheets > 0 ? w.Tone(1.5f) : night.Tone(5), P(0, -1), 5, ground);
        p.Canvas.Save();
        p.Canvas.ClipPath(ground, antialias: true);
        if (litSheets > 0)
            Rays(p, night, 7.1f, lamp, rarity);
        p.Canvas.Restore();
        p.Grain();
    }

    /// <summary>
    /// Returns the outline of the opening in a sheet of paper. <paramref name="sheet"/> is an index starting at 0. Fractions lie between
    /// two sheets, and at -5/3 the opening is just a point.
    /// </summary>
    public static SKPath Hole(SKPoint lamp, float size, int rarity, float sheet)
    {
        float grow = size * (1 + sheet * SheetStep) * (1 - rarity * 0.05f);
        return Halo.GetOutline(lamp, OpeningHalfWidth * grow, OpeningHalfHeight * grow, rarity, sheet * 0.5f);
    }

    /// <summary>
    /// Returns the index of the paper sheet whose opening, as returned by <see cref="Hole"/>, is just large enough to contain a point.
    /// Fractions lie between two sheets.
    /// </summary>
    /// <param name="offset">Offset from the lamp to the point.</param>
    /// <param name="size">Scale of the openings in the sheets.</param>
    /// <param name="rarity">From 0 (normal) to 3 (legendary).</param>
    public static float FindSheet(SKPoint offset, float size, int rarity)
    {
        float grow = MathF.Sqrt(
            offset.X * offset.X / (OpeningHalfWidth * OpeningHalfWidth)
            + offset.Y * offset.Y / (OpeningHalfHeight * OpeningHalfHeight)) / Halo.MinEdgeRadius;
        return (grow / (size * (1 - rarity * 0.05f)) - 1) / SheetStep;
    }

    private static SKPath Hill(float y)
    {
        SKPoint[] top = Smooth(
            [P(-900, y + 150), P(-20, y + 46), P(480, y + 12), P(960, y), P(1440, y + 12), P(1940, y + 46), P(2820, y + 150)], 12);
        return Poly(0, [.. top, P(2820, 1400), P(-900, 1400)]);
    }

    private static void Rays(Paper p, PaperWorld w, float tone, SKPoint lamp, int rarity)
    {
        int n = 12 + rarity * 4;
        for (int i = 0; i < n; i++)
        {
            float turn = i * 360f / n, half = 60f / n;
            var ray = Poly(0, lamp, lamp + Mul(Dir(turn - half), 1400), lamp + Mul(Dir(turn + half), 1400));
            p.Fill(w.Tone(tone), ray);
        }
    }

    /// <summary>Draws a burst of confetti that falls and disappears. Rarer rewards get more.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="lamp">Position where the confetti starts.</param>
    /// <param name="rarity">From 0 (normal) to 3 (legendary).</param>
    /// <param name="age">Seconds since the burst.</param>
    public static void Scraps(Paper p, SKPoint lamp, int rarity, float age)
    {
        if (age is <= 0 or >= ScrapLifetime)
            return;

        PaperWorld w = Rarity.Worlds[rarity];
        var random = new Random(rarity + 5);
        float far = 600 * Engine.Ease.Out(Math.Min(1, age / ScrapFlightTime));
        float falling = Math.Max(0, age - ScrapFallDelay);
        float left = 1 - Engine.Ease.In(age / ScrapLifetime);
        for (int i = 0; i < 14 + rarity * 16; i++)
        {
            float turn = random.Next(8, 172);
            float d = far * (0.3f + 0.7f * random.NextSingle());
            float s = Lerp(8, 24, random.NextSingle()) * (0.6f + d / 600 * 0.6f) * left;
            SKPoint at = lamp + P(Dir(turn).X * d * 1.3f, Dir(turn).Y * d + falling * falling * (90 + s * 6));
            var scrap = Moved(
                Poly(0, P(-s, -s * 0.3f), P(s * 0.3f, -s * 0.6f), P(s, s * 0.3f), P(-s * 0.2f, s * 0.55f)),
                at, random.Next(360) + age * (turn - 90) * 2);
            p.Fill(w.Tone(random.Next(2) == 0 ? 0.5f : 4.5f), scrap);
        }
    }
}
