using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>A section of the shop, such as the one that sells chests.</summary>
[JsonDerivedType(typeof(StaticShopSection), nameof(StaticShopSection))]
[JsonDerivedType(typeof(DynamicShopSection), nameof(DynamicShopSection))]
public abstract record ShopSection : SettingsRecord
{
    /// <summary>Size of the cards that show the items for sale: 0 is small, 1 is tall and 2 is wide.</summary>
    [Range(0, 2)] public required int Size { get; init; }

    /// <summary>Currency that the section sells, Free if the section gives items away, or Any for all other sections.</summary>
    public required PriceCurrency SectionType { get; init; }

    [TextKey] public required string SectionName { get; init; }
}
