using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Customization;

/// <summary>A ready-made flag design included with the game.</summary>
/// <param name="Name">Name of the flag, also used as its ID.</param>
/// <param name="Level">Player level assigned to the flag, used when flags are filtered by level.</param>
/// <param name="Moderated">Whether the flag has been checked and is suitable for everybody.</param>
/// <param name="Stickers">The stickers, from back to front.</param>
public sealed record SampleFlag(
    string Name, int Level, bool Moderated, [property: Length(1, FlagPicture.MaxStickers)] IReadOnlyList<SampleSticker> Stickers);

/// <summary>A sticker on a <see cref="SampleFlag"/>. Uses the same units as <see cref="StickerPositionData"/>.</summary>
public sealed record SampleSticker(StickerType Type, float X, float Y, float Radius, float Angle)
{
    /// <summary>This sticker, converted to the format of players' own flags.</summary>
    public StickerPositionData PositionData => new((int)Type, X, Y, Angle, default, default, Radius);
}
