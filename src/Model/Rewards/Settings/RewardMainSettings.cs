using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Settings that are shared by all chests or by all gifts.</summary>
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

/// <summary>Rules for a pity timer, which raises the chance of a rarity the longer it hasn't dropped.</summary>
/// <param name="Min">
/// Minimum for the timer's random target. The target is the number of openings after which the chance reaches its maximum.
/// </param>
/// <param name="Max">Upper limit for the target, exclusive unless it equals <paramref name="Min"/>.</param>
/// <param name="Progress">
/// Chance bonuses, in percentage points, indexed by the number of openings counted by the timer. At the target, the final bonus applies.
/// </param>
public readonly record struct PityData(int Min, int Max, IReadOnlyList<float> Progress);
