using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Sells chests.</summary>
public sealed record ChestSectionSettings : DynamicSectionSettings
{
    [Range(1, 100)] public required int NumOfLotsInSection { get; init; }
    [JsonPropertyName("_Chests"), MinLength(1)] public required IReadOnlyList<ChestLotData> Chests { get; init; }
}

/// <param name="AmountForRandom">Periods of a round in which the chest is sold.</param>
public sealed record ChestLotData(Reference<ChestSettings> ChestSettings, [property: Range(0, 100)] int AmountForRandom);
