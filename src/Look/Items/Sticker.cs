using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A sticker is cut out with a pale margin, so that it shows on teal, coral and ink alike.</summary>
public static class Sticker
{
    private const float Margin = 9;
    private static readonly ConcurrentDictionary<Item, SKPath> backs = new();

    /// <summary><paramref name="half"/> is half the width, without the margin.</summary>
    public static void Draw(Paper p, Item item, SKPoint at, float half, float turn = 0)
    {
        SKPath back = backs.GetOrAdd(item, i => Scraps.Keep(() => Grow(
            i.Facing(1).Aggregate(new SKPath(), (a, b) => a.With(b.Shape)), Margin)));
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(turn);
        p.Canvas.Scale(half / Item.Scale);
        p.Canvas.Save();
        p.Canvas.Translate(0, 7);
        p.Fill(p.Ink.WithAlpha(70), back);
        p.Canvas.Restore();
        p.Fill(p.World.Tone(0), back);
        foreach (var piece in item.Facing(1))
            piece.Draw(p);
        p.Canvas.Restore();
    }
}
