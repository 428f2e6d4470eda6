using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Where chests are opened. The lamp is in the chest, five sheets of paper stand round it, and its light goes from sheet to sheet: 1 to 4
/// of them. The fifth is always dark.
/// </summary>
public static class Vault
{
    /// <summary>Of the opening in the first sheet, and how much larger each further one is.</summary>
    private const float Wide = 330, High = 270, SheetStep = 0.6f;

    /// <summary>Of scraps: seconds until they are as far as they fly, until they begin to fall and until they are gone.</summary>
    private const float ScrapsFly = 0.5f, ScrapsFall = 0.3f, ScrapsGo = 1.9f;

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
            // The sheet itself covers the rest of its shadow.
            p.ShadeLarge(14, lit ? w.Tone(3.6f + i) : night.Ink, SKRect.Intersect(hole.Bounds, p.Canvas.LocalClipBounds), sheet);
            p.Fill(lit ? w.Tone(1 + i * 1.3f) : night.Tone(Math.Min(7.6f, 6.7f + (i - reach) * 0.3f)), sheet);
            p.Outline(lit ? w.Tone(i * 1.2f) : i == reach && i > 0 ? w.Tone(4.4f) : night.Tone(6.3f), 3, hole);
        }
        var ground = Hill(floor);
        p.ShadeLarge(-10, night.Ink, SKRect.Intersect(SKRect.Inflate(ground.Bounds, 30, 30), p.Canvas.LocalClipBounds), ground);
        p.Cut(night.Tone(7.5f), reach > 0 ? w.Tone(1.5f) : night.Tone(5), P(0, -1), 5, ground);
        p.Canvas.Save();
        p.Canvas.ClipPath(ground, antialias: true);
        if (reach > 0)
            Rays(p, night, 7.1f, lamp, rarity);
        p.Canvas.Restore();
        p.Grain();
    }

    /// <summary>The edge of the light on its way from sheet to sheet: at 0 it fills the opening of the first one, at -5/3 it is a point.</summary>
    public static SKPath Hole(SKPoint lamp, float size, int rarity, float sheet)
    {
        float grow = size * (1 + sheet * SheetStep) * (1 - rarity * 0.05f);
        return Halo.Opening(lamp, Wide * grow, High * grow, rarity, sheet * 0.5f);
    }

    /// <summary>Where the edge of the light is once all within <paramref name="reach"/> of the lamp is lit.</summary>
    public static float FindSheet(SKPoint reach, float size, int rarity)
    {
        float grow = MathF.Sqrt(reach.X * reach.X / (Wide * Wide) + reach.Y * reach.Y / (High * High)) / Halo.Narrowest;
        return (grow / (size * (1 - rarity * 0.05f)) - 1) / SheetStep;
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

    /// <summary>Scraps of paper that the light throws out, more for a rarer one: they fly, then they sink.</summary>
    /// <param name="age">Seconds since the light broke out.</param>
    public static void Scraps(Paper p, SKPoint lamp, int rarity, float age)
    {
        if (age is <= 0 or >= ScrapsGo)
            return;
        PaperWorld w = Rarity.Worlds[rarity];
        var random = new Random(rarity + 5);
        float far = 600 * Engine.Ease.Out(Math.Min(1, age / ScrapsFly)), falling = Math.Max(0, age - ScrapsFall), left = 1 - Engine.Ease.In(age / ScrapsGo);
        for (int i = 0; i < 14 + rarity * 16; i++)
        {
            float turn = random.Next(8, 172), d = far * (0.3f + 0.7f * random.NextSingle()),
                s = Lerp(8, 24, random.NextSingle()) * (0.6f + d / 600 * 0.6f) * left;
            SKPoint at = lamp + P(Dir(turn).X * d * 1.3f, Dir(turn).Y * d + falling * falling * (90 + s * 6));
            var scrap = Moved(
                Poly(0, P(-s, -s * 0.3f), P(s * 0.3f, -s * 0.6f), P(s, s * 0.3f), P(-s * 0.2f, s * 0.55f)), at, random.Next(360) + age * (turn - 90) * 2);
            p.Fill(w.Tone(random.Next(2) == 0 ? 0.5f : 4.5f), scrap);
        }
    }
}
