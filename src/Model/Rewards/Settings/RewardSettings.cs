using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Rewards;

/// <summary>A kind of chest or gift.</summary>
public abstract record RewardSettings : SettingsRecord
{
    [JsonPropertyName("_RandomFunctionWriteInLog")] public required bool RandomFunctionWriteInLog { get; init; }
    [JsonPropertyName("_Sprite"), SpriteName] public required string Sprite { get; init; }
    [JsonPropertyName("_NameLabel"), TextKey] public required string NameLabel { get; init; }

    /// <summary>Cards that come by chance.</summary>
    [JsonPropertyName("_CardsNumber"), Range(0, 100)] public required int CardsNumber { get; init; }
}

/// <summary>The rule for one rarity.</summary>
public abstract record RewardSettingData
{
    /// <summary>That a card is of this rarity.</summary>
    [Range(0.0, 1.0)] public required float Chance { get; init; }

    [Range(0, 100)] public required int GuaranteedRarityCard { get; init; }

    /// <summary>Chances that a thing which comes again is drawn anew: the first time, the second and so on.</summary>
    [JsonPropertyName("repeatSettings")] public required IReadOnlyList<float> RepeatSettings { get; init; }
}

/// <summary>A certain thing that can be in a chest or gift beside the cards.</summary>
public readonly record struct ResourceControlledSetting(
    int Value, [property: JsonPropertyName("isGuaranteed")] bool IsGuaranteed, [property: Range(0.0, 1.0)] float Chance,
    [property: JsonPropertyName("isPityTimer")] bool IsPityTimer);
