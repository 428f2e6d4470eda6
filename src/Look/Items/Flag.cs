using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A cloth on a pole, with a picture of stickers. The cloth is a function from (along, down) in 0..1 to the canvas; the picture goes
/// through the same function.
/// </summary>
public static class Flag
{
    /// <summary>The width and height of the picture on it.</summary>
    public const int Picture = 256;

    /// <summary>From the foot of the pole to the cloth, in world units.</summary>
    public const float Height = 3.5f;

    /// <summary>Of the cloth, in world units.</summary>
    public const float Length = 1.2f, Drop = 0.98f;

    /// <summary>How much wider than high the cloth is. Its picture is a square, so what is round on the cloth is narrower there.</summary>
    public const float Aspect = Length / Drop;

    /// <summary>On a flag without stickers: a wispling's head.</summary>
    private static readonly SKPath emblem = PathArena.Keep(
        () => Drop(P(0.5f, 0.6f), 0.28f, 0.16f).Less(Disc(P(0.54f, 0.6f), 0.045f, 0.1f), Disc(P(0.67f, 0.6f), 0.045f, 0.1f)));

    /// <summary>
    /// A flag's picture: stickers by name, place in 0..1 from the left and from the top, half width as a part of the cloth's height, turn. Later
    /// ones lie on top.
    /// </summary>
    public static SKImage Paint(PaperWorld world, params IEnumerable<(string Name, float X, float Y, float Radius, float Turn)> stickers) =>
        Paint(world, Picture, Picture, null, stickers);

    /// <summary>A flag's picture in any size, and over what was painted before.</summary>
    public static SKImage Paint(
        PaperWorld world, int width, int height, SKImage? below, IEnumerable<(string Name, float X, float Y, float Radius, float Turn)> stickers)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        using var p = new Paper(surface.Canvas, world);
        if (below != null)
            p.Canvas.DrawImage(below, 0, 0, SKSamplingOptions.Default);
        p.Canvas.Scale(width / (height * Aspect), 1);
        foreach (var s in stickers)
            Stick(p, height, Items.All["Sticker" + s.Name], s.X, s.Y, s.Radius, s.Turn);
        return surface.Snapshot();
    }

    /// <summary>What is on a flag without stickers, on a cloth that hangs flat from a pole at its right edge.</summary>
    public static void DrawEmblem(Paper p, float height) => p.Fill(p.World.Tone(0), Warp(emblem, 0.006f, q => P((1 - q.X) * height * Aspect, q.Y * height)));

    /// <summary>Puts a sticker on a cloth that hangs flat, from 0, 0 on.</summary>
    /// <param name="height">Of the cloth. All else is as for a picture.</param>
    public static void Stick(Paper p, float height, Item sticker, float x, float y, float radius, float turn) =>
        Sticker.Draw(p, sticker, P(x * height * Aspect, y * height), radius * height, turn);

    /// <summary>One wave runs from the pole to the end while <paramref name="time"/> grows by a full turn.</summary>
    public static void Draw(Paper p, SKPoint foot, Team team, float wind, float time, SKImage? picture = null, float u = Style.Unit)
    {
        float length = Length * u, drop = Drop * u, dir = wind < 0 ? -1 : 1, force = MathF.Abs(wind), k = u / Style.Unit;
        SKPoint top = foot - P(0, Height * u);
        SKPoint Cloth(SKPoint q)
        {
            float along = dir * q.X * length * (0.93f + 0.04f * MathF.Sin(q.X * 6 - time));
            float sag = q.X * (1 - force) * 40, wave = q.X * 9 * MathF.Sin(q.X * 6.5f - time + q.Y * 0.9f);
            return top + P(along, k * (6 + sag + wave) + q.Y * drop * (1 - 0.06f * q.X));
        }

        float thick = MathF.Sqrt(k) * 3.5f;
        var pole = Box(foot.X - thick, top.Y - 8 * k, thick * 2, Height * u + 8 * k, thick);
        var knob = Disc(top - P(0, 10 * k), thick * 2);
        SKPath Patch(float from, float to) => Warp(Box(from, 0, to - from, 1), 0.03f, Cloth);
        var cloth = Warp(Poly(0, P(0, 0), P(1, 0), P(1 - team.Notch * 0.2f, 0.5f), P(1, 1), P(0, 1)), 0.03f, Cloth);
        p.Cut(team.Color, p.World.Tone(0), P(0, -1), 1.5f, cloth);
        p.Canvas.Save();
        p.Canvas.ClipPath(cloth, antialias: true);
        if (picture != null)
            p.Mesh(picture, dir < 0, Cloth);
        else
            p.Fill(p.World.Tone(0), Warp(emblem, 0.03f, Cloth));
        for (int i = 0; i < 2; i++)
        {
            float at = (i + time % MathF.Tau / MathF.Tau) * 0.5f;
            var fold = Patch(at, at + 0.14f);
            p.Fill(p.Ink.WithAlpha(44), fold);
        }
        p.Canvas.Restore();
        p.Cut(p.Ink, p.World.Tone(3), p.Light(foot), 1.5f, pole, knob);
    }
}
