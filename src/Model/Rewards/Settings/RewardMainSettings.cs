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

/// <summary>Rules for a pity timer, which gradually raises the chance of a rarity until it drops.</summary>
/// <param name="Min">Minimum number of openings until the chance reaches its maximum. The actual number is random.</param>
/// <param name="Max">Upper limit for that random number, exclusive unless it equals <paramref name="Min"/>.</param>
/// <param name="Progress">
/// Chance bonuses, in percentage points, indexed by the number of openings that the timer has counted. The final bonus is the maximum, and
/// applies as soon as the random number is reached.
/// </param>
public readonly record struct PityData(int Min, int Max, IReadOnlyList<float> Progress);
