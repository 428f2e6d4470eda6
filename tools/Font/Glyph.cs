using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Tools.Font;

internal readonly record struct OutlinePoint(Vector2 At, bool IsOnCurve);

/// <summary>A finished glyph: its contours, side bearings and width.</summary>
internal sealed class Glyph
{
    /// <summary>The ink's edges are known at this many heights, from <see cref="Bottom"/> up.</summary>
    public const int Steps = 120, Bottom = -200, Step = 10;

    public string Chars { get; }
    public List<List<OutlinePoint>> Contours { get; }

    /// <summary>From the contours' x to the font's.</summary>
    public float Shift { get; set; }
    public float Advance { get; set; }

    /// <summary>Where the ink starts and ends at each height.</summary>
    public float[] Left { get; }
    public float[] Right { get; }
    public float Low { get; }
    public float High { get; }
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
                    throw new InvalidDataException($"{Chars}: a {verb} in the outline");
            }
        }
        return contours;
    }

    /// <summary>TrueType wants outer contours clockwise, holes the other way round, and so on inwards.</summary>
    private static List<OutlinePoint> Turned(List<OutlinePoint> contour, List<List<OutlinePoint>> all)
    {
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

    /// <summary>A notch deeper than it is high is not open to a neighbour: the edge may recede by 1 per 1 of height only.</summary>
    private static float[] Near(float[] edge, int sign) =>
        [.. edge.Select((_, i) => sign * edge.Select((x, j) => sign * x + Math.Abs(i - j) * Step).Min())];
}
