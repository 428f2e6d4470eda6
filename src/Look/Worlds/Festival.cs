using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the camp's seasonal decorations, and the effects in front of it: fog, snowflakes and fireworks.</summary>
public static class Festival
{
    /// <summary>Horizontal speed of the closest snowflakes in full wind, in canvas units per second.</summary>
    private const float DriftSpeed = 150;

    /// <summary>Falling speed of the closest snowflakes, in canvas units per second.</summary>
    private const float FallSpeed = 64;

    /// <summary>Centre, length and thickness of each bank of fog.</summary>
    private static readonly (float X, float Y, float Wide, float High)[] fogBanks =
        [(450, 742, 300, 30), (600, 776, 420, 36), (830, 752, 330, 26), (1080, 726, 300, 22), (1440, 736, 360, 30), (1520, 780, 260, 34)];

    /// <summary>Carved lanterns beside the tents: layer, position of the bottom, radius, and index of the carved face.</summary>
    private static readonly (Depth Layer, SKPoint At, float Size, int Face)[] lanterns =
    [
        (Depth.Landmark, P(486, 828), 19, 0), (Depth.Landmark, P(694, 824), 16, 1), (Depth.Middle, P(1540, 852), 27, 1),
        (Depth.Nearest, P(600, 866), 40, 0), (Depth.Nearest, P(1386, 868), 46, 2),
    ];

    /// <summary>
    /// Returns the method that draws the home page background with the given decorations. The campfire is drawn separately.
    /// </summary>
    public static Action<Paper> GetCampPainter(CampLook look) => look switch
    {
        CampLook.Lanterns => DrawWithLanterns,
        CampLook.Snow => DrawWithSnow,
        _ => Camp.DrawBackground,
    };

    /// <summary>Draws the camp in fog, with carved lanterns.</summary>
    private static void DrawWithLanterns(Paper p) => Camp.DrawBackground(p, sheet =>
    {
        foreach (var (layer, at, size, face) in lanterns)
            if (layer == sheet.Depth)
                DrawLantern(p, at, size, face);
        if (sheet.Depth < Depth.Near)
            DrawFogStrip(p, 700 + sheet.Tone * 24, 70 - sheet.Tone * 5, sheet.Tone * 240, 104);
    });

    /// <summary>Draws banks of fog that drift slowly back and forth between the tents and the trees.</summary>
    public static void DrawFog(Paper p, float time)
    {
        foreach (var (x, y, wide, high) in fogBanks)
        {
            float at = x + 46 * MathF.Sin(time * 0.16f + y);
            float reach = wide * (1 + 0.08f * MathF.Sin(time * 0.23f + x)) / 2;
            p.Fill(
                p.World.Tone(0).WithAlpha(96),
                Brush(
                    [P(at - reach, y + 4), P(at - reach * 0.5f, y - 6), P(at, y + 5), P(at + reach * 0.45f, y - 4), P(at + reach, y + 3)],
                    2, high, high * 0.8f, high, 2));
        }
    }

    /// <summary>Draws falling snowflakes over the whole page.</summary>
    public static void DrawSnowflakes(Paper p, float time)
    {
        const float wide = Style.W + 80, high = Style.H + 40;
        var random = new Random(7);
        for (int i = 0; i < 110; i++)
        {
            float near = 0.5f + 0.5f * random.NextSingle();
            float x = random.NextSingle() * wide + Camp.GetWindOffset(time) * DriftSpeed * near + 12 * MathF.Sin(time * 1.3f + i);
            float y = random.NextSingle() * high + time * FallSpeed * near;
            SKPoint at = P((x % wide + wide) % wide - 40, y % high - 20);
            p.Fill(SKColors.White, Poly(0, [.. Enumerable.Range(0, 6).Select(k => at + Mul(Dir(k * 60 + time * 40 + i * 25), 6.5f * near))]));
        }
    }

    /// <summary>Draws fireworks high above the tents, one after another.</summary>
    public static void DrawFireworks(Paper p, float time)
    {
        const float interval = 0.9f;
        const float duration = 1.9f;
        for (int i = Math.Max(0, (int)((time - duration) / interval)); i * interval <= time; i++)
        {
            float age = (time - i * interval) / duration;
            if (age >= 1)
                continue;
            var random = new Random(i);
            SKPoint at = P(i % 2 == 0 ? random.Next(330, 640) : random.Next(1290, 1600), random.Next(220, 420));
            Element fire = random.Next(3) switch { 0 => Element.Fire, 1 => Element.Spark, _ => Element.Blood };
            float reach = random.Next(110, 170) * Engine.Ease.Out(MathF.Min(1, age * 1.6f)), size = (1 - age) * 9;
            for (int k = 0; k < 22; k++)
            {
                SKPoint direction = Dir(k * 360f / 22 + i * 40);
                SKPoint spark = at + Mul(direction, reach * (k % 2 == 0 ? 1 : 0.62f)) + P(0, 70 * age * age);
                p.Fill(k % 2 == 0 ? fire.Outer : fire.Middle, Brush([spark - Mul(direction, 26 * (1 - age)), spark], size * 0.2f, size));
            }
        }
    }

