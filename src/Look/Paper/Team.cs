using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// A player's strip of colour. <paramref name="Notch"/> 0 is a straight end of cloth, 1 a swallowtail, so that colour is never the only
/// sign.
/// </summary>
public sealed record Team(SKColor Color, SKColor Dark, float Notch)
{
    public static readonly Team
        You = new(Style.Rgb(0x1FD1C1), Style.Rgb(0x14998F), 0),
        Rival = new(Style.Rgb(0xFF5A4F), Style.Rgb(0xC23A3F), 1);
}
