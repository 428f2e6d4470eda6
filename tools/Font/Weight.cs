namespace Kelthorn.Tools.Font;

/// <summary>A font weight, such as regular or black. All lengths are in thousandths of an em.</summary>
/// <param name="Name">Name of the weight.</param>
/// <param name="Class">Standard weight value stored in font files: 400 is regular, 900 is black.</param>
/// <param name="Stem">Thickness of vertical strokes.</param>
/// <param name="Bar">
/// Thickness of horizontal strokes. Slightly less than that of vertical strokes, because they would otherwise look heavier.
/// </param>
/// <param name="HorizontalScale">
/// Horizontal scale of the letters. Heavier weights are wider, to keep the spaces inside letters open.
/// </param>
/// <param name="Thinning">
/// Exponent applied to the pen scales in the letter table. Higher values make strokes thinner at their joins, which heavy weights need.
/// </param>
/// <param name="Gap">Gap between the vertical stems of adjacent lowercase letters. All spacing is derived from it.</param>
public sealed record Weight(string Name, int Class, float Stem, float Bar, float HorizontalScale, float Thinning, float Gap)
{
    public static readonly Weight[] All =
    [
        new("Regular", 400, Stem: 112, Bar: 95, HorizontalScale: 1.00f, Thinning: 1.0f, Gap: 148),
        new("Black", 900, Stem: 164, Bar: 126, HorizontalScale: 1.06f, Thinning: 1.4f, Gap: 100),
    ];

    /// <summary>Half the width of the elliptical pen, in thousandths of an em.</summary>
    public float HalfWidth => Stem / 2;

    public float HalfHeight => Bar / 2;

    /// <summary>Adapts a pen scale from the letter table to this font weight.</summary>
    public float GetPenSize(float factor) => (float)Math.Pow(factor, factor < 1 ? Thinning : 1 / Thinning);
}
