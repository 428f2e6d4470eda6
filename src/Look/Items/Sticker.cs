using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws flag stickers, with a pale margin that makes them stand out on any cloth.</summary>
public static class Sticker
{
    /// <summary>Width of the image returned by <see cref="PaintFolded"/>, as a multiple of the sticker's width.</summary>
    public const float FoldedPictureScale = 1.3f;

    /// <summary>Width of the pale margin, in outline units.</summary>
    private const float Margin = 9;

    /// <summary>Cached sticker outlines, including their margins.</summary>
    private static readonly ConcurrentDictionary<Item, SKPath> outlines = new();

    /// <summary>Draws a sticker with its shadow.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="item">The sticker.</param>
    /// <param name="at">Centre of the sticker.</param>
    /// <param name="half">Half the width of the sticker, without the margin.</param>
    /// <param name="turn">Angle of the sticker, in degrees.</param>
    /// <param name="lift">Height above the cloth, from 0 (stuck on) to 1 (held in the hand).</param>
    public static void Draw(Paper p, Item item, SKPoint at, float half, float turn = 0, float lift = 0)
    {
        SKPath back = GetOutline(item);
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(turn);
        p.Canvas.Scale(half / Item.UnitsPerHead);
        p.Canvas.Save();
        var below = SKMatrix.CreateRotationDegrees(-turn).MapPoint(P(0, lift * 26));
        p.Canvas.Translate(below.X, below.Y + 7);
        p.Fill(p.Ink.WithAlpha(70), back);
        p.Canvas.Restore();
        p.Fill(p.World.Tone(0), back);
        foreach (var piece in item.GetPieces(1))
            piece.Draw(p);
        p.Canvas.Restore();
    }

    /// <summary>
    /// Returns whether a point lies on a sticker. Points near the centre always count, even if the sticker has a hole there.
    /// </summary>
    /// <param name="item">The sticker.</param>
    /// <param name="at">Position of the point relative to the sticker's centre. 1 is half the sticker's width, and y points down.</param>
    public static bool Covers(Item item, SKPoint at) => at.Length < 0.35f || GetOutline(item).Contains(at.X * Item.UnitsPerHead, at.Y * Item.UnitsPerHead);

    /// <summary>Draws a sticker being crumpled up, for when the player throws it away.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="picture">Image of the sticker, from <see cref="PaintFolded"/>.</param>
    /// <param name="at">Centre of the image.</param>
    /// <param name="half">Half the width of the image before crumpling.</param>
    /// <param name="progress">How far the sticker is crumpled, from 0 (flat) to 1 (a ball).</param>
    public static void DrawCrumpled(Paper p, SKImage picture, SKPoint at, float half, float progress) => p.Mesh(picture, false, q =>
    {
        // With only a few folds, the paper between their corners stays smooth.
        const int folds = 4;
        float x = q.X * folds, y = q.Y * folds;
        int column = Math.Min((int)x, folds - 1), row = Math.Min((int)y, folds - 1);
        var upper = Mix(Corner(column, row), Corner(column + 1, row), x - column);
        var lower = Mix(Corner(column, row + 1), Corner(column + 1, row + 1), x - column);
        return at + Mul(Mix(upper, lower, y - row), half);

        SKPoint Corner(int i, int j)
        {
            var home = P(2f * i / folds - 1, 2f * j / folds - 1);
            int seed = i * 7 + j * 13;
            var moved = Mul(home, 0.42f + 0.2f * (seed % 3)) + P(0.24f * MathF.Sin(seed * 2.1f), 0.24f * MathF.Cos(seed * 1.7f));
            return Mix(home, moved, progress);
        }
    });

    /// <summary>Renders a creased sticker to an image that <see cref="DrawCrumpled"/> can crumple up.</summary>
    /// <param name="world">World whose paper colours the sticker uses.</param>
    /// <param name="item">The sticker.</param>
    /// <param name="turn">Angle of the sticker, in degrees.</param>
    /// <param name="size">Width and height of the image, in pixels.</param>
    public static SKImage PaintFolded(PaperWorld world, Item item, float turn, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size));
        using var p = new Paper(surface.Canvas, world);
        Draw(p, item, P(size / 2f, size / 2f), size / 2f / FoldedPictureScale, turn);
        const int folds = 4;
        float step = (float)size / folds;
        using var shade = new SKPaint { IsAntialias = true, BlendMode = SKBlendMode.SrcATop };
        for (int i = 0; i < folds * folds * 2; i++)
        {
            float x = i / 2 % folds * step, y = i / 2 / folds * step;
            shade.Color = i * 5 % 7 < 3 ? p.Ink.WithAlpha((byte)(30 + i * 5 % 7 * 22)) : SKColors.White.WithAlpha((byte)(i * 5 % 7 * 12));
            p.Canvas.DrawPath(Poly(0, P(x, y), i % 2 == 0 ? P(x + step, y) : P(x, y + step), P(x + step, y + step)), shade);
        }
        return surface.Snapshot();
    }

    private static SKPath GetOutline(Item item) => outlines.GetOrAdd(item, static i => PathArena.Keep(() => Grow(
        i.GetPieces(1).Aggregate(new SKPath(), (a, b) => a.With(b.Shape)), Margin)));
}
