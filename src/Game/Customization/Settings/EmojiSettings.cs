using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;

namespace Kelthorn.Customization;

public sealed record EmojiSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<EmojiType>> SubsectionsList { get; init; }
    [JsonPropertyName("emojiList"), MinLength(1)] public required IReadOnlyList<EmojiData> EmojiList { get; init; }
}

public sealed record EmojiData : CustomizationItemData
{
    public required EmojiType Type { get; init; }
    [JsonPropertyName("skeletonData"), TemplateName] public required string Template { get; init; }
}
