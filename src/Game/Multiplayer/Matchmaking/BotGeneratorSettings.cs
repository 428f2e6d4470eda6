using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;

namespace Kelthorn.Multiplayer;

/// <summary>What bots wear and say. Each row holds up to a player level; all its numbers are weights.</summary>
public sealed record BotGeneratorSettings : SettingsRecord
{
    [MinLength(1)] public required IReadOnlyList<HatRate> HatRates { get; init; }
    [MinLength(1)] public required IReadOnlyList<BowRate> BowRates { get; init; }
    [JsonPropertyName("_EmojiRates"), MinLength(1)] public required IReadOnlyList<ChatElementRate> EmojiRates { get; init; }
    [JsonPropertyName("_PhraseRates"), MinLength(1)] public required IReadOnlyList<ChatElementRate> PhraseRates { get; init; }
}

public sealed record HatRate(
    int MaxLevel, float Common, float Rare, float Epic, float Legendary, float ZeroThings, float OneThing, float TwoThings, float ThreeThings);

/// <param name="None">The plain bow.</param>
public sealed record BowRate(int MaxLevel, float None, float Common, float Rare, float Epic, float Legendary);

/// <param name="ItemsChance">For none, one, two and so on beside those that everybody has.</param>
public sealed record ChatElementRate(int MaxLevel, float Common, float Rare, float Epic, float Legendary, IReadOnlyList<float> ItemsChance);
