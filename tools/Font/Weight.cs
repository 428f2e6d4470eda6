namespace Kelthorn.Tools.Font;

/// <summary>A font weight, such as regular or black. All lengths are in thousandths of the em.</summary>
/// <param name="Name">Name of the weight.</param>
/// <param name="Class">Number of the weight in font files: 400 is regular, 900 is black.</param>
/// <param name="Stem">Thickness of vertical strokes.</param>
/// <param name="Bar">Thickness of horizontal strokes. They are a little thinner, or they would look heavier than the vertical ones.</param>
/// <param name="HorizontalScale">Horizontal scale of the letters. A heavier weight is wider, so that the spaces inside letters stay open.</param>
/// <param name="Thinning">
/// How strongly the pen scales in the letter table take effect. Heavy strokes need more thinning where they join.
/// </param>
/// <param name="Gap">Gap between two upright stems. All spacing is derived from it.</param>
public sealed record Weight(string Name, int Class, float Stem, float Bar, float HorizontalScale, float Thinning, float Gap)
{
    public static readonly Weight[] All =
    [
        new("Regular", 400, Stem: 112, Bar: 95, HorizontalScale: 1.00f, Thinning: 1.0f, Gap: 148),
        new("Black", 900, Stem: 164, Bar: 126, HorizontalScale: 1.06f, Thinning: 1.4f, Gap: 100),
    ];

    /// <summary>Half the width of the pen, which is an ellipse.</summary>
    public float HalfWidth => Stem / 2;

    public float HalfHeight => Bar / 2;

    /// <summary>Returns the size of the pen for a pen scale from the letter table.</summary>
    public float GetPenSize(float factor) => (float)Math.Pow(factor, factor < 1 ? Thinning : 1 / Thinning);
}
