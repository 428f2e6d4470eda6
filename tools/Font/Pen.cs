using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Tools.Font;

/// <summary>Runs an elliptical pen along a letter's skeleton and returns the outline.</summary>
internal sealed class Pen(Weight weight)
{
    private readonly SKPathBuilder path = new();
    private bool isDown; // whether the path has a contour under way

    /// <summary>Skia's union may fail where edges nearly touch, so its result is compared with the strokes themselves.</summary>
    public SKPath Outline(Letter letter)
    {
        using var strokes = Draw(letter);
        var outline = strokes.Simplify();
        if (outline != null && AreSame(strokes, outline)) return outline;
        throw new InvalidDataException($"{letter.Chars} {weight.Name}: the strokes cannot be united; move a knot a little");
    }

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

    /// <summary>A stroke of a single knot is a dot that stands on it.</summary>
    private void Dot(Knot knot)
    {
        float radius = knot.Pen * weight.HalfWidth;
        LineTo(knot.At + new Vector2(0, 2 * radius));
        Round(knot.At + new Vector2(0, radius), 0, -2 * MathF.PI, way => Touch(way, radius));
        Close();
    }

    /// <summary>Draws a stroke: up along its left, round the end, back along the other side. A ring gets two contours.</summary>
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

    /// <summary>An end is free, and gets a round cap, unless it lies inside another stroke (at that one's end it is free too).</summary>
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

    /// <summary>Shifts the end so that the round cap touches the same line as the elliptical pen would.</summary>
    private Piece Reach(Piece piece)
    {
        var heading = piece.Heading(1);
        float along = new Vector2(weight.HalfWidth * heading.X, weight.HalfHeight * heading.Y).Length();
        var shift = heading * (along - Across(heading)) * piece.To;
        return piece with { P2 = piece.P2 + shift, P3 = piece.P3 + shift };
    }

    /// <summary>Half the thickness of a stroke with this heading.</summary>
    private float Across(Vector2 heading) => new Vector2(weight.HalfWidth * heading.Y, weight.HalfHeight * heading.X).Length();

    /// <summary>How far the left edge turns away from the stroke's heading because the stroke swells.</summary>
    private float Flare(Piece piece, float t)
    {
        float before = MathF.Max(0, t - 0.01f), after = MathF.Min(1, t + 0.01f);
        float swell = (piece.Pen(after) - piece.Pen(before)) * Across(piece.Heading(t)) / Vector2.Distance(piece.At(before), piece.At(after));
        return (float)Math.Asin(Math.Clamp(swell, -0.9f, 0.9f));
    }

    /// <summary>The heading of the stroke's left edge.</summary>
    private float Way(Piece piece, float t) => Plane.Angle(piece.Heading(t)) + Flare(piece, t);

    /// <summary>Where an elliptical pen of size 1 touches a left edge with this heading, seen from its middle.</summary>
    private Vector2 Touch(float way)
    {
        float a = weight.HalfWidth, b = weight.HalfHeight;
        var left = new Vector2(-(float)Math.Sin(way), (float)Math.Cos(way));
        return new Vector2(a * a * left.X, b * b * left.Y) / new Vector2(a * left.X, b * left.Y).Length();
    }

    /// <summary>The same for a round cap.</summary>
    private static Vector2 Touch(float way, float radius) => radius * new Vector2(-(float)Math.Sin(way), (float)Math.Cos(way));

    /// <summary>Draws the left edge of a run of pieces.</summary>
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
        int steps = piece.IsStraight ? 1 : Math.Max(3, (int)MathF.Ceiling(Plane.Turn(piece.Heading(0), piece.Heading(1)) / 0.4f));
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

    /// <summary>A quadratic curve between two points, with its heading at both.</summary>
    private void Bend(Vector2 a, float wayA, Vector2 b, float wayB)
    {
        Vector2 from = Plane.Direction(wayA), to = Plane.Direction(wayB);
        float cross = Plane.Cross(from, to), s = Plane.Cross(b - a, to) / cross, t = Plane.Cross(b - a, from) / cross;
        if (MathF.Abs(cross) < 1e-3f || s < 0 || t > 0) LineTo(b);
        else path.QuadTo(a.X + from.X * s, a.Y + from.Y * s, b.X, b.Y);
    }

    /// <summary>Where the stroke turns sharply, the pen itself shows on the outside of the corner.</summary>
    private void Corner(Piece piece, Piece next)
    {
        float way = Way(piece, 1), turn = MathF.IEEERemainder(Way(next, 0) - way, 2 * MathF.PI);
        if (turn > 0.02f) LineTo(piece.P3);
        else if (turn < -0.02f) Round(piece.P3, way, turn, w => piece.To * Touch(w));
    }

    /// <summary>Goes round the end of a piece, from its left to its right.</summary>
    private void Cap(Piece piece) =>
        Round(piece.P3, Way(piece, 1), -MathF.PI - 2 * Flare(piece, 1), way => Touch(way, piece.To * Across(piece.Heading(1))));

    private void Round(Vector2 middle, float way, float turn, Func<float, Vector2> touch)
    {
        int steps = (int)MathF.Ceiling(MathF.Abs(turn) / 0.63f);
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
