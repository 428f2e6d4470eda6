using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Customization;

/// <summary>A flag that comes with the game.</summary>
/// <param name="Level">Of the player who could carry it.</param>
/// <param name="Moderated">Somebody has looked at it and found it fit for all.</param>
public sealed record SampleFlag(string Name, int Level, bool Moderated, [property: Length(1, FlagPicture.MaxStickers)] IReadOnlyList<SampleSticker> Stickers);

/// <summary>A sticker on it, as <see cref="StickerPositionData"/> has it.</summary>
public sealed record SampleSticker(StickerType Type, float X, float Y, float Radius, float Angle)
{
    public StickerPositionData Place => new((int)Type, X, Y, Angle, default, default, Radius);
}
