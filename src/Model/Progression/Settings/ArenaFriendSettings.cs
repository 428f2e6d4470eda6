using System.Text.Json.Serialization;
using Kelthorn.Customization;

namespace Kelthorn.Progression;

/// <summary>Settings for duels between two players on one computer, including the second player's outfit.</summary>
public sealed record ArenaFriendSettings : ArenaRewardSettings
{
    [JsonPropertyName("bowType")] public required BowType BowType { get; init; }
    [JsonPropertyName("hatType")] public required HatType HatType { get; init; }
    [JsonPropertyName("glassesType")] public required GlassesType GlassesType { get; init; }
    [JsonPropertyName("beardType")] public required BeardType BeardType { get; init; }
    [JsonPropertyName("stickerType")] public required StickerType StickerType { get; init; }
}
