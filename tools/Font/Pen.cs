using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Tools.Font;

/// <summary>Draws the outline of a letter by moving an elliptical pen along its strokes.</summary>
internal sealed class Pen(Weight weight)
{
    private readonly SKPathBuilder path = new();

    /// <summary>Whether a contour has been started but not closed.</summary>
    private bool hasOpenContour;

    /// <summary>
    /// Returns the outline of a letter. Throws an exception if Skia combines the strokes wrongly, which can happen where edges nearly
    /// touch.
    /// </summary>
    public SKPath Outline(Letter letter)
    {
        using var strokes = Draw(letter);
        var outline = strokes.Simplify();
        if (outline != null && AreSame(strokes, outline)) return outline;
        throw new InvalidDataException($"{letter.Chars} {weight.Name}: the strokes can't be combined; move a knot slightly");
    }

    /// <summary>Whether two paths cover the same area, checked on a grid of points.</summary>
    private static bool AreSame(SKPath a, SKPath b)
    {
        var box = a.TightBounds;
        for (float y = box.Top + 3.1f; y < box.Bottom; y += 9)
        {
            for (float x = box.Left + 3.1f; x < box.Right; x += 9)
            {
                if (a.Contains(x, y) != b.Contains(x, y) && a.Contains(x + 1, y + 1) != b.Contains(x + 1, y + 1))
                    return false;
            }
        }
        return true;
    }

    private SKPath Draw(Letter letter)
    {
        var strokes = Placement.Strokes(letter, weight);
        var runs = strokes.ConvertAll(StrokeSegment.Of);
        for (int i = 0; i < runs.Count; i++)
        {
            if (strokes[i].Count == 1) DrawDot(strokes[i][0]);
            else DrawStroke(runs[i], [.. runs.Where((segments, j) => j != i && segments.Count > 0)]);
        }
        return path.Detach();
    }

    /// <summary>Draws a stroke that has only one knot: a dot whose bottom is at the knot.</summary>
    private void DrawDot(Knot knot)
    {
        float radius = knot.PenScale * weight.HalfWidth;
        LineTo(knot.Position + new Vector2(0, 2 * radius));
        DrawArc(knot.Position + new Vector2(0, radius), 0, -2 * MathF.PI, heading => GetContactPoint(heading, radius));
        Close();
    }

    /// <summary>
    /// Draws a stroke as one contour: along its left edge, around its end and back along the other edge. A ring gets an outer and an inner
    /// contour.
    /// </summary>
    private void DrawStroke(List<StrokeSegment> segments, List<List<StrokeSegment>> others)
    {
        bool isRing = Vector2.Distance(segments[0].P0, segments[^1].P3) < 1;
        bool startIsFree = !isRing && IsFree(segments[0].P0, others), endIsFree = !isRing && IsFree(segments[^1].P3, others);
        if (startIsFree) segments[0] = ExtendEnd(segments[0].Reversed).Reversed;
        if (endIsFree) segments[^1] = ExtendEnd(segments[^1]);

        DrawSide(segments, startIsFree, endIsFree, isRing);
        if (isRing) Close();
        if (endIsFree) DrawCap(segments[^1]);

        segments = [.. segments.Select(p => p.Reversed).Reverse()];
        DrawSide(segments, endIsFree, startIsFree, isRing);
        if (startIsFree) DrawCap(segments[^1]);
        Close();
    }

    /// <summary>
    /// Whether the end of a stroke gets a round cap. An end inside another stroke gets none, unless that stroke also ends there.
    /// </summary>
    private bool IsFree(Vector2 end, List<List<StrokeSegment>> others)
    {
        bool EndsHere(List<StrokeSegment> segments) =>
            Vector2.Distance(segments[0].P0, end) <= weight.HalfWidth || Vector2.Distance(segments[^1].P3, end) <= weight.HalfWidth;

        foreach (var segment in others.Where(segments => !EndsHere(segments)).SelectMany(segments => segments))
        {
            for (float t = 0; t < 1; t += 0.02f)
            {
                if (Vector2.Distance(segment.At(t), end) < weight.HalfHeight * 0.6f) return false;
            }
        }
        return true;
    }

    /// <summary>Moves the end of a segment so that its round cap reaches as far as the elliptical pen would.</summary>
    private StrokeSegment ExtendEnd(StrokeSegment segment)
    {
        var heading = segment.Heading(1);
        float along = new Vector2(weight.HalfWidth * heading.X, weight.HalfHeight * heading.Y).Length();
        var shift = heading * (along - GetHalfThickness(heading)) * segment.EndPenScale;
        return segment with { P2 = segment.P2 + shift, P3 = segment.P3 + shift };
    }

    /// <summary>Returns half the thickness of a stroke with the given heading.</summary>
    private float GetHalfThickness(Vector2 heading) => new Vector2(weight.HalfWidth * heading.Y, weight.HalfHeight * heading.X).Length();

    /// <summary>
    /// Returns the angle between the stroke and its left edge, in radians. They aren't parallel where the stroke gets thicker or thinner.
    /// </summary>
    private float GetFlareAngle(StrokeSegment segment, float t)
    {
        float before = MathF.Max(0, t - 0.01f), after = MathF.Min(1, t + 0.01f);
        float swell = (segment.GetPenScale(after) - segment.GetPenScale(before)) * GetHalfThickness(segment.Heading(t))
            / Vector2.Distance(segment.At(before), segment.At(after));
        return (float)Math.Asin(Math.Clamp(swell, -0.9f, 0.9f));
    }

