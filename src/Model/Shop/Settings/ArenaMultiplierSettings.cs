using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>Multipliers for the amounts of free coins, gems and dust in the shop. Each arena has its own.</summary>
public sealed record ArenaMultiplierSettings : SettingsRecord
{
    [JsonPropertyName("_coinsMultiplier")] public required float CoinsMultiplier { get; init; }
    [JsonPropertyName("_gemsMultiplier")] public required float GemsMultiplier { get; init; }
    [JsonPropertyName("_dustMultiplier")] public required float DustMultiplier { get; init; }
}
