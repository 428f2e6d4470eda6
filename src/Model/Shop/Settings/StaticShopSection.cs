namespace Kelthorn.Shop;

/// <summary>A shop section that always sells the same items.</summary>
public sealed record StaticShopSection : ShopSection
{
    public required IReadOnlyList<ShopLot> Lots { get; init; }
}
