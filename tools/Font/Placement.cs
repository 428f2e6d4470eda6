using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>Moves a letter's strokes to where a pen of some weight must run, so that their edges lie on the letter's lines.</summary>
internal static class Placement
{
    public static List<List<Knot>> Strokes(Letter letter, Weight weight) =>
    [
        .. letter.Strokes.Select(s => Place(s, letter, weight)),
        .. letter.Marks.SelectMany(m => m.Mark.Strokes.Select(s => PlaceMark(s, m.Mark, m.At, weight))),
    ];

    private static List<Knot> Place(List<Knot> stroke, Letter letter, Weight weight) => [.. stroke.Select((knot, i) =>
    {
        float pen = weight.Size(knot.Pen * letter.Pen), half = weight.HalfHeight * pen, y = knot.At.Y, top = letter.Top;
        if (stroke.Count > 1) y = y <= 0 ? y + half : y >= top ? y - half : half + y * (top - 2 * half) / top;
        if (IsRound(stroke, i))
        {
            if (knot.At.Y is Lines.Base or Lines.Descender) y -= Lines.Overshoot;
            if (knot.At.Y == top || knot.At.Y == Lines.Ascender) y += Lines.Overshoot;
        }
        return knot with { At = new(knot.At.X * weight.Widen, y), Pen = pen };
    })];

    /// <summary>Whether the stroke turns here at its top or foot. Where it runs on level, it does not.</summary>
    private static bool IsRound(List<Knot> stroke, int i) =>
        stroke[i].Heading is { } heading && MathF.Abs((float)Math.Sin(heading)) < 0.01f
        && (i == 0 || stroke[i - 1].At.Y != stroke[i].At.Y)
        && (i == stroke.Count - 1 || stroke[i + 1].At.Y != stroke[i].At.Y);

    /// <summary>A mark stands on its own zero line, whatever the weight.</summary>
    private static List<Knot> PlaceMark(List<Knot> stroke, Letter mark, Vector2 at, Weight weight) => stroke.ConvertAll(knot =>
    {
        float pen = weight.Size(knot.Pen * mark.Pen), half = stroke.Count == 1 ? 0 : weight.HalfHeight * pen;
        return knot with { At = new((knot.At.X + at.X) * weight.Widen, knot.At.Y + at.Y + half), Pen = pen };
    });
}
