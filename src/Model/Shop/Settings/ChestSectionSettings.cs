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
/// <param name="AmountForRandom">
/// Number of periods in each cycle in which the chest is for sale. Higher values make the chest more common.
/// </param>
public sealed record ChestLotData(Reference<ChestSettings> ChestSettings, [property: Range(0, 100)] int AmountForRandom);