    /// <summary>Returns the heading of the stroke's left edge, in radians.</summary>
    private float GetEdgeHeading(StrokeSegment segment, float t) => VectorMath.Angle(segment.Heading(t)) + GetFlareAngle(segment, t);

    /// <summary>
    /// Returns the point at which an elliptical pen of scale 1 touches a left edge with the given heading, relative to the pen's centre.
    /// </summary>
    private Vector2 GetContactPoint(float heading)
    {
        float a = weight.HalfWidth, b = weight.HalfHeight;
        var left = new Vector2(-(float)Math.Sin(heading), (float)Math.Cos(heading));
        return new Vector2(a * a * left.X, b * b * left.Y) / new Vector2(a * left.X, b * left.Y).Length();
    }

    /// <summary>Returns the point at which a round pen touches a left edge with the given heading, relative to the pen's centre.</summary>
    private static Vector2 GetContactPoint(float heading, float radius) => radius * new Vector2(-(float)Math.Sin(heading), (float)Math.Cos(heading));

    /// <summary>Draws the left edge of connected segments.</summary>
    private void DrawSide(List<StrokeSegment> segments, bool startIsCap, bool endIsCap, bool isRing)
    {
        for (int i = 0; i < segments.Count; i++)
        {
            var segment = segments[i];
            DrawEdge(segment, i == 0 && startIsCap, i == segments.Count - 1 && endIsCap);
            if (i + 1 < segments.Count || isRing) DrawCorner(segment, segments[(i + 1) % segments.Count]);
        }
    }

    private void DrawEdge(StrokeSegment segment, bool startIsCap, bool endIsCap)
    {
        const float maxTurn = 0.4f; // radians per curve
        int steps = segment.IsStraight ? 1 : Math.Max(3, (int)MathF.Ceiling(VectorMath.AngleBetween(segment.Heading(0), segment.Heading(1)) / maxTurn));
        var (at, heading) = (Vector2.Zero, 0f);
        for (int k = 0; k <= steps; k++)
        {
            float t = k / (float)steps, nextHeading = GetEdgeHeading(segment, t);
            bool isCap = (k == 0 && startIsCap) || (k == steps && endIsCap);
            var contactPoint = isCap ? GetContactPoint(nextHeading, GetHalfThickness(segment.Heading(t))) : GetContactPoint(nextHeading);
            var next = segment.At(t) + segment.GetPenScale(t) * contactPoint;
            if (k == 0) LineTo(next);
            else CurveTo(at, heading, next, nextHeading);
            (at, heading) = (next, nextHeading);
        }
    }

    /// <summary>Draws a quadratic curve with the given headings at its ends, or a straight line if there is no such curve.</summary>
    private void CurveTo(Vector2 a, float headingA, Vector2 b, float headingB)
    {
        Vector2 from = VectorMath.Direction(headingA), to = VectorMath.Direction(headingB);
        float cross = VectorMath.Cross(from, to), s = VectorMath.Cross(b - a, to) / cross, t = VectorMath.Cross(b - a, from) / cross;
        if (MathF.Abs(cross) < 1e-3f || s < 0 || t > 0) LineTo(b);
        else path.QuadTo(a.X + from.X * s, a.Y + from.Y * s, b.X, b.Y);
    }

    /// <summary>Connects the left edges of two segments. The outside of a sharp corner is rounded with the shape of the pen.</summary>
    private void DrawCorner(StrokeSegment segment, StrokeSegment next)
    {
        float heading = GetEdgeHeading(segment, 1), turn = MathF.IEEERemainder(GetEdgeHeading(next, 0) - heading, 2 * MathF.PI);
        if (turn > 0.02f) LineTo(segment.P3);
        else if (turn < -0.02f) DrawArc(segment.P3, heading, turn, w => segment.EndPenScale * GetContactPoint(w));
    }

    /// <summary>Draws a round cap at the end of a segment, from its left edge to its right edge.</summary>
    private void DrawCap(StrokeSegment segment) =>
        DrawArc(
            segment.P3, GetEdgeHeading(segment, 1), -MathF.PI - 2 * GetFlareAngle(segment, 1),
            heading => GetContactPoint(heading, segment.EndPenScale * GetHalfThickness(segment.Heading(1))));

    /// <summary>Draws an arc around a point.</summary>
    /// <param name="centre">Centre of the arc.</param>
    /// <param name="heading">Heading at the start of the arc, in radians anticlockwise from the x axis.</param>
    /// <param name="turn">Change of the heading along the arc, in radians. Negative values turn clockwise.</param>
    /// <param name="getPosition">Returns the position for a heading, relative to the centre.</param>
    private void DrawArc(Vector2 centre, float heading, float turn, Func<float, Vector2> getPosition)
    {
        const float maxTurn = 0.63f; // radians per curve
        int steps = (int)MathF.Ceiling(MathF.Abs(turn) / maxTurn);
        for (int k = 0; k < steps; k++)
        {
            float a = heading + turn * k / steps, b = heading + turn * (k + 1) / steps;
            CurveTo(centre + getPosition(a), a, centre + getPosition(b), b);
        }
    }

    private void LineTo(Vector2 point)
    {
        if (hasOpenContour) path.LineTo(point.X, point.Y);
        else path.MoveTo(point.X, point.Y);
        hasOpenContour = true;
    }

    private void Close()
    {
        path.Close();
        hasOpenContour = false;
    }
}
