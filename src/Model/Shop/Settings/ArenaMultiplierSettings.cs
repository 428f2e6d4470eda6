using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>Multipliers for the amounts of free coins, gems and dust in the shop. There is one set for each arena.</summary>
public sealed record ArenaMultiplierSettings : SettingsRecord
{
    [JsonPropertyName("_coinsMultiplier")] public required float CoinsMultiplier { get; init; }
    [JsonPropertyName("_gemsMultiplier")] public required float GemsMultiplier { get; init; }
    [JsonPropertyName("_dustMultiplier")] public required float DustMultiplier { get; init; }
}
