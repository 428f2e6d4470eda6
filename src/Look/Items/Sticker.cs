using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A sticker is cut out with a pale margin, so that it shows on teal, coral and ink alike.</summary>
public static class Sticker
{
    /// <summary>How much wider than the sticker its folded picture is.</summary>
    public const float FoldRoom = 1.3f;

    private const float Margin = 9;
    private static readonly ConcurrentDictionary<Item, SKPath> backs = new();

    /// <summary><paramref name="half"/> is half the width, without the margin.</summary>
    /// <param name="lift">How high it is above what it will stick to: 0 sticks, 1 is in a hand.</param>
    public static void Draw(Paper p, Item item, SKPoint at, float half, float turn = 0, float lift = 0)
    {
        SKPath back = BackOf(item);
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(turn);
        p.Canvas.Scale(half / Item.Scale);
        p.Canvas.Save();
        var below = SKMatrix.CreateRotationDegrees(-turn).MapPoint(P(0, lift * 26));
        p.Canvas.Translate(below.X, below.Y + 7);
        p.Fill(p.Ink.WithAlpha(70), back);
        p.Canvas.Restore();
        p.Fill(p.World.Tone(0), back);
        foreach (var piece in item.Facing(1))
            piece.Draw(p);
        p.Canvas.Restore();
    }

    /// <summary>Whether a sticker covers a point, seen from its middle and in halves of its width; y down. Its middle always counts.</summary>
    public static bool Covers(Item item, SKPoint at) => at.Length < 0.35f || BackOf(item).Contains(at.X * Item.Scale, at.Y * Item.Scale);

    /// <summary>Crumples it: paper that is about to be thrown away.</summary>
    /// <param name="part">0 flat, 1 a ball.</param>
    public static void DrawCrumpled(Paper p, SKImage flat, SKPoint at, float half, float part) => p.Mesh(flat, false, q =>
    {
        // A few large folds: between their corners the paper stays plain.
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
            return Mix(home, moved, part);
        }
    });

    /// <summary>A sticker with the folds that crumpling leaves, for <see cref="DrawCrumpled"/>.</summary>
    public static SKImage Fold(PaperWorld world, Item item, float turn, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size));
        using var p = new Paper(surface.Canvas, world);
        Draw(p, item, P(size / 2f, size / 2f), size / 2f / FoldRoom, turn);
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

    private static SKPath BackOf(Item item) => backs.GetOrAdd(item, static i => PathArena.Keep(() => Grow(
        i.Facing(1).Aggregate(new SKPath(), (a, b) => a.With(b.Shape)), Margin)));
}
