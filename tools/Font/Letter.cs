using System.Globalization;
using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>One glyph as the table describes it: strokes along which a pen will run.</summary>
internal sealed class Letter
{
    /// <summary>All characters that look like this.</summary>
    public required string Chars { get; init; }

    public List<List<Knot>> Strokes { get; init; } = [];
    public List<(Letter Mark, Vector2 At)> Marks { get; init; } = [];

    /// <summary>Pen factor for the whole letter.</summary>
    public float Pen { get; set; } = 1;

    /// <summary>Corrections of the computed side bearings. A space has its width in <see cref="Left"/>.</summary>
    public float Left { get; set; }
    public float Right { get; set; }

    public bool IsMark => char.GetUnicodeCategory(Chars[0]) == UnicodeCategory.NonSpacingMark;
    public float Top => char.IsLower(Chars[0]) ? Lines.Small : Lines.Capital;
}
