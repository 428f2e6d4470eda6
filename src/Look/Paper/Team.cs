using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Colours that identify a player, used for the player's scarf, flag and panels.</summary>
/// <param name="Color">Main colour.</param>
/// <param name="Dark">Darker variant of the main colour.</param>
/// <param name="Notch">
/// Depth of the notch in the ends of the scarf and the flag, from 0 (none) to 1. It helps to tell the players apart without relying on
/// colour.
/// </param>
public sealed record Team(SKColor Color, SKColor Dark, float Notch)
{
    public static readonly Team
        You = new(Style.Rgb(0x1FD1C1), Style.Rgb(0x14998F), 0),
        Rival = new(Style.Rgb(0xFF5A4F), Style.Rgb(0xC23A3F), 1);
}
