using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Where chests are opened. The lamp is in the chest, five sheets of paper stand round it, and its light goes from sheet to sheet: 1 to 4
/// of them. The fifth is always dark.
/// </summary>
public static class Vault
{
    /// <summary><paramref name="reach"/> is how many sheets are lit.</summary>
    public static void Draw(Paper p, SKPoint lamp, float size, int rarity, int reach, float floor)
    {
        PaperWorld w = Rarity.Worlds[rarity], night = PaperWorld.Castle;
        p.Canvas.Clear(reach > 0 ? w.Tone(0) : night.Tone(6.3f));
        if (reach > 0)
            Rays(p, w, 0.7f, lamp, rarity);
        for (int i = 0; i < 5; i++)
        {
            bool lit = i < reach;
            var hole = Hole(lamp, size, rarity, i);
            var sheet = Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(hole);
            p.Canvas.Save();
            p.Canvas.ClipRect(hole.Bounds);                 // the sheet itself covers the rest of its shadow, and blurs take long
            p.Shade(14, lit ? w.Tone(3.6f + i) : night.Ink, sheet);
            p.Canvas.Restore();
            p.Fill(lit ? w.Tone(1 + i * 1.3f) : night.Tone(Math.Min(7.6f, 6.7f + (i - reach) * 0.3f)), sheet);
            p.Outline(lit ? w.Tone(i * 1.2f) : i == reach && i > 0 ? w.Tone(4.4f) : night.Tone(6.3f), 3, hole);
        }
        var ground = Hill(floor);
        p.Shade(-10, night.Ink, ground);
        p.Cut(night.Tone(7.5f), reach > 0 ? w.Tone(1.5f) : night.Tone(5), P(0, -1), 5, ground);
        p.Canvas.Save();
        p.Canvas.ClipPath(ground, antialias: true);
        if (reach > 0)
            Rays(p, night, 7.1f, lamp, rarity);
        p.Canvas.Restore();
        p.Grain();
    }

    private static SKPath Hole(SKPoint lamp, float size, int rarity, float sheet)
    {
        float grow = size * (1 + sheet * 0.6f) * (1 - rarity * 0.05f);
        return Halo.Opening(lamp, 330 * grow, 270 * grow, rarity, sheet * 0.5f);
    }

    /// <summary>
    /// Light on its way from sheet to sheet: the lit picture, seen through an opening that grows, over the dark one. Both are kept, so it
    /// is cheap.
    /// </summary>
    public static void Grow(Paper p, SKImage dark, SKImage lit, SKPoint lamp, float size, int rarity, float reach)
    {
        p.Canvas.DrawImage(dark, 0, 0, SKSamplingOptions.Default);
        if (reach <= 0)
            return;
        var front = Hole(lamp, size, rarity, reach);
        p.Canvas.Save();
        p.Canvas.ClipPath(front, antialias: true);
        p.Canvas.DrawImage(lit, 0, 0, SKSamplingOptions.Default);
        p.Canvas.Restore();
    }

    private static SKPath Hill(float y)
    {
        SKPoint[] top = Smooth([P(-900, y + 150), P(-20, y + 46), P(480, y + 12), P(960, y), P(1440, y + 12), P(1940, y + 46), P(2820, y + 150)], 12);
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

    /// <summary>Scraps of paper that the light throws out, more for a rarer chest.</summary>
    public static void Scraps(Paper p, SKPoint lamp, int rarity, float far)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        var random = new Random(rarity + 5);
        for (int i = 0; i < 14 + rarity * 16; i++)
        {
            float turn = random.Next(8, 172), d = far * (0.3f + 0.7f * random.NextSingle()),
                s = Lerp(8, 24, random.NextSingle()) * (0.6f + d / far * 0.6f);
            SKPoint at = lamp + P(Dir(turn).X * d * 1.3f, Dir(turn).Y * d);
            var scrap = Moved(
                Poly(0, P(-s, -s * 0.3f), P(s * 0.3f, -s * 0.6f), P(s, s * 0.3f), P(-s * 0.2f, s * 0.55f)), at, random.Next(360));
            p.Fill(w.Tone(random.Next(2) == 0 ? 0.5f : 4.5f), scrap);
        }
    }
}
