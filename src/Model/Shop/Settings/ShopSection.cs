using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>A part of the shop.</summary>
[JsonDerivedType(typeof(StaticShopSection), nameof(StaticShopSection))]
[JsonDerivedType(typeof(DynamicShopSection), nameof(DynamicShopSection))]
public abstract record ShopSection : SettingsRecord
{
    /// <summary>Cards: 0 small, 1 upright, 2 broad.</summary>
    [Range(0, 2)] public required int Size { get; init; }

    public required PriceCurrency SectionType { get; init; }
    [TextKey] public required string SectionName { get; init; }
}
