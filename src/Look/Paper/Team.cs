using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>A player's colours, used for the scarf, the flag and panels.</summary>
/// <param name="Color">Main colour.</param>
/// <param name="Dark">Darker variant of the main colour.</param>
/// <param name="Notch">
/// How deeply the ends of the scarf and the flag are notched, from 0 to 1. Tells players apart without relying on colour.
/// </param>
public sealed record Team(SKColor Color, SKColor Dark, float Notch)
{
    public static readonly Team
        You = new(Style.Rgb(0x1FD1C1), Style.Rgb(0x14998F), 0),
        Rival = new(Style.Rgb(0xFF5A4F), Style.Rgb(0xC23A3F), 1);
}
