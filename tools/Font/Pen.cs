using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Tools.Font;

/// <summary>Draws the outline of a letter by moving an elliptical pen along its strokes.</summary>
internal sealed class Pen(Weight weight)
{
    private readonly SKPathBuilder path = new();

    /// <summary>Whether a contour has been started but not closed.</summary>
    private bool isDown;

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

    /// <summary>Whether two paths cover the same area. This is checked at a grid of points.</summary>
    private static bool AreSame(SKPath a, SKPath b)
    {
        var box = a.TightBounds;
        for (float y = box.Top + 3.1f; y < box.Bottom; y += 9)
        {
            for (float x = box.Left + 3.1f; x < box.Right; x += 9)
            {
                if (a.Contains(x, y) != b.Contains(x, y) && a.Contains(x + 1, y + 1) != b.Contains(x + 1, y + 1)) return false;
            }
        }
        return true;
    }

    private SKPath Draw(Letter letter)
    {
        var strokes = Placement.Strokes(letter, weight);
        var runs = strokes.ConvertAll(Piece.Of);
        for (int i = 0; i < runs.Count; i++)
        {
            if (strokes[i].Count == 1) Dot(strokes[i][0]);
            else Stroke(runs[i], [.. runs.Where((run, j) => j != i && run.Count > 0)]);
        }
        return path.Detach();
    }

    /// <summary>Draws a stroke that has only one knot: a dot whose bottom is at the knot.</summary>
    private void Dot(Knot knot)
    {
        float radius = knot.Pen * weight.HalfWidth;
        LineTo(knot.At + new Vector2(0, 2 * radius));
        Round(knot.At + new Vector2(0, radius), 0, -2 * MathF.PI, way => Touch(way, radius));
        Close();
    }

    /// <summary>
    /// Draws a stroke as one contour: along its left edge, around its end and back along the other edge. A ring gets an outer and an inner
    /// contour.
    /// </summary>
    private void Stroke(List<Piece> run, List<List<Piece>> others)
    {
        bool isRing = Vector2.Distance(run[0].P0, run[^1].P3) < 1;
        bool startIsFree = !isRing && IsFree(run[0].P0, others), endIsFree = !isRing && IsFree(run[^1].P3, others);
        if (startIsFree) run[0] = Reach(run[0].Reversed).Reversed;
        if (endIsFree) run[^1] = Reach(run[^1]);

        Side(run, startIsFree, endIsFree, isRing);
        if (isRing) Close();
        if (endIsFree) Cap(run[^1]);

        run = [.. run.Select(p => p.Reversed).Reverse()];
        Side(run, endIsFree, startIsFree, isRing);
        if (startIsFree) Cap(run[^1]);
        Close();
    }

    /// <summary>
    /// Whether the end of a stroke gets a round cap. An end inside another stroke gets none, unless that stroke ends there, too.
    /// </summary>
    private bool IsFree(Vector2 end, List<List<Piece>> others)
    {
        bool EndsHere(List<Piece> run) =>
            Vector2.Distance(run[0].P0, end) <= weight.HalfWidth || Vector2.Distance(run[^1].P3, end) <= weight.HalfWidth;

        foreach (var piece in others.Where(run => !EndsHere(run)).SelectMany(run => run))
        {
            for (float t = 0; t < 1; t += 0.02f)
            {
                if (Vector2.Distance(piece.At(t), end) < weight.HalfHeight * 0.6f) return false;
            }
        }
        return true;
    }

    /// <summary>Moves the end of a segment so that its round cap reaches as far as the elliptical pen would.</summary>
    private Piece Reach(Piece piece)
    {
        var heading = piece.Heading(1);
        float along = new Vector2(weight.HalfWidth * heading.X, weight.HalfHeight * heading.Y).Length();
        var shift = heading * (along - Across(heading)) * piece.To;
        return piece with { P2 = piece.P2 + shift, P3 = piece.P3 + shift };
    }

    /// <summary>Returns half the thickness of a stroke with the given heading.</summary>
    private float Across(Vector2 heading) => new Vector2(weight.HalfWidth * heading.Y, weight.HalfHeight * heading.X).Length();

    /// <summary>
    /// Returns the angle between the stroke and its left edge, in radians. They aren't parallel where the stroke gets thicker or thinner.
    /// </summary>
    private float Flare(Piece piece, float t)
    {
        float before = MathF.Max(0, t - 0.01f), after = MathF.Min(1, t + 0.01f);
        float swell = (piece.Pen(after) - piece.Pen(before)) * Across(piece.Heading(t)) / Vector2.Distance(piece.At(before), piece.At(after));
        return (float)Math.Asin(Math.Clamp(swell, -0.9f, 0.9f));
    }

