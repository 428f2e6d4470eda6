using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Rewards;

public sealed record GiftSettings : RewardSettings
{
    /// <summary>Materials that are spread over the cards.</summary>
    [JsonPropertyName("_BaseResourceNumber"), Range(0, 100000)] public required int BaseResourceNumber { get; init; }

    /// <summary>Minutes until it can be opened.</summary>
    [JsonPropertyName("_Timer"), Range(0.0, 100000.0)] public required float Timer { get; init; }

    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, GiftSettingData> RaritySetting { get; init; }

    /// <summary>So many gifts share the amounts below.</summary>
    [JsonPropertyName("_StackSize"), Range(1, 100)] public required int StackSize { get; init; }

    public required IReadOnlyDictionary<RarityType, int> StackResourceValues { get; init; }

    /// <summary>More cards, by the highest open arena.</summary>
    [JsonPropertyName("_ArenaCardBonus")] public required IReadOnlyList<int> ArenaCardBonus { get; init; }

    /// <summary>By the highest open arena.</summary>
    [JsonPropertyName("_ArenaCoinsBonus")] public required IReadOnlyList<CoinsValueBonus> ArenaCoinsBonus { get; init; }

    /// <summary>More materials, by the highest open arena.</summary>
    [JsonPropertyName("_ArenaResourceBonus")] public required IReadOnlyList<int> ArenaResourceBonus { get; init; }

    /// <summary>The card for an advert; so are the next two.</summary>
    public required IReadOnlyDictionary<RarityType, ValueData> MinMaxCountResource { get; init; }

    [JsonPropertyName("_CountCardADS")] public required IReadOnlyDictionary<RarityType, int> CountCardADS { get; init; }
    [JsonPropertyName("_NumbeResourcesCardADS")] public required IReadOnlyDictionary<RarityType, int> NumberResourcesCardADS { get; init; }
}

public sealed record GiftSettingData : RewardSettingData
{
    public required int ResourceValue { get; init; }

    /// <summary>Cards that always come.</summary>
    [Range(0, 100)] public required int ResourceCard { get; init; }

    /// <summary>Materials on a card.</summary>
    public required ValueData MinMax { get; init; }

    public required IReadOnlyDictionary<ResourceType, ResourceControlledSetting> ControlledResource { get; init; }
}

public readonly record struct ValueData(int Min, int Max);

/// <param name="ExtraCoins">By rarity.</param>
public sealed record CoinsValueBonus(IReadOnlyList<int> ExtraCoins);
