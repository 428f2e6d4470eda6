namespace Kelthorn.Shop;

/// <summary>Sells the same at all times.</summary>
public sealed record StaticShopSection : ShopSection
{
    public required IReadOnlyList<ShopLot> Lots { get; init; }
}
