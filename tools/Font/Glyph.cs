using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Tools.Font;

/// <summary>A point of a glyph's outline. Points that aren't on the curve are control points of quadratic Bézier curves.</summary>
internal readonly record struct OutlinePoint(Vector2 Position, bool IsOnCurve);

/// <summary>A finished glyph: its contours, side bearings and width. All lengths are in thousandths of an em.</summary>
internal sealed class Glyph
{
    /// <summary>Number of horizontal rows in which a glyph's left and right edges are measured.</summary>
    public const int RowCount = 120;

    /// <summary>Y coordinate of the bottom of the lowest row, in thousandths of an em.</summary>
    public const int Bottom = -200;

    /// <summary>Height of a row, in thousandths of an em.</summary>
    public const int RowHeight = 10;

    /// <summary>All characters that use this glyph.</summary>
    public string Chars { get; }
    public List<List<OutlinePoint>> Contours { get; }

    /// <summary>Horizontal offset of the contours within the glyph, in thousandths of an em.</summary>
    public float Shift { get; set; }

    /// <summary>Width of the glyph including its side bearings, in thousandths of an em.</summary>
    public float Advance { get; set; }

    /// <summary>X coordinate of the outline's left edge in each row, from bottom to top. Narrow notches are smoothed out.</summary>
    public float[] LeftEdge { get; }

    /// <summary>X coordinate of the outline's right edge in each row, from bottom to top. Narrow notches are smoothed out.</summary>
    public float[] RightEdge { get; }

    /// <summary>Y coordinate of the outline's lowest point, in thousandths of an em.</summary>
    public float MinY { get; }

    /// <summary>Y coordinate of the outline's highest point, in thousandths of an em.</summary>
    public float MaxY { get; }

    /// <summary>Ideal gap between two upright stems of this glyph's height, in thousandths of an em.</summary>
    public float StemGap { get; set; }

    public Glyph(string chars, SKPath outline)
    {
        Chars = chars;
        var contours = ReadContours(outline);
        Contours = contours.ConvertAll(c => Orient(c, contours));
        (MinY, MaxY) = (outline.TightBounds.Top, outline.TightBounds.Bottom);

        float[] left = [.. Enumerable.Repeat(1e5f, RowCount)], right = [.. Enumerable.Repeat(-1e5f, RowCount)];
        foreach (var contour in Contours) ExtendEdges(contour, left, right);
        LeftEdge = LimitSlope(left, 1);
        RightEdge = LimitSlope(right, -1);
    }

    private List<List<OutlinePoint>> ReadContours(SKPath outline)
    {
        List<List<OutlinePoint>> contours = [];
        var points = new SKPoint[4];
        using var verbs = outline.CreateRawIterator();

        for (SKPathVerb verb; (verb = verbs.Next(points)) != SKPathVerb.Done;)
        {
            switch (verb)
            {
                case SKPathVerb.Move:
                    contours.Add([new(points[0], true)]);
                    break;
                case SKPathVerb.Line:
                    contours[^1].Add(new(points[1], true));
                    break;
                case SKPathVerb.Quad:
                    contours[^1].AddRange([new(points[1], false), new(points[2], true)]);
                    break;
                case SKPathVerb.Close:
                    break;
                default:
                    throw new InvalidDataException($"{Chars}: unexpected {verb} in the outline");
            }
        }

        return contours;
    }

    /// <summary>
    /// Returns a contour with its points in the order that TrueType requires: outer contours run clockwise, and holes anticlockwise.
    /// </summary>
    private static List<OutlinePoint> Orient(List<OutlinePoint> contour, List<List<OutlinePoint>> all)
    {
        // A contour can also lie inside a hole, so the direction depends on the number of contours around it.
        int depth = all.Count(c => c != contour && Contains(c, contour[0].Position));
        float area = 0;
        for (int i = 0; i < contour.Count; i++) area += VectorMath.Cross(contour[i].Position, contour[(i + 1) % contour.Count].Position);
        return area < 0 == (depth % 2 == 0) ? contour : [.. contour.AsEnumerable().Reverse()];
    }

    private static bool Contains(List<OutlinePoint> contour, Vector2 point)
    {
        bool isInside = false;
        for (int i = 0, j = contour.Count - 1; i < contour.Count; j = i++)
        {
            Vector2 a = contour[i].Position, b = contour[j].Position;
            if (a.Y > point.Y != b.Y > point.Y && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y))
                isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>Extends the left and right edges of all rows to include a contour.</summary>
    private static void ExtendEdges(List<OutlinePoint> contour, float[] left, float[] right)
    {
        for (int i = 0; i < contour.Count; i++)
        {
            if (!contour[i].IsOnCurve) continue;
            var next = contour[(i + 1) % contour.Count];
            Vector2 a = contour[i].Position;
            Vector2 b = next.IsOnCurve ? next.Position : contour[(i + 2) % contour.Count].Position;
            Vector2 control = next.IsOnCurve ? (a + b) / 2 : next.Position;

            int parts = 2 + (int)(Vector2.Distance(a, b) / 4);
            for (int k = 0; k <= parts; k++)
            {
                float t = k / (float)parts;
                var point = (1 - t) * (1 - t) * a + 2 * t * (1 - t) * control + t * t * b;
                int row = (int)MathF.Floor((point.Y - Bottom) / RowHeight);
                if (row is < 0 or >= RowCount) continue;
                left[row] = MathF.Min(left[row], point.X);
                right[row] = MathF.Max(right[row], point.X);
            }
        }
    }

    /// <summary>Limits the slope of an edge to 45 degrees, because a neighbouring glyph can't move into a narrow notch.</summary>
    /// <param name="edge">X coordinate of the edge in each row.</param>
    /// <param name="sign">1 for a left edge, -1 for a right edge.</param>
    private static float[] LimitSlope(float[] edge, int sign) =>
        [.. edge.Select((_, i) => sign * edge.Select((x, j) => sign * x + Math.Abs(i - j) * RowHeight).Min())];
}
