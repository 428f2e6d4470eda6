using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Simplifies and enlarges outlines that are cached and drawn every frame. Outlines with fewer points are faster to draw.
/// </summary>
internal static class Polygon
{
    /// <summary>
    /// Maximum change of direction at each point of an enlarged outline, in degrees. Sharper outward corners are rounded.
    /// </summary>
    private const float MaxCornerAngle = 20;

    /// <summary>
    /// Corners that turn by more than this angle, in degrees, are treated as sharp tips pointing outwards, even if they seem to turn
    /// inwards.
    /// </summary>
    private const float TipAngle = 150;

    /// <summary>Returns a simplified copy of a shape, with fewer points.</summary>
    /// <param name="shape">The shape to simplify.</param>
    /// <param name="tolerance">Maximum distance between the old and the new outline.</param>
    public static SKPath Simplify(SKPath shape, float tolerance)
    {
        using var b = new SKPathBuilder { FillType = shape.FillType };
        foreach (var line in GetContours(shape, tolerance)) b.AddPoly([.. line]);
        return b.Done();
    }

    /// <summary>Returns a shape enlarged by a margin, with round corners. Holes shrink by the same margin.</summary>
    /// <param name="shape">The shape to enlarge.</param>
    /// <param name="margin">Width of the margin.</param>
    /// <param name="tolerance">Maximum error of the new outline.</param>
    public static SKPath Grow(SKPath shape, float margin, float tolerance)
    {
        using var b = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var line in GetContours(shape, tolerance))
        {
            if (IsShapeOnLeft(shape, line)) line.Reverse();
            b.AddPoly([.. OffsetLine(line, margin)]);
        }
        return b.Done();
    }

    /// <summary>Offsets a closed line to its left by a margin. The shape must lie to the right of the line.</summary>
    private static IEnumerable<SKPoint> OffsetLine(List<SKPoint> line, float margin)
    {
        for (int i = 0; i < line.Count; i++)
        {
            SKPoint at = line[i];
            SKPoint a = LeftNormal(line[(i + line.Count - 1) % line.Count], at);
            SKPoint b = LeftNormal(at, line[(i + 1) % line.Count]);
            float turn = MathF.Atan2(a.X * b.Y - a.Y * b.X, a.X * b.X + a.Y * b.Y) * 180 / MathF.PI;
            if (turn < -TipAngle) turn += 360;

            if (MathF.Abs(turn) < MaxCornerAngle) yield return at + Mul(a + b, margin / (1 + a.X * b.X + a.Y * b.Y));
            else if (turn < 0)
            {
                // An inward corner. Passing through the corner itself keeps both margins intact.
                yield return at + Mul(a, margin);
                yield return at;
                yield return at + Mul(b, margin);
            }
            else
            {
                int steps = (int)MathF.Ceiling(turn / MaxCornerAngle);
                for (int k = 0; k <= steps; k++)
                {
                    float angle = turn * k / steps * MathF.PI / 180;
                    float cos = MathF.Cos(angle);
                    float sin = MathF.Sin(angle);
                    yield return at + Mul(P(a.X * cos - a.Y * sin, a.X * sin + a.Y * cos), margin);
                }
            }
        }
    }

    /// <summary>Returns the unit vector that is perpendicular to a line and points to its left.</summary>
    private static SKPoint LeftNormal(SKPoint from, SKPoint to)
    {
        SKPoint direction = to - from;
        return Mul(P(direction.Y, -direction.X), 1 / direction.Length);
    }

    private static bool IsShapeOnLeft(SKPath shape, List<SKPoint> line)
    {
        int longest = Enumerable.Range(0, line.Count).MaxBy(i => (line[(i + 1) % line.Count] - line[i]).Length);
        SKPoint from = line[longest];
        SKPoint to = line[(longest + 1) % line.Count];
        SKPoint side = Mid(from, to) + Mul(LeftNormal(from, to), 0.05f);
        return shape.Contains(side.X, side.Y);
    }

    /// <summary>Returns the contours of a shape as simplified polygons, without duplicate points.</summary>
    private static List<List<SKPoint>> GetContours(SKPath shape, float tolerance)
    {
        var all = new List<List<SKPoint>>();
        var line = new List<SKPoint>();
        using var parts = shape.CreateRawIterator();
        var p = new SKPoint[4];

        for (var verb = parts.Next(p); verb != SKPathVerb.Done; verb = parts.Next(p))
        {
            if (verb == SKPathVerb.Move)
            {
                line = [p[0]];
                all.Add(line);
            }
            else if (verb == SKPathVerb.Line) line.Add(p[1]);
            else if (verb != SKPathVerb.Close)
            {
                float weight = verb == SKPathVerb.Conic ? parts.ConicWeight() : 1;
                bool isCubic = verb == SKPathVerb.Cubic;
                SKPoint first = p[0] - p[1] - p[1] + p[2];
                SKPoint second = isCubic ? p[1] - p[2] - p[2] + p[3] : default;
                int steps = 1 + (int)MathF.Sqrt(MathF.Max(first.Length, second.Length) / tolerance);
                for (int i = 1; i <= steps; i++) line.Add(GetCurvePoint(p, isCubic, weight, i / (float)steps));
            }
        }

        return [.. all.Select(points => Simplify(points, tolerance)).Where(static points => points.Count > 2)];
    }

    /// <summary>Returns a point on a curve.</summary>
    /// <param name="p">Start, control points and end of the curve.</param>
    /// <param name="isCubic">Whether the curve has two control points instead of one.</param>
    /// <param name="weight">Weight of the control point if there is only one. Pass 1 for a quadratic curve.</param>
    /// <param name="t">Position on the curve, from 0 to 1.</param>
    private static SKPoint GetCurvePoint(SKPoint[] p, bool isCubic, float weight, float t)
    {
        if (isCubic)
        {
            SKPoint middle = Mix(p[1], p[2], t);
            SKPoint a = Mix(Mix(p[0], p[1], t), middle, t);
            SKPoint b = Mix(middle, Mix(p[2], p[3], t), t);
            return Mix(a, b, t);
        }

        float from = (1 - t) * (1 - t);
        float via = 2 * weight * t * (1 - t);
        float to = t * t;
        float all = from + via + to;
        return Mul(Mul(p[0], from) + Mul(p[1], via) + Mul(p[2], to), 1 / all);
    }

    /// <summary>
    /// Returns a copy of a line without redundant points, which are within the tolerance of a straight segment or of the next point.
    /// </summary>
    private static List<SKPoint> Simplify(List<SKPoint> line, float tolerance)
    {
        var remaining = new List<SKPoint> { line[0] };
        int from = 0;
        for (int to = 1; to < line.Count; to++)
        {
            if (IsStraight(line, from, to, tolerance)) continue;
            from = to - 1;
            remaining.Add(line[from]);
        }

        remaining.Add(line[^1]);
        for (int i = remaining.Count - 1; i >= 0; i--)
            if (remaining.Count > 1 && (remaining[i] - remaining[(i + 1) % remaining.Count]).Length < tolerance)
                remaining.RemoveAt(i);
        return remaining;
    }

    /// <summary>Whether all points between two indices lie on a straight line, within the tolerance.</summary>
    private static bool IsStraight(List<SKPoint> line, int from, int to, float tolerance)
    {
        SKPoint direction = line[to] - line[from];
        float length = direction.Length;
        for (int i = from + 1; i < to; i++)
        {
            SKPoint p = line[i] - line[from];
            if (length < tolerance)
            {
                if (p.Length > tolerance) return false;
                continue;
            }

            float along = (p.X * direction.X + p.Y * direction.Y) / length;
            float aside = (p.X * direction.Y - p.Y * direction.X) / length;
            if (along < -tolerance || along > length + tolerance || MathF.Abs(aside) > tolerance) return false;
        }
        return true;
    }
}
