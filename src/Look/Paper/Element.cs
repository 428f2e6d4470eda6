using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Colours of an elemental effect, such as fire or ice, which is drawn as three stacked sheets of paper.</summary>
/// <param name="Outer">Colour of the largest sheet, at the bottom.</param>
/// <param name="Middle">Colour of the middle sheet.</param>
/// <param name="Inner">Colour of the smallest sheet, at the top.</param>
public sealed record Element(SKColor Outer, SKColor Middle, SKColor Inner)
{
    public static readonly Element
        Fire = new(0xF2452E, 0xFF8F1F, 0xFFE889),
        Ice = new(0x3D9FDB, 0x7FDDFF, 0xFFFFFF),
        Spark = new(0xF0A202, 0xFFE14D, 0xFFFCE0),
        Acid = new(0x5E9E12, 0xA9DE35, 0xEEFFB8),
        Blood = new(0x8F1440, 0xDB3468, 0xFFB7CA),
        Beam = new(0xB51D9E, 0xFF6CDB, 0xFFFFFF),
        Poison = new(0x52378F, 0x9A72DC, 0xDECBFF),
        Iron = new(0x59628A, 0x98A2C6, 0xE4E9F7),
        Needle = new(0x2B6B3E, 0x4B9A5A, 0x8FD18A);

    private Element(uint a, uint b, uint c) : this(Style.Rgb(a), Style.Rgb(b), Style.Rgb(c))
    {
    }
}
