using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Customization;

public sealed record StickerSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<StickerType>> SubsectionsList { get; init; }
    [JsonPropertyName("stickers"), MinLength(1)] public required IReadOnlyList<StickerData> Stickers { get; init; }
}

public sealed record StickerData : CustomizationItemData
{
    public required StickerType Type { get; init; }
}
