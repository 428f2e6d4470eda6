using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

public sealed record ResourceLotConfig
{
    [JsonPropertyName("config")] public required IReadOnlyList<ResourceRarityAmount> Config { get; init; }
}

/// <param name="Amount">Cards in a lot, by the level of what they improve, from the first on.</param>
public sealed record ResourceRarityAmount(RarityType Rarity, IReadOnlyList<int> Amount);
