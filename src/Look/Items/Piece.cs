using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A folded piece of paper, together with the shapes that are pasted on it.</summary>
internal sealed class Piece((SKPath Shape, SKPath Dark) made, Cut cut)
{
    /// <summary>Maximum error of a simplified outline, in outline units. Much less than a pixel, even for large heads.</summary>
    private const float Tolerance = 0.04f;

    /// <summary>Shapes that are pasted on this piece, from bottom to top.</summary>
    private readonly List<(SKPath Shape, SKColor Color)> pasted = [];

    /// <summary>Ink outlines that have been built so far, one per width.</summary>
    private Edge[] rims = [];

    /// <summary>The part to the right of the fold, which is drawn darker.</summary>
    private SKPath dark = made.Dark;

    /// <summary>The thin bright edge where the light falls on the piece.</summary>
    private SKPath edge = new();

    /// <summary>The shadow that the piece casts on the pieces below.</summary>
    private SKPath shadow = new();

    public SKPath Shape { get; private set; } = made.Shape;

    public bool Behind => cut.Behind;

    /// <summary>Returns a copy of this piece with all its points moved by a function.</summary>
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

    /// <summary>Builds the bright edge and the shadow. Call this after all shapes have been cut out of the piece.</summary>
    /// <param name="below">Outline of all pieces below this one, on which the shadow falls.</param>
    public Piece Lay(SKPath below)
    {
        edge = Shape.Less(Moved(Shape, P(1.2f, 2.2f), 0));
        shadow = Moved(Shape, P(0, 5), 0).Less(Shape).Within(below);
        return this;
    }

    /// <summary>Calls a drawing function. If the piece hangs loose, the canvas is turned by the wind during the call.</summary>
    public void Swinging(Paper p, int face, float wind, Action draw)
    {
        p.Canvas.Save();
        if (cut.Sway != 0)
            p.Canvas.RotateDegrees(-cut.Sway * wind, cut.Foot.X * face * Item.Scale, cut.Foot.Y * Item.Scale);
        draw();
        p.Canvas.Restore();
    }

    /// <summary>
    /// Draws an ink outline round the piece, at least 2 pixels and at least 2 % of a head wide. Outlines are cached for each width.
    /// </summary>
    public void DrawEdge(Paper p)
    {
        int quarters = (int)(4 * MathF.Max(2 / p.Canvas.TotalMatrix.MapRadius(1), 0.02f * Item.Scale));
        Edge? rim = Array.Find(rims, known => known.Quarters == quarters);
        if (rim == null)
        {
            rim = new(quarters, PathArena.Keep(() => Polygon.Grow(Shape, quarters / 4f, Tolerance)));

            // Don't change the array itself, because other threads may be reading it.
            rims = [.. rims, rim];
        }
        p.Fill(p.Ink, rim.Outline);
    }

    public void Draw(Paper p)
    {
        p.Fill(p.Ink.WithAlpha(70), shadow);
        p.Fill(Palette.In(p.World, cut.Color), Shape);
        foreach (var (shape, color) in pasted)
            p.Fill(Palette.In(p.World, color), shape);
        p.Fill(p.Ink.WithAlpha(51), dark);                   // the fold
        p.Fill(SKColors.White.WithAlpha(80), edge);
    }

    /// <summary>A cached ink outline.</summary>
    /// <param name="Quarters">Width of the ink, in quarters of an outline unit.</param>
    /// <param name="Outline">Outline of the piece, including the ink round it.</param>
    private sealed record Edge(int Quarters, SKPath Outline);
}
