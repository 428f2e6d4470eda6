using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>
/// Moves a letter's strokes so that the edge of the pen, rather than its centre, touches the baseline, the x-height and similar lines.
/// </summary>
internal static class Placement
{
    public static List<List<Knot>> Strokes(Letter letter, Weight weight) =>
    [
        .. letter.Strokes.Select(s => Place(s, letter, weight)),
        .. letter.Marks.SelectMany(m => m.Mark.Strokes.Select(s => PlaceMark(s, m.Mark, m.At, weight))),
    ];

    private static List<Knot> Place(List<Knot> stroke, Letter letter, Weight weight) => [.. stroke.Select((knot, i) =>
    {
        float pen = weight.GetPenSize(knot.PenScale * letter.PenScale), half = weight.HalfHeight * pen;
        float y = knot.Position.Y, top = letter.Height;
        if (stroke.Count > 1) y = Inset(y, top, half);
        if (IsRound(stroke, i))
        {
            if (knot.Position.Y is FontMetrics.Baseline or FontMetrics.Descender) y -= FontMetrics.Overshoot;
            if (knot.Position.Y == top || knot.Position.Y == FontMetrics.Ascender) y += FontMetrics.Overshoot;
        }
        return knot with { Position = new(knot.Position.X * weight.HorizontalScale, y), PenScale = pen };
    })];

    /// <summary>
    /// Moves a Y coordinate inwards by half the pen's height at the top and bottom of a letter, and proportionally in between.
    /// </summary>
    private static float Inset(float y, float top, float half)
    {
        if (y <= 0) return y + half;
        return y >= top ? y - half : half + y * (top - 2 * half) / top;
    }

    /// <summary>
    /// Whether a stroke has a round top or bottom at a knot. If the stroke continues horizontally from there, it counts as flat.
    /// </summary>
    private static bool IsRound(List<Knot> stroke, int i) =>
        stroke[i].Heading is { } heading && MathF.Abs((float)Math.Sin(heading)) < 0.01f
        && (i == 0 || stroke[i - 1].Position.Y != stroke[i].Position.Y)
        && (i == stroke.Count - 1 || stroke[i + 1].Position.Y != stroke[i].Position.Y);

    /// <summary>Places a stroke of a mark, such as an accent. Its lower edge is at the same height in every weight.</summary>
    private static List<Knot> PlaceMark(List<Knot> stroke, Letter mark, Vector2 at, Weight weight) => stroke.ConvertAll(knot =>
    {
        float pen = weight.GetPenSize(knot.PenScale * mark.PenScale), half = stroke.Count == 1 ? 0 : weight.HalfHeight * pen;
        return knot with { Position = new((knot.Position.X + at.X) * weight.HorizontalScale, knot.Position.Y + at.Y + half), PenScale = pen };
    });
}
