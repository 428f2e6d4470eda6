using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Rewards;

/// <summary>Settings for one type of chest or gift.</summary>
public abstract record RewardSettings : SettingsRecord
{
    /// <summary>Whether every random roll is written to the log.</summary>
    [JsonPropertyName("_RandomFunctionWriteInLog")] public required bool RandomFunctionWriteInLog { get; init; }

    [JsonPropertyName("_Sprite"), SpriteName] public required string Sprite { get; init; }
    [JsonPropertyName("_NameLabel"), TextKey] public required string NameLabel { get; init; }

    /// <summary>Number of cards with a random rarity. Guaranteed cards and extra cards are added to these.</summary>
    [JsonPropertyName("_CardsNumber"), Range(0, 100)] public required int CardsNumber { get; init; }
}

/// <summary>Rules for the cards of one rarity in a chest or gift.</summary>
public abstract record RewardSettingData
{
    /// <summary>Chance that a random card gets this rarity, from 0 to 1. Rarer rarities are rolled first.</summary>
    [Range(0.0, 1.0)] public required float Chance { get; init; }

    /// <summary>
    /// Number of cards of this rarity that a chest always contains. Gifts use <see cref="GiftSettingData.ResourceCard"/> instead.
    /// </summary>
    [Range(0, 100)] public required int GuaranteedRarityCard { get; init; }

    /// <summary>
    /// Chances, from 0 to 1, that a randomly picked item is rejected as a repeat and another one is picked instead. The first value applies
    /// when the item is picked for the second time, the next value for the third time, and so on. After the last value, the item counts as
    /// new again.
    /// </summary>
    [JsonPropertyName("repeatSettings")] public required IReadOnlyList<float> RepeatSettings { get; init; }
}

/// <summary>An extra card in a chest or gift, with specific contents and its own chance.</summary>
/// <param name="Value">
/// Amount of the resource or dust. For other customisation items, the index among the chest's items of the same type and rarity.
/// </param>
/// <param name="IsGuaranteed">
/// Whether the player is told that the card is guaranteed. This alone doesn't guarantee it, so <paramref name="Chance"/> must also be 1.
/// </param>
/// <param name="Chance">Chance that the card is included, from 0 to 1.</param>
/// <param name="IsPityTimer">Whether a pity timer raises the chance.</param>
public readonly record struct ResourceControlledSetting(
    int Value, [property: JsonPropertyName("isGuaranteed")] bool IsGuaranteed, [property: Range(0.0, 1.0)] float Chance,
    [property: JsonPropertyName("isPityTimer")] bool IsPityTimer);
