using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed record GiftMainSettings : RewardMainSettings
{
    /// <summary>Adverts in a period that open gifts sooner.</summary>
    [JsonPropertyName("_RewardedVideoCount"), Range(0, 100)] public required int RewardedVideoCount { get; init; }

    /// <summary>Minutes.</summary>
    [JsonPropertyName("_RewardedVideoResetTimer"), Range(1, 100000)] public required int RewardedVideoResetTimer { get; init; }

    /// <summary>For one advert.</summary>
    [JsonPropertyName("_RewardedVideoSkipMinutes"), Range(0, 100000)] public required int RewardedVideoSkipMinutes { get; init; }

    /// <summary>Adverts in a period that add a card.</summary>
    [JsonPropertyName("_RewardedVideoCountAddCard"), Range(0, 100)] public required int RewardedVideoCountAddCard { get; init; }

    /// <summary>Minutes.</summary>
    [JsonPropertyName("_RewardedVideoResetTimerAddCard"), Range(1, 100000)] public required int RewardedVideoResetTimerAddCard { get; init; }

    /// <summary>What a player wins one after the other: the first stack once, then the others in any order.</summary>
    [JsonPropertyName("_GiftStacks"), MinLength(1)] public required IReadOnlyList<GiftStack> GiftStacks { get; init; }

    [JsonPropertyName("_discriptionLocalizationId"), TextKey] public required string DescriptionLocalizationId { get; init; }

    [JsonIgnore] public string Description => Localization.Get(DescriptionLocalizationId);
}

public sealed record GiftStack([property: MinLength(1)] References<GiftSettings> Gifts);
