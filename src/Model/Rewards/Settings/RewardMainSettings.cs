using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Rewards;

/// <summary>What all chests or all gifts have in common.</summary>
public abstract record RewardMainSettings : SettingsRecord
{
    [JsonPropertyName("_PityTimers")]
    public required IReadOnlyDictionary<PityType, IReadOnlyDictionary<RarityType, PityData>> PityTimers { get; init; }
}

/// <summary>Better luck for who has long had none.</summary>
/// <param name="Min">After at least so many openings without this rarity its chance is the highest.</param>
/// <param name="Max">After at most so many.</param>
/// <param name="Progress">Percent that are added to the chance, by openings without it.</param>
public readonly record struct PityData(int Min, int Max, IReadOnlyList<float> Progress);
