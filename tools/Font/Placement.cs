using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>Moves the strokes of a letter so that the edges of the pen, not its centre, lie on the font's lines.</summary>
internal static class Placement
{
    public static List<List<Knot>> Strokes(Letter letter, Weight weight) =>
    [
        .. letter.Strokes.Select(s => Place(s, letter, weight)),
        .. letter.Marks.SelectMany(m => m.Mark.Strokes.Select(s => PlaceMark(s, m.Mark, m.At, weight))),
    ];

    private static List<Knot> Place(List<Knot> stroke, Letter letter, Weight weight) => [.. stroke.Select((knot, i) =>
    {
        float pen = weight.Size(knot.Pen * letter.Pen), half = weight.HalfHeight * pen;
        float y = knot.At.Y, top = letter.Top;
        if (stroke.Count > 1) y = Inset(y, top, half);
        if (IsRound(stroke, i))
        {
            if (knot.At.Y is Lines.Base or Lines.Descender) y -= Lines.Overshoot;
            if (knot.At.Y == top || knot.At.Y == Lines.Ascender) y += Lines.Overshoot;
        }
        return knot with { At = new(knot.At.X * weight.Widen, y), Pen = pen };
    })];

    /// <summary>Moves a height inwards by half the pen's height at the top and bottom of a letter, and proportionally in between.</summary>
    private static float Inset(float y, float top, float half)
    {
        if (y <= 0) return y + half;
        return y >= top ? y - half : half + y * (top - 2 * half) / top;
    }

    /// <summary>Whether a stroke has a round top or bottom at a knot. Where it continues horizontally, it is flat.</summary>
    private static bool IsRound(List<Knot> stroke, int i) =>
        stroke[i].Heading is { } heading && MathF.Abs((float)Math.Sin(heading)) < 0.01f
        && (i == 0 || stroke[i - 1].At.Y != stroke[i].At.Y)
        && (i == stroke.Count - 1 || stroke[i + 1].At.Y != stroke[i].At.Y);

    /// <summary>Places a stroke of a mark, such as an accent. Its lower edge is at the same height in every weight.</summary>
    private static List<Knot> PlaceMark(List<Knot> stroke, Letter mark, Vector2 at, Weight weight) => stroke.ConvertAll(knot =>
    {
        float pen = weight.Size(knot.Pen * mark.Pen), half = stroke.Count == 1 ? 0 : weight.HalfHeight * pen;
        return knot with { At = new((knot.At.X + at.X) * weight.Widen, knot.At.Y + at.Y + half), Pen = pen };
    });
}
