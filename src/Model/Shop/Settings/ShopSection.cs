using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>A section of the shop, such as the one that sells chests.</summary>
[JsonDerivedType(typeof(StaticShopSection), nameof(StaticShopSection))]
[JsonDerivedType(typeof(DynamicShopSection), nameof(DynamicShopSection))]
public abstract record ShopSection : SettingsRecord
{
    /// <summary>Size of each lot on the screen: 0 is small, 1 is tall and 2 is wide.</summary>
    [Range(0, 2)] public required int Size { get; init; }

    /// <summary>The currency that the section sells, or Free if it gives lots away. Any for all other sections.</summary>
    public required PriceCurrency SectionType { get; init; }

    [TextKey] public required string SectionName { get; init; }
}
