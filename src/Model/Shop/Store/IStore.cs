using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>
/// A store that processes purchases of offers and of shop items sold for real money. A purchase can complete immediately, later or even
/// after a restart. Callers must therefore save in the profile which product is being bought.
/// </summary>
public interface IStore
{
    /// <summary>
    /// Raised when a purchase has succeeded or failed, even if it started before the last restart. If nothing calls
    /// <see cref="StoreAnswer.Settle"/>, the store reports the purchase again the next time the game starts.
    /// </summary>
    event Action<StoreAnswer>? Answered;

    /// <summary>The resource that the store takes as payment, or null for real money.</summary>
    ResourceType? Currency { get; }

    /// <summary>Whether the store sells the given real-money item. If not, the shop hides the item.</summary>
    bool Sells(IAPShopLot lot);

    /// <summary>Formats a price for a buy button. The button also shows the icon of <see cref="Currency"/>.</summary>
    string GetPriceText(float price);

    /// <summary>Starts a purchase.</summary>
    /// <param name="product">ID of the product.</param>
    /// <param name="price">Price in gems. A store that takes real money can charge a different price.</param>
    /// <returns>
    /// Whether the purchase has started. If not, for example because the player can't afford it, <see cref="Answered"/> won't be raised.
    /// </returns>
    bool Buy(string product, float price);
}

/// <summary>The result of a purchase in the <see cref="IStore"/>.</summary>
/// <param name="Product">ID of the product.</param>
/// <param name="Settle">
/// Callback that takes the price, or confirms to the store that the player has received the product. Call it in the same step in which the
/// rewards are granted, so that either both happen or neither. Null if the purchase failed.
/// </param>
public sealed record StoreAnswer(string Product, Action? Settle)
{
    public bool IsBought => Settle is not null;
}
