using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed record GiftMainSettings : RewardMainSettings
{
    /// <summary>Maximum number of adverts per period that the player can watch to shorten a gift's timer.</summary>
    [JsonPropertyName("_RewardedVideoCount"), Range(0, 100)] public required int RewardedVideoCount { get; init; }

    /// <summary>Length of the period for <see cref="RewardedVideoCount"/>, in minutes.</summary>
    [JsonPropertyName("_RewardedVideoResetTimer"), Range(1, 100000)] public required int RewardedVideoResetTimer { get; init; }

    /// <summary>Time by which watching an advert shortens a gift's timer, in minutes.</summary>
    [JsonPropertyName("_RewardedVideoSkipMinutes"), Range(0, 100000)] public required int RewardedVideoSkipMinutes { get; init; }

    /// <summary>Maximum number of adverts per period that the player can watch to get an additional card from a gift.</summary>
    [JsonPropertyName("_RewardedVideoCountAddCard"), Range(0, 100)] public required int RewardedVideoCountAddCard { get; init; }

    /// <summary>Length of the period for <see cref="RewardedVideoCountAddCard"/>, in minutes.</summary>
    [JsonPropertyName("_RewardedVideoResetTimerAddCard"), Range(1, 100000)] public required int RewardedVideoResetTimerAddCard { get; init; }

    /// <summary>
    /// Groups of gifts that the player wins one after another. The first group is used only once, for a new player. The others repeat in
    /// random order.
    /// </summary>
    [JsonPropertyName("_GiftStacks"), MinLength(1)] public required IReadOnlyList<GiftStack> GiftStacks { get; init; }

    [JsonPropertyName("_discriptionLocalizationId"), TextKey] public required string DescriptionLocalizationId { get; init; }

    [JsonIgnore] public string Description => Localization.Get(DescriptionLocalizationId);
}

public sealed record GiftStack([property: MinLength(1)] References<GiftSettings> Gifts);