    /// <summary>Returns the heading of the stroke's left edge, in radians.</summary>
    private float Way(Piece piece, float t) => Plane.Angle(piece.Heading(t)) + Flare(piece, t);

    /// <summary>
    /// Returns the point at which an elliptical pen of scale 1 touches a left edge with the given heading, relative to the pen's centre.
    /// </summary>
    private Vector2 Touch(float way)
    {
        float a = weight.HalfWidth, b = weight.HalfHeight;
        var left = new Vector2(-(float)Math.Sin(way), (float)Math.Cos(way));
        return new Vector2(a * a * left.X, b * b * left.Y) / new Vector2(a * left.X, b * left.Y).Length();
    }

    /// <summary>Returns the point at which a round pen touches a left edge with the given heading, relative to the pen's centre.</summary>
    private static Vector2 Touch(float way, float radius) => radius * new Vector2(-(float)Math.Sin(way), (float)Math.Cos(way));

    /// <summary>Draws the left edge of connected segments.</summary>
    private void Side(List<Piece> run, bool startIsCap, bool endIsCap, bool isRing)
    {
        for (int i = 0; i < run.Count; i++)
        {
            var piece = run[i];
            Edge(piece, i == 0 && startIsCap, i == run.Count - 1 && endIsCap);
            if (i + 1 < run.Count || isRing) Corner(piece, run[(i + 1) % run.Count]);
        }
    }

    private void Edge(Piece piece, bool startIsCap, bool endIsCap)
    {
        const float maxTurn = 0.4f; // radians for each curve
        int steps = piece.IsStraight ? 1 : Math.Max(3, (int)MathF.Ceiling(Plane.Turn(piece.Heading(0), piece.Heading(1)) / maxTurn));
        var (at, way) = (Vector2.Zero, 0f);
        for (int k = 0; k <= steps; k++)
        {
            float t = k / (float)steps, nextWay = Way(piece, t);
            bool isCap = (k == 0 && startIsCap) || (k == steps && endIsCap);
            var next = piece.At(t) + piece.Pen(t) * (isCap ? Touch(nextWay, Across(piece.Heading(t))) : Touch(nextWay));
            if (k == 0) LineTo(next);
            else Bend(at, way, next, nextWay);
            (at, way) = (next, nextWay);
        }
    }

    /// <summary>Draws a quadratic curve that has the given headings at its ends, or a straight line if there is no such curve.</summary>
    private void Bend(Vector2 a, float wayA, Vector2 b, float wayB)
    {
        Vector2 from = Plane.Direction(wayA), to = Plane.Direction(wayB);
        float cross = Plane.Cross(from, to), s = Plane.Cross(b - a, to) / cross, t = Plane.Cross(b - a, from) / cross;
        if (MathF.Abs(cross) < 1e-3f || s < 0 || t > 0) LineTo(b);
        else path.QuadTo(a.X + from.X * s, a.Y + from.Y * s, b.X, b.Y);
    }

    /// <summary>Connects the left edges of two segments. The outside of a sharp corner is rounded with the shape of the pen.</summary>
    private void Corner(Piece piece, Piece next)
    {
        float way = Way(piece, 1), turn = MathF.IEEERemainder(Way(next, 0) - way, 2 * MathF.PI);
        if (turn > 0.02f) LineTo(piece.P3);
        else if (turn < -0.02f) Round(piece.P3, way, turn, w => piece.To * Touch(w));
    }

    /// <summary>Draws a round cap at the end of a segment, from its left edge to its right edge.</summary>
    private void Cap(Piece piece) =>
        Round(piece.P3, Way(piece, 1), -MathF.PI - 2 * Flare(piece, 1), way => Touch(way, piece.To * Across(piece.Heading(1))));

    /// <summary>Draws an arc around a point.</summary>
    /// <param name="middle">Centre of the arc.</param>
    /// <param name="way">Heading at the start of the arc, in radians.</param>
    /// <param name="turn">Change of the heading along the arc, in radians.</param>
    /// <param name="touch">Returns the position for a heading, relative to the centre.</param>
    private void Round(Vector2 middle, float way, float turn, Func<float, Vector2> touch)
    {
        const float maxTurn = 0.63f; // radians for each curve
        int steps = (int)MathF.Ceiling(MathF.Abs(turn) / maxTurn);
        for (int k = 0; k < steps; k++)
        {
            float a = way + turn * k / steps, b = way + turn * (k + 1) / steps;
            Bend(middle + touch(a), a, middle + touch(b), b);
        }
    }

    private void LineTo(Vector2 point)
    {
        if (isDown) path.LineTo(point.X, point.Y);
        else path.MoveTo(point.X, point.Y);
        isDown = true;
    }

    private void Close()
    {
        path.Close();
        isDown = false;
    }
}