    /// <summary>Draws the camp with snow on all upper edges.</summary>
    private static void DrawWithSnow(Paper p) => Camp.DrawBackground(p, sheet =>
    {
        foreach (var shape in sheet.Shapes.Where(static shape => shape.Bounds is { Width: > 20, Height: > 40 }))
            p.Fill(Style.Mix(SKColors.White, p.World.Tone(sheet.Tone), 0.06f), GetSnow(shape, 5 + sheet.Tone * 3.4f));
    });

    /// <summary>
    /// Returns the outline of the snow on a shape's upper edges. Tents, trees and other narrow shapes also get a cap of snow.
    /// </summary>
    private static SKPath GetSnow(SKPath shape, float thickness)
    {
        var lying = shape.Less(Warp(shape, 16, at => at + P(0, thickness * (1 + 0.3f * MathF.Sin(at.X * 0.021f) + 0.25f * MathF.Sin(at.X * 0.047f + 2)))));
        SKRect bounds = shape.Bounds;
        if (bounds.Width > 600)
            return lying;
        float foot = bounds.Top + bounds.Height * 0.34f, tooth = bounds.Width / 5;
        var cap = Poly(
            tooth * 0.4f, [P(bounds.Left - 20, bounds.Top - 20), P(bounds.Right + 20, bounds.Top - 20),
            .. Enumerable.Range(0, 8).Select(i => P(bounds.Right + tooth - i * tooth, foot + (i % 2 == 0 ? -1 : 1) * tooth * 0.6f))]);
        return Join(lying, shape.Intersect(cap));
    }

    /// <summary>Draws a translucent strip of fog with wavy edges across the whole screen.</summary>
    private static void DrawFogStrip(Paper p, float y, float high, float shift, byte alpha)
    {
        SKPoint[] Edge(float at, float swing, float turn) =>
            [.. Enumerable.Range(0, 31).Select(i => P(
                -600 + i * 104,
                at + swing * MathF.Sin((i * 104 - shift) * 0.0047f + turn) + swing * 0.5f * MathF.Sin((i * 104 - shift) * 0.011f + turn)))];
        p.Fill(p.World.Tone(0).WithAlpha(alpha), Poly(0, [.. Smooth(Edge(y, high * 0.3f, 0), 4), .. Smooth(Edge(y + high, high * 0.3f, 2), 4).Reverse()]));
    }

    /// <summary>Draws a lantern made from a turnip, with light behind the carved face.</summary>
    private static void DrawLantern(Paper p, SKPoint foot, float r, int face)
    {
        SKPoint at = foot - P(0, r * 0.74f);
        SKPoint On(float x, float y) => at + P(x * r, y * r);
        p.Glow(at, r * 4.4f, Element.Fire.Middle, 0.55f);
        p.Cut(
            p.World.Tone(7), p.World.Tone(4.6f), P(0, -1), 2, Brush([On(0, -0.7f), On(0.04f, -1), On(0.2f, -1.24f)], r * 0.26f, r * 0.18f, r * 0.12f),
            Join(Disc(On(-0.5f, 0), r * 0.6f, r * 0.78f), Disc(at, r * 0.6f, r * 0.86f), Disc(On(0.5f, 0), r * 0.6f, r * 0.78f)));
        SKPath[] cuts = face switch
        {
            0 => [
                Poly(0, On(-0.6f, -0.1f), On(-0.36f, -0.52f), On(-0.14f, -0.1f)), Poly(0, On(0.6f, -0.1f), On(0.36f, -0.52f), On(0.14f, -0.1f)),
                Grin(0.16f, 0.5f)],
            1 => [Disc(On(-0.36f, -0.24f), r * 0.17f, r * 0.24f), Disc(On(0.36f, -0.24f), r * 0.17f, r * 0.24f), Disc(On(0, 0.36f), r * 0.22f, r * 0.16f)],
            _ => [
                Poly(0, On(-0.68f, -0.44f), On(-0.12f, -0.14f), On(-0.5f, -0.04f)), Poly(0, On(0.68f, -0.44f), On(0.12f, -0.14f), On(0.5f, -0.04f)),
                Grin(0.2f, 0.56f)],
        };
        p.Fill(Element.Fire.Middle, cuts);
        p.Canvas.Save();
        p.Canvas.Translate(0, r * 0.05f);
        p.Fill(Element.Fire.Inner, [.. cuts.Select(cut => cut.Intersect(Moved(cut, P(0, r * 0.07f), 0)))]);
        p.Canvas.Restore();

        SKPath Grin(float top, float low) => Poly(
            0, On(-0.74f, top), On(-0.46f, top + 0.16f), On(-0.3f, top + 0.04f), On(-0.08f, top + 0.2f), On(0.1f, top + 0.06f),
            On(0.34f, top + 0.18f), On(0.5f, top + 0.04f), On(0.74f, top), On(0.42f, low), On(0, low + 0.08f), On(-0.42f, low));
    }
}
