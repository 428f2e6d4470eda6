using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using SkiaSharp;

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
    public required SKColor SectionColor { get; init; }
    public required SKColor FirstLotBackColor { get; init; }
    public required SKColor SecondLotBackColor { get; init; }

    /// <summary>From where on the shop counts as scrolled to the section.</summary>
    [Range(0.0, 1000.0)] public required float Border { get; init; }
}
