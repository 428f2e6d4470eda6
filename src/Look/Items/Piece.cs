using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A piece of folded paper with what is pasted on it.</summary>
internal sealed class Piece((SKPath Shape, SKPath Dark) made, Cut cut)
{
    /// <summary>Of a kept outline: a thirtieth of a pixel where heads are large.</summary>
    private const float Tolerance = 0.04f;

    private readonly List<(SKPath Shape, SKColor Color)> pasted = [];
    private Edge[] rims = [];
    private SKPath dark = made.Dark, edge = new(), shadow = new();

    public SKPath Shape { get; private set; } = made.Shape;
    public bool Behind => cut.Behind;

    /// <summary>This piece with every point moved.</summary>
    public Piece Through(Func<SKPoint, SKPoint> to)
    {
        SKPath Move(SKPath outline) => Polygon.Thin(Warp(outline, 2.5f, to), Tolerance);
        var piece = new Piece((Move(Shape), Move(dark)), cut) { edge = Move(edge), shadow = Move(shadow) };
        foreach (var (shape, color) in pasted)
            piece.pasted.Add((Move(shape), color));
        return piece;
    }

    public void Paste(SKPath piece, SKColor color) => pasted.Add((piece.Within(Shape), color));

    public void CutOut(SKPath hole)
    {
        Shape = Shape.Less(hole);
        dark = dark.Less(hole);
        for (int i = 0; i < pasted.Count; i++)
            pasted[i] = (pasted[i].Shape.Less(hole), pasted[i].Color);
    }

    /// <summary>Once all is cut: the lit edge, and the shadow on the pieces below.</summary>
    public Piece Lay(SKPath below)
    {
        edge = Shape.Less(Moved(Shape, P(1.2f, 2.2f), 0));
        shadow = Moved(Shape, P(0, 5), 0).Less(Shape).Within(below);
        return this;
    }

    /// <summary>Runs with the canvas turned by the wind, if the piece hangs loose.</summary>
    public void Swinging(Paper p, int face, float wind, Action draw)
    {
        p.Canvas.Save();
        if (cut.Sway != 0)
            p.Canvas.RotateDegrees(-cut.Sway * wind, cut.Foot.X * face * Item.Scale, cut.Foot.Y * Item.Scale);
        draw();
        p.Canvas.Restore();
    }

    /// <summary>
    /// Ink round the piece, 2 wide on the canvas or a fiftieth of a head, whichever is more. Each width is cut once, so any number of
    /// pictures can show the same piece in their own sizes.
    /// </summary>
    public void DrawEdge(Paper p)
    {
        int quarters = (int)(4 * MathF.Max(2 / p.Canvas.TotalMatrix.MapRadius(1), 0.02f * Item.Scale));
        Edge? rim = Array.Find(rims, known => known.Quarters == quarters);
        if (rim == null)
        {
            rim = new(quarters, PathArena.Keep(() => Polygon.Grow(Shape, quarters / 4f, Tolerance)));
            rims = [.. rims, rim];                           // never changed in place: other threads may be reading it
        }
        p.Fill(p.Ink, rim.Outline);
    }

    public void Draw(Paper p)
    {
        p.Fill(p.Ink.WithAlpha(70), shadow);
        p.Fill(Palette.In(p.World, cut.Color), Shape);
        foreach (var (shape, color) in pasted)
            p.Fill(Palette.In(p.World, color), shape);
        p.Fill(p.Ink.WithAlpha(51), dark);                   // a fifth of ink: the fold
        p.Fill(SKColors.White.WithAlpha(80), edge);
    }

    private sealed record Edge(int Quarters, SKPath Outline);
}
