using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws flags: a waving cloth on a pole, decorated with stickers.</summary>
public static class Flag
{
    /// <summary>Width and height of the image that contains a flag's stickers, in pixels.</summary>
    public const int PictureSize = 256;

    /// <summary>Height of the cloth's top edge above the bottom of the pole, in world units.</summary>
    public const float PoleHeight = 3.5f;

    /// <summary>Width of the cloth, in world units.</summary>
    public const float ClothWidth = 1.2f;

    /// <summary>Height of the cloth, in world units.</summary>
    public const float ClothHeight = 0.98f;

    /// <summary>
    /// Aspect ratio (width / height) of the cloth. The square sticker image is stretched to fit the cloth, so stickers are painted narrower
    /// to compensate.
    /// </summary>
    public const float Aspect = ClothWidth / ClothHeight;

    /// <summary>Emblem shown on flags without stickers: a wispling's head.</summary>
    private static readonly SKPath emblem = PathArena.Keep(
        () => Drop(P(0.5f, 0.6f), 0.28f, 0.16f).Less(Disc(P(0.54f, 0.6f), 0.045f, 0.1f), Disc(P(0.67f, 0.6f), 0.045f, 0.1f)));

    /// <summary>Renders a flag's stickers to a square, transparent image.</summary>
    /// <param name="world">World whose paper colours the stickers use.</param>
    /// <param name="stickers">
    /// The stickers, from back to front. X and Y are the centre, from (0, 0) at the top left to (1, 1) at the bottom right. Radius is half
    /// the width, as a fraction of the cloth's height. Turn is the angle in degrees.
    /// </param>
    public static SKImage Paint(PaperWorld world, params IEnumerable<(string Name, float X, float Y, float Radius, float Turn)> stickers) =>
        Paint(world, PictureSize, PictureSize, null, stickers);

    /// <summary>Renders a flag's stickers to an image of any size, optionally on top of an existing image.</summary>
    /// <param name="world">World whose paper colours the stickers use.</param>
    /// <param name="width">Width of the image, in pixels.</param>
    /// <param name="height">Height of the image, in pixels.</param>
    /// <param name="below">Image below the stickers, or null for none.</param>
    /// <param name="stickers">The stickers, from back to front, in the same units as in the other overload.</param>
    public static SKImage Paint(
        PaperWorld world, int width, int height, SKImage? below, IEnumerable<(string Name, float X, float Y, float Radius, float Turn)> stickers)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        using var p = new Paper(surface.Canvas, world);
        if (below != null)
            p.Canvas.DrawImage(below, 0, 0, SKSamplingOptions.Default);
        p.Canvas.Scale(width / (height * Aspect), 1);
        foreach (var s in stickers)
            DrawSticker(p, height, Items.All["Sticker" + s.Name], s.X, s.Y, s.Radius, s.Turn);
        return surface.Snapshot();
    }

    /// <summary>
    /// Draws the emblem shown on flags without stickers. The cloth is flat, has its top left corner at the canvas origin, and hangs from a
    /// pole on its right.
    /// </summary>
    public static void DrawEmblem(Paper p, float height) =>
        p.Fill(p.World.Tone(0), Warp(emblem, 0.006f, q => P((1 - q.X) * height * Aspect, q.Y * height)));

    /// <summary>Draws a sticker on a flat cloth that has its top left corner at the canvas origin.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="height">Height of the cloth.</param>
    /// <param name="sticker">The sticker.</param>
    /// <param name="x">Centre of the sticker, from 0 at the left edge of the cloth to 1 at the right edge.</param>
    /// <param name="y">Centre of the sticker, from 0 at the top edge of the cloth to 1 at the bottom edge.</param>
    /// <param name="radius">Half the width of the sticker, as a fraction of the cloth's height.</param>
    /// <param name="turn">Angle of the sticker, in degrees.</param>
    public static void DrawSticker(Paper p, float height, Item sticker, float x, float y, float radius, float turn) =>
        Sticker.Draw(p, sticker, P(x * height * Aspect, y * height), radius * height, turn);

    /// <summary>Draws a flag on its pole.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="foot">Bottom of the pole.</param>
    /// <param name="team">Team that determines the colour and the shape of the cloth.</param>
    /// <param name="wind">Wind, from -1 (full wind to the left) to 1 (full wind to the right).</param>
    /// <param name="phase">Phase of the waves, in radians. An increase of 2π moves each wave along the whole cloth.</param>
    /// <param name="picture">Image of the flag's stickers, or null for a flag without stickers.</param>
    /// <param name="unit">Length of a world unit, in canvas units.</param>
    /// <param name="width">Visible width of the cloth while it swings round the pole, from 0 (edge-on) to 1 (full width).</param>
    public static void Draw(
        Paper p, SKPoint foot, Team team, float wind, float phase, SKImage? picture = null, float unit = Style.WorldUnit, float width = 1)
    {
        float length = ClothWidth * unit, drop = ClothHeight * unit;
        float dir = wind < 0 ? -1 : 1, force = MathF.Abs(wind);
        float k = unit / Style.WorldUnit;
        SKPoint top = foot - P(0, PoleHeight * unit);
        SKPoint Cloth(SKPoint q)
        {
            float along = dir * width * q.X * length * (0.93f + 0.04f * MathF.Sin(q.X * 6 - phase));
            float sag = q.X * (1 - force) * 40, wave = q.X * 9 * MathF.Sin(q.X * 6.5f - phase + q.Y * 0.9f);
            return top + P(along, k * (6 + sag + wave) + q.Y * drop * (1 - 0.06f * q.X));
        }

        float thick = MathF.Sqrt(k) * 3.5f;
        var pole = Box(foot.X - thick, top.Y - 8 * k, thick * 2, PoleHeight * unit + 8 * k, thick);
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
        const float foldWidth = 0.14f;
        for (int i = 0; i < 2; i++)
        {
            // Each fold comes out from behind the pole and leaves at the free end of the cloth.
            float at = (i + phase % MathF.Tau / MathF.Tau) / 2 * (1 + foldWidth) - foldWidth;
            var fold = Patch(at, at + foldWidth);
            p.Fill(p.Ink.WithAlpha(44), fold);
        }
        p.Canvas.Restore();
        p.Cut(p.Ink, p.World.Tone(3), p.Light(foot), 1.5f, pole, knob);
    }
}
