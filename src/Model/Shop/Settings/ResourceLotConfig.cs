using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Number of upgrade cards in a shop lot, for each rarity.</summary>
public sealed record ResourceLotConfig
{
    [JsonPropertyName("config")] public required IReadOnlyList<ResourceRarityAmount> Config { get; init; }
}

/// <summary>Number of upgrade cards in a shop lot, for one rarity.</summary>
/// <param name="Rarity">Rarity of the cards.</param>
/// <param name="Amount">Number of cards in a lot, for each level of the item that they upgrade, starting with level 1.</param>
public sealed record ResourceRarityAmount(RarityType Rarity, IReadOnlyList<int> Amount);
