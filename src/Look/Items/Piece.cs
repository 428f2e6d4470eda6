using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A folded piece of paper that is part of an item, including the shapes pasted onto it.</summary>
internal sealed class Piece((SKPath Shape, SKPath Dark) made, Cut cut)
{
    /// <summary>
    /// Maximum deviation of a simplified outline, in outline units. This is much less than a pixel, even if the archer is drawn large.
    /// </summary>
    private const float Tolerance = 0.04f;

    /// <summary>Shapes pasted onto this piece, from bottom to top.</summary>
    private readonly List<(SKPath Shape, SKColor Color)> pastedShapes = [];

    /// <summary>Cached ink outlines, one per width.</summary>
    private Edge[] inkEdges = [];

    /// <summary>The part to the right of the fold line, which is drawn darker.</summary>
    private SKPath foldedPart = made.Dark;

    /// <summary>Thin highlight along the edge that faces the light.</summary>
    private SKPath litEdge = new();

    /// <summary>Shadow that this piece casts on the pieces below it.</summary>
    private SKPath shadow = new();

    public SKPath Shape { get; private set; } = made.Shape;

    public bool IsBehindHead => cut.IsBehindHead;

    /// <summary>Returns a copy of this piece with a function applied to all its points.</summary>
    public Piece Transform(Func<SKPoint, SKPoint> to)
    {
        SKPath Move(SKPath outline) => Polygon.Simplify(Warp(outline, 2.5f, to), Tolerance);
        var piece = new Piece((Move(Shape), Move(foldedPart)), cut) { litEdge = Move(litEdge), shadow = Move(shadow) };
        foreach (var (shape, color) in pastedShapes)
            piece.pastedShapes.Add((Move(shape), color));
        return piece;
    }

    public void Paste(SKPath piece, SKColor color) => pastedShapes.Add((piece.Intersect(Shape), color));

    public void CutOut(SKPath hole)
    {
        Shape = Shape.Less(hole);
        foldedPart = foldedPart.Less(hole);
        for (int i = 0; i < pastedShapes.Count; i++)
            pastedShapes[i] = (pastedShapes[i].Shape.Less(hole), pastedShapes[i].Color);
    }

    /// <summary>
    /// Builds the highlight and the shadow, and returns this piece. Call this after all shapes have been cut out of the piece.
    /// </summary>
    /// <param name="below">Outline of all pieces below this one, on which the shadow falls.</param>
    public Piece AddLightAndShadow(SKPath below)
    {
        litEdge = Shape.Less(Moved(Shape, P(1.2f, 2.2f), 0));
        shadow = Moved(Shape, P(0, 5), 0).Less(Shape).Intersect(below);
        return this;
    }

    /// <summary>
    /// Calls a drawing function. If the piece hangs loose, the canvas is rotated during the call to make it swing in the wind.
    /// </summary>
    public void DrawSwinging(Paper p, int face, float wind, Action draw)
    {
        p.Canvas.Save();
        if (cut.Sway != 0)
            p.Canvas.RotateDegrees(-cut.Sway * wind, cut.SwingPivot.X * face * Item.UnitsPerHead, cut.SwingPivot.Y * Item.UnitsPerHead);
        draw();
        p.Canvas.Restore();
    }

    /// <summary>
    /// Draws an ink outline around the piece. Its width is 2% of the diameter of the archer's head, but at least 2 pixels. Outlines are
    /// cached by width.
    /// </summary>
    public void DrawEdge(Paper p)
    {
        int quarters = (int)(4 * MathF.Max(2 / p.Canvas.TotalMatrix.MapRadius(1), 0.02f * Item.UnitsPerHead));
        Edge? rim = Array.Find(inkEdges, known => known.Quarters == quarters);
        if (rim == null)
        {
            rim = new(quarters, PathArena.Keep(() => Polygon.Grow(Shape, quarters / 4f, Tolerance)));

            // Don't change the array itself, because other threads may be reading it.
            inkEdges = [.. inkEdges, rim];
        }
        p.Fill(p.Ink, rim.Outline);
    }

    public void Draw(Paper p)
    {
        p.Fill(p.Ink.WithAlpha(70), shadow);
        p.Fill(Palette.ForWorld(p.World, cut.Color), Shape);
        foreach (var (shape, color) in pastedShapes)
            p.Fill(Palette.ForWorld(p.World, color), shape);
        p.Fill(p.Ink.WithAlpha(51), foldedPart);            // the fold
        p.Fill(SKColors.White.WithAlpha(80), litEdge);
    }

    /// <summary>A cached ink outline.</summary>
    /// <param name="Quarters">Width of the ink outline, in quarters of an outline unit.</param>
    /// <param name="Outline">Outline of the piece, including the ink around it.</param>
    private sealed record Edge(int Quarters, SKPath Outline);
}
