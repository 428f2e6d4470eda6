using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>What all chests or all gifts have in common.</summary>
public abstract record RewardMainSettings : SettingsRecord
{
    [JsonPropertyName("_PityTimers")]
    public required IReadOnlyDictionary<PityType, IReadOnlyDictionary<RarityType, PityData>> PityTimers { get; init; }

    public static PityType GetPityType(ResourceType resource) => resource switch
    {
        ResourceType.Coins => PityType.Coins,
        ResourceType.Gems => PityType.Gems,
        ResourceType.Keys => PityType.Keys,
        _ => PityType.Resource,
    };

    public static PityType GetPityType(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Dust => PityType.Dust,
        CustomizeItemType.Emoji or CustomizeItemType.Phrase => throw new UnsupportedValueException(kind),
        _ => PityType.Customize,
    };

    public PityData GetPityData(PityType type, RarityType rarity) => PityTimers.TryGetValue(type, out var rules) && rules.TryGetValue(rarity, out var data)
        ? data
        : throw new KeyNotFoundException($"{Name} has no pity timer for {type}, {rarity}.");
}

/// <summary>Better luck for who has long had none.</summary>
/// <param name="Min">After at least so many openings without this rarity its chance is the highest.</param>
/// <param name="Max">After at most so many.</param>
/// <param name="Progress">Percent that are added to the chance, by openings without it.</param>
public readonly record struct PityData(int Min, int Max, IReadOnlyList<float> Progress);
