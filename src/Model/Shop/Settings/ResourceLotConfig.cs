using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Number of upgrade cards in a single shop item, by their rarity and the level of the equipment that they upgrade.</summary>
public sealed record ResourceLotConfig
{
    [JsonPropertyName("config")] public required IReadOnlyList<ResourceRarityAmount> Config { get; init; }
}

/// <summary>Number of upgrade cards of one rarity in a single shop item.</summary>
/// <param name="Rarity">Rarity of the cards.</param>
/// <param name="Amount">Number of cards for each level of the equipment that they upgrade, starting with level 1.</param>
public sealed record ResourceRarityAmount(RarityType Rarity, IReadOnlyList<int> Amount);
