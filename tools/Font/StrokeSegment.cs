using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>Segment of a stroke between two knots: a cubic Bézier curve with a pen scale at each end.</summary>
internal sealed record StrokeSegment(Vector2 P0, Vector2 P1, Vector2 P2, Vector2 P3, float StartPenScale, float EndPenScale)
{
    public bool IsStraight => MathF.Abs(VectorMath.Cross(P1 - P0, P3 - P0)) + MathF.Abs(VectorMath.Cross(P2 - P3, P3 - P0)) < 1;

    public StrokeSegment Reversed => new(P3, P2, P1, P0, EndPenScale, StartPenScale);

    public Vector2 At(float t)
    {
        float u = 1 - t;
        return u * u * u * P0 + 3 * u * u * t * P1 + 3 * u * t * t * P2 + t * t * t * P3;
    }

    public Vector2 Heading(float t)
    {
        float u = 1 - t;
        return Vector2.Normalize(u * u * (P1 - P0) + 2 * u * t * (P2 - P1) + t * t * (P3 - P2));
    }

    /// <summary>
    /// Returns the pen scale at a position on the segment, from 0 (start) to 1 (end). On a curve, the scale changes more slowly near the
    /// thick end, because the edge would otherwise have a dent there.
    /// </summary>
    public float GetPenScale(float t)
    {
        float progress = t;
        if (!IsStraight) progress = EndPenScale > StartPenScale ? t * (2 - t) : t * t;
        return StartPenScale + (EndPenScale - StartPenScale) * progress;
    }

    /// <summary>
    /// Divides a stroke into segments. Two knots at the same position make a corner, where each side can have its own heading.
    /// </summary>
    public static List<StrokeSegment> Of(List<Knot> stroke) =>
        [.. stroke.Zip(stroke.Skip(1)).Where(k => k.First.Position != k.Second.Position).Select(k => Between(k.First, k.Second))];

    /// <summary>Creates the curve between two knots. If the tangents at its ends meet, it approximates an elliptical arc.</summary>
    private static StrokeSegment Between(Knot a, Knot b)
    {
        Vector2 chord = b.Position - a.Position;
        float along = VectorMath.Angle(chord);
        // A missing heading mirrors that of the other knot.
        Vector2 from = VectorMath.Direction(a.Heading ?? 2 * along - b.Heading ?? along);
        Vector2 to = VectorMath.Direction(b.Heading ?? 2 * along - a.Heading ?? along);

        float reachA = chord.Length() / 3, reachB = reachA, cross = VectorMath.Cross(from, to);
        if (MathF.Abs(cross) > 0.02f)
        {
            float turn = VectorMath.AngleBetween(from, to);
            float k = 4f / 3 * (float)Math.Tan(turn / 4) / (float)Math.Tan(turn / 2);
            float u = VectorMath.Cross(chord, to) / cross * k, v = -VectorMath.Cross(chord, from) / cross * k;
            if (u > 0 && v > 0) (reachA, reachB) = (u, v);
        }
        return new(a.Position, a.Position + from * reachA, b.Position - to * reachB, b.Position, a.PenScale, b.PenScale);
    }
}
