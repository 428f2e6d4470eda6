namespace Kelthorn.Tools.Font;

/// <summary>What tells one weight from another. All lengths are in thousandths of the em.</summary>
/// <param name="Class">400 is regular, 900 is black.</param>
/// <param name="Stem">Thickness of upright strokes.</param>
/// <param name="Bar">Thickness of level strokes: a little less, or they look heavier than the stems.</param>
/// <param name="Widen">Stretches the skeletons sideways, so that a heavier pen leaves the counters open.</param>
/// <param name="Thinning">How strongly the table's pen factors work: a heavy pen clots sooner.</param>
/// <param name="Gap">White between two upright stems, from which all spacing follows.</param>
public sealed record Weight(string Name, int Class, float Stem, float Bar, float Widen, float Thinning, float Gap)
{
    public static readonly Weight[] All =
    [
        new("Regular", 400, Stem: 112, Bar: 95, Widen: 1.00f, Thinning: 1.0f, Gap: 148),
        new("Black", 900, Stem: 164, Bar: 126, Widen: 1.06f, Thinning: 1.4f, Gap: 100),
    ];

    /// <summary>Half of the pen's width; the pen is an ellipse.</summary>
    public float HalfWidth => Stem / 2;

    public float HalfHeight => Bar / 2;

    /// <summary>The size of the pen for a factor from the table.</summary>
    public float Size(float factor) => (float)Math.Pow(factor, factor < 1 ? Thinning : 1 / Thinning);
}
