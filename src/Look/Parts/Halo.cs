using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the halo of light behind an item. The number and shape of its layers depend on the item's rarity.</summary>
public static class Halo
{
    /// <summary>
    /// Distance from the centre of a wavy or jagged halo layer to the notches in its edge, as a fraction of the layer's radius.
    /// </summary>
    internal const float MinEdgeRadius = 0.94f;

    /// <summary>
    /// Radius above which the outermost layer fills the whole background, as a fraction of the distance to the farthest corner.
    /// </summary>
    private const float FilledFraction = 0.84f;

    /// <summary>
    /// Returns the outline of a halo layer: round for normal items, wavy for rare, thorny for epic and star-shaped for legendary ones.
    /// </summary>
    /// <param name="at">Centre of the halo.</param>
    /// <param name="rx">Horizontal radius.</param>
    /// <param name="ry">Vertical radius.</param>
    /// <param name="rarity">From 0 (normal) to 3 (legendary).</param>
    /// <param name="turn">Clockwise rotation, as a multiple of the angle between two tips. 0.5 moves each tip to where a notch was.</param>
    public static SKPath GetOutline(SKPoint at, float rx, float ry, int rarity, float turn = 0)
    {
        if (rarity == 0)
            return Disc(at, rx, ry);

        int n = rarity switch { 1 => 12, 2 => 13, _ => 16 };
        float step = MathF.Tau / n, from = turn * step - MathF.PI / 2 - step / 2;
        SKPoint On(float k, float far) => at + P(MathF.Cos(from + k * step) * rx * far, MathF.Sin(from + k * step) * ry * far);
        using var b = new SKPathBuilder();

        b.MoveTo(On(0, MinEdgeRadius));
        for (int i = 0; i < n; i++)
            switch (rarity)
            {
                case 1:
                    b.QuadTo(On(i + 0.5f, 1.2f), On(i + 1, MinEdgeRadius));
                    break;
                case 2:
                    b.QuadTo(On(i + 0.3f, 1.02f), On(i + 0.2f, 1.36f));
                    b.QuadTo(On(i + 0.86f, 1.26f), On(i + 1, MinEdgeRadius));
                    break;
                default:
                    b.LineTo(On(i + 0.5f, i % 2 == 0 ? 1.42f : 1.2f));
                    b.LineTo(On(i + 1, MinEdgeRadius));
                    break;
            }
        b.Close();
        return b.Done();
    }

    /// <summary>
    /// Draws a halo and the background around it, clipped to <paramref name="window"/>. <paramref name="r"/> is the radius of the innermost
    /// layer.
    /// </summary>
    public static void Draw(Paper p, SKPath window, SKPoint at, float r, int rarity)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        SKRect bounds = window.Bounds;
        float corner = P(MathF.Max(at.X - bounds.Left, bounds.Right - at.X), MathF.Max(at.Y - bounds.Top, bounds.Bottom - at.Y)).Length;

        // If the outermost layer almost fills the window, the dark corners that remain would look like dirt.
        bool isFilled = rarity > 0 && Size(rarity) > corner * FilledFraction;
        p.Fill(isFilled ? Tone(rarity) : w.Tone(6.2f), window);

        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        for (int i = isFilled ? rarity - 1 : rarity; i >= 0; i--)
            p.Fill(Tone(i), GetOutline(at, Size(i), Size(i), rarity, i * 0.5f));
        p.Canvas.Restore();
        p.HoleShadow(4, window);

        float Size(int i) => r * (1 + 0.58f * i);
        SKColor Tone(int i) => w.Tone(0.3f + i * 1.15f);
    }
}
