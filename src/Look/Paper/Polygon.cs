using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Outlines that are kept and filled in every frame, made of as few points as the eye needs: the time to fill one grows with their number.</summary>
internal static class Polygon
{
    /// <summary>Corners that turn by more degrees are rounded off with arcs, in steps of as many.</summary>
    private const float Soft = 20;

    /// <summary>A line that turns back by so many degrees has come to a tip, on whichever side.</summary>
    private const float Back = 150;

    /// <summary>The shape with fewer points, true to a tolerance.</summary>
    public static SKPath Thin(SKPath shape, float tolerance)
    {
        using var b = new SKPathBuilder { FillType = shape.FillType };
        foreach (var line in Lines(shape, tolerance)) b.AddPoly([.. line]);
        return b.Done();
    }

    /// <summary>The shape with a margin round it, and round the holes in it; its corners are round.</summary>
    public static SKPath Grow(SKPath shape, float by, float tolerance)
    {
        using var b = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var line in Lines(shape, tolerance))
        {
            if (IsInsideOnTheLeft(shape, line)) line.Reverse();
            b.AddPoly([.. Margin(line, by)]);
        }
        return b.Done();
    }

    /// <summary>All lines run so that the shape is at their right: the margin grows to the left.</summary>
    private static IEnumerable<SKPoint> Margin(List<SKPoint> line, float by)
    {
        for (int i = 0; i < line.Count; i++)
        {
            SKPoint at = line[i], a = Left(line[(i + line.Count - 1) % line.Count], at), b = Left(at, line[(i + 1) % line.Count]);
            float turn = MathF.Atan2(a.X * b.Y - a.Y * b.X, a.X * b.X + a.Y * b.Y) * 180 / MathF.PI;
            if (turn < -Back) turn += 360;
            if (MathF.Abs(turn) < Soft) yield return at + Mul(a + b, by / (1 + a.X * b.X + a.Y * b.Y));
            else if (turn < 0)
            {
                // Into a corner: by way of the corner itself both margins stay whole.
                yield return at + Mul(a, by);
                yield return at;
                yield return at + Mul(b, by);
            }
            else
            {
                int steps = (int)MathF.Ceiling(turn / Soft);
                for (int k = 0; k <= steps; k++)
                {
                    float way = turn * k / steps * MathF.PI / 180, cos = MathF.Cos(way), sin = MathF.Sin(way);
                    yield return at + Mul(P(a.X * cos - a.Y * sin, a.X * sin + a.Y * cos), by);
                }
            }
        }
    }

    private static SKPoint Left(SKPoint from, SKPoint to)
    {
        SKPoint way = to - from;
        return Mul(P(way.Y, -way.X), 1 / way.Length);
    }

    private static bool IsInsideOnTheLeft(SKPath shape, List<SKPoint> line)
    {
        int longest = Enumerable.Range(0, line.Count).MaxBy(i => (line[(i + 1) % line.Count] - line[i]).Length);
        SKPoint from = line[longest], to = line[(longest + 1) % line.Count], side = Mid(from, to) + Mul(Left(from, to), 0.05f);
        return shape.Contains(side.X, side.Y);
    }

    /// <summary>Its contours, closed, without doubled points.</summary>
    private static List<List<SKPoint>> Lines(SKPath shape, float tolerance)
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
                SKPoint first = p[0] - p[1] - p[1] + p[2], second = verb == SKPathVerb.Cubic ? p[1] - p[2] - p[2] + p[3] : default;
                int steps = 1 + (int)MathF.Sqrt(MathF.Max(first.Length, second.Length) / tolerance);
                for (int i = 1; i <= steps; i++) line.Add(On(p, verb == SKPathVerb.Cubic, weight, i / (float)steps));
            }
        }
        return [.. all.Select(points => Thin(points, tolerance)).Where(static points => points.Count > 2)];
    }

    private static SKPoint On(SKPoint[] p, bool isCubic, float weight, float t)
    {
        if (isCubic)
        {
            SKPoint middle = Mix(p[1], p[2], t), a = Mix(Mix(p[0], p[1], t), middle, t), b = Mix(middle, Mix(p[2], p[3], t), t);
            return Mix(a, b, t);
        }
        float from = (1 - t) * (1 - t), via = 2 * weight * t * (1 - t), to = t * t, all = from + via + to;
        return Mul(Mul(p[0], from) + Mul(p[1], via) + Mul(p[2], to), 1 / all);
    }

    /// <summary>Leaves out points as long as all that were left out lie on the way between those that stay.</summary>
    private static List<SKPoint> Thin(List<SKPoint> line, float tolerance)
    {
        var kept = new List<SKPoint> { line[0] };
        int from = 0;
        for (int to = 1; to < line.Count; to++)
        {
            if (IsStraight(line, from, to, tolerance)) continue;
            from = to - 1;
            kept.Add(line[from]);
        }
        kept.Add(line[^1]);
        for (int i = kept.Count - 1; i >= 0; i--)
            if (kept.Count > 1 && (kept[i] - kept[(i + 1) % kept.Count]).Length < tolerance) kept.RemoveAt(i);
        return kept;
    }

    private static bool IsStraight(List<SKPoint> line, int from, int to, float tolerance)
    {
        SKPoint way = line[to] - line[from];
        float length = way.Length;
        for (int i = from + 1; i < to; i++)
        {
            SKPoint p = line[i] - line[from];
            if (length < tolerance)
            {
                if (p.Length > tolerance) return false;
                continue;
            }
            float along = (p.X * way.X + p.Y * way.Y) / length, aside = (p.X * way.Y - p.Y * way.X) / length;
            if (along < -tolerance || along > length + tolerance || MathF.Abs(aside) > tolerance) return false;
        }
        return true;
    }
}
