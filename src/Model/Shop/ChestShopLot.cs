using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>
/// Shop item that sells one chest, or a discounted pack of chests, for gems. Players can buy it any number of times while the chest is on
/// sale.
/// </summary>
public sealed record ChestShopLot : ShopLot
{
    public required ChestType ContentChestType { get; init; }

    protected override ResourceSpendPlace SpendPlace => new ChestPurchaseSpendPlace(ContentChestType);

    public static ChestShopLot Of(ChestType type, bool isPack = false)
    {
        var chest = SettingsProvider.GetChestSettings(type)
            ?? throw new ArgumentOutOfRangeException(nameof(type), type, "The game has no such chest.");

        return new()
        {
            Id = $"{type}",
            ContentChestType = type,
            DisplayName = chest.NameLabel,
            LotContent = $"{type}",
            Currency = nameof(ResourceType.Gems),
            Amount = isPack ? $"{chest.NumOfX}" : "",
            Price = $"{(isPack ? chest.PriceForX : chest.Price)}",
            ItemImage = chest.Sprite,
            Sale = new LotSale(type),
        };
    }

    private sealed record LotSale(ChestType Chest) : ILotSale
    {
        public bool IsOpen => ShopState.IsChestInCurrentSection(Chest);

        public void Take()
        {
        }
    }
}
