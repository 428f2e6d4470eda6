using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Tools.Font;

/// <summary>A point of a glyph's outline. Points that aren't on the curve are control points of quadratic Bézier curves.</summary>
internal readonly record struct OutlinePoint(Vector2 At, bool IsOnCurve);

/// <summary>A finished glyph: its contours, side bearings and width.</summary>
internal sealed class Glyph
{
    /// <summary>Number of rows into which the height of a glyph is divided to measure its edges.</summary>
    public const int Steps = 120;

    /// <summary>Y coordinate of the lowest row's bottom.</summary>
    public const int Bottom = -200;

    /// <summary>Height of a row.</summary>
    public const int Step = 10;

    /// <summary>All characters that use this glyph.</summary>
    public string Chars { get; }
    public List<List<OutlinePoint>> Contours { get; }

    /// <summary>Horizontal offset of the contours within the glyph.</summary>
    public float Shift { get; set; }

    /// <summary>Width of the glyph, including its side bearings.</summary>
    public float Advance { get; set; }

    /// <summary>Left edge of the outline in each row, without narrow notches.</summary>
    public float[] Left { get; }

    /// <summary>Right edge of the outline in each row, without narrow notches.</summary>
    public float[] Right { get; }

    /// <summary>Y coordinate of the outline's lowest point.</summary>
    public float Low { get; }

    /// <summary>Y coordinate of the outline's highest point.</summary>
    public float High { get; }

    /// <summary>Ideal gap between two upright stems of this glyph's height.</summary>
    public float Gap { get; set; }

    public Glyph(string chars, SKPath outline)
    {
        Chars = chars;
        var contours = Read(outline);
        Contours = contours.ConvertAll(c => Turned(c, contours));
        (Low, High) = (outline.TightBounds.Top, outline.TightBounds.Bottom);

        float[] left = [.. Enumerable.Repeat(1e5f, Steps)], right = [.. Enumerable.Repeat(-1e5f, Steps)];
        foreach (var contour in Contours) Measure(contour, left, right);
        Left = Near(left, 1);
        Right = Near(right, -1);
    }

    private List<List<OutlinePoint>> Read(SKPath outline)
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
    private static List<OutlinePoint> Turned(List<OutlinePoint> contour, List<List<OutlinePoint>> all)
    {
        // A contour can also lie inside a hole, so the direction depends on the number of contours around it.
        int depth = all.Count(c => c != contour && Holds(c, contour[0].At));
        float area = 0;
        for (int i = 0; i < contour.Count; i++) area += Plane.Cross(contour[i].At, contour[(i + 1) % contour.Count].At);
        return area < 0 == (depth % 2 == 0) ? contour : [.. contour.AsEnumerable().Reverse()];
    }

    private static bool Holds(List<OutlinePoint> contour, Vector2 point)
    {
        bool isInside = false;
        for (int i = 0, j = contour.Count - 1; i < contour.Count; j = i++)
        {
            Vector2 a = contour[i].At, b = contour[j].At;
            if (a.Y > point.Y != b.Y > point.Y && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y)) isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>Extends the left and right edges of all rows to include a contour.</summary>
    private static void Measure(List<OutlinePoint> contour, float[] left, float[] right)
    {
        for (int i = 0; i < contour.Count; i++)
        {
            if (!contour[i].IsOnCurve) continue;
            var next = contour[(i + 1) % contour.Count];
            Vector2 a = contour[i].At;
            Vector2 b = next.IsOnCurve ? next.At : contour[(i + 2) % contour.Count].At;
            Vector2 control = next.IsOnCurve ? (a + b) / 2 : next.At;

            int parts = 2 + (int)(Vector2.Distance(a, b) / 4);
            for (int k = 0; k <= parts; k++)
            {
                float t = k / (float)parts;
                var point = (1 - t) * (1 - t) * a + 2 * t * (1 - t) * control + t * t * b;
                int row = (int)MathF.Floor((point.Y - Bottom) / Step);
                if (row is < 0 or >= Steps) continue;
                left[row] = MathF.Min(left[row], point.X);
                right[row] = MathF.Max(right[row], point.X);
            }
        }
    }

    /// <summary>Limits the slope of an edge to 45 degrees, because a neighbouring glyph can't move into a narrow notch.</summary>
    /// <param name="edge">X coordinate of the edge in each row.</param>
    /// <param name="sign">1 for a left edge, -1 for a right edge.</param>
    private static float[] Near(float[] edge, int sign) =>
        [.. edge.Select((_, i) => sign * edge.Select((x, j) => sign * x + Math.Abs(i - j) * Step).Min())];
}
