using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Images of the particles that fly off when something is hit. They are white, so that they can be tinted when drawn.</summary>
public static class Bits
{
    /// <summary>Number of shape variants in each particle image, arranged side by side.</summary>
    public const int Count = 4;

    private const int CellSize = 64;

    private static readonly Lazy<SKImage>
        drops = Cut(i => Drop(P(0, 4 - i), 17 + i * 2, 0, i * 7 - 10), edge: 0),
        chips = Cut(i => Poly(1, P(-20 + i * 3, -12), P(14, -19 + i * 4), P(21 - i * 2, 8), P(-4 + i * 5, 19), P(-18, 9)), edge: 5),
        slivers = Cut(i => Poly(0, P(-27, -3 - i), P(9 + i * 5, -6), P(28, 1), P(-10 + i * 4, 6), P(-23, 4)), edge: 5),
        puffs = Cut(i => Join(Disc(P(-8 + i * 2, 4), 16), Disc(P(9, 7 - i), 13), Disc(P(2 - i * 2, -9), 14)), edge: 0);

    /// <summary>Particle image with drop shapes, used for liquids and sparks.</summary>
    public static SKImage Drops => drops.Value;

    /// <summary>Particle image with angular chips, used for stone, earth and cloth.</summary>
    public static SKImage Chips => chips.Value;

    /// <summary>Particle image with long, thin splinters, used for wood and straw.</summary>
    public static SKImage Slivers => slivers.Value;

    /// <summary>Particle image with small clouds of dust.</summary>
    public static SKImage Puffs => puffs.Value;

    private static Lazy<SKImage> Cut(Func<int, SKPath> shape, float edge) => new(() =>
        Paper.Render(PaperWorld.Camp, p =>
        {
            for (int i = 0; i < Count; i++)
            {
                p.Canvas.Save();
                p.Canvas.Translate((i + 0.5f) * CellSize, CellSize / 2f);
                var piece = shape(i);
                if (edge > 0) p.Outline(new SKColor(0x2A, 0x2A, 0x34), edge, piece);
                p.Fill(SKColors.White, piece);
                p.Canvas.Restore();
            }
        }, Count * CellSize, CellSize));
}
