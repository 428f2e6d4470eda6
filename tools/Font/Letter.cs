using System.Globalization;
using System.Numerics;

namespace Kelthorn.Tools.Font;

/// <summary>A glyph as described in the letter table: the strokes that a pen follows to draw it.</summary>
internal sealed class Letter
{
    /// <summary>All characters that use this glyph.</summary>
    public required string Chars { get; init; }

    public List<List<Knot>> Strokes { get; init; } = [];

    /// <summary>Accents and other marks on the letter, with their positions.</summary>
    public List<(Letter Mark, Vector2 At)> Marks { get; init; } = [];

    /// <summary>Pen scale for the whole letter, multiplied by the pen scale of each knot.</summary>
    public float PenScale { get; set; } = 1;

    /// <summary>
    /// Correction added to the computed left side bearing, in thousandths of an em. For a space, this is the glyph's width.
    /// </summary>
    public float LeftCorrection { get; set; }

    /// <summary>Correction added to the computed right side bearing, in thousandths of an em.</summary>
    public float RightCorrection { get; set; }

    public bool IsMark => char.GetUnicodeCategory(Chars[0]) == UnicodeCategory.NonSpacingMark;

    /// <summary>The x-height for a lowercase letter, or the cap height for any other character.</summary>
    public float Height => char.IsLower(Chars[0]) ? FontMetrics.XHeight : FontMetrics.CapHeight;
}
