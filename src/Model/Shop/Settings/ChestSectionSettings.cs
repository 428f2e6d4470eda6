using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Settings of the shop section that sells chests.</summary>
public sealed record ChestSectionSettings : DynamicSectionSettings
{
    [Range(1, 100)] public required int NumOfLotsInSection { get; init; }
    [JsonPropertyName("_Chests"), MinLength(1)] public required IReadOnlyList<ChestLotData> Chests { get; init; }
}

/// <summary>A chest that the shop sells.</summary>
/// <param name="ChestSettings">Settings of the chest.</param>
/// <param name="AmountForRandom">Relative frequency of the chest. A chest with 4 is for sale twice as often as one with 2.</param>
public sealed record ChestLotData(Reference<ChestSettings> ChestSettings, [property: Range(0, 100)] int AmountForRandom);
