using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>
/// Sells offers and real-money lots. A purchase can complete immediately, later or after a restart. Save in the profile which product is
/// being bought, and use the product ID to find the purchase when <see cref="Answered"/> is raised.
/// </summary>
public interface IStore
{
    /// <summary>
    /// Raised when a purchase has succeeded or failed, possibly one from before a restart. If nothing calls <see
    /// cref="StoreAnswer.Settle"/>, the store reports the purchase again after the next start.
    /// </summary>
    event Action<StoreAnswer>? Answered;

    /// <summary>The resource that the store takes, or null for real money.</summary>
    ResourceType? Currency { get; }

    /// <summary>Whether the store sells a real-money lot. If not, the shop hides the lot.</summary>
    bool Sells(IAPShopLot lot);

    /// <summary>Returns the text of a price for a button. The icon of <see cref="Currency"/> is shown next to the text.</summary>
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
/// Callback that takes the price, or tells the store that the player has received the product. Call it in the same step in which the
/// rewards are granted, so that both happen or neither. Null if the purchase failed.
/// </param>
public sealed record StoreAnswer(string Product, Action? Settle)
{
    public bool IsBought => Settle is not null;
}
