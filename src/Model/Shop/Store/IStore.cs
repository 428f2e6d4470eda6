using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>
/// Sells what is no ordinary lot: offers, and lots for money. An answer can come at once, later, or after a restart, so whoever sells by it notes in the profile
/// what is being bought, and hears of all answers by their product.
/// </summary>
public interface IStore
{
    /// <summary>A purchase has ended, maybe one from before the game was closed. What nobody settles comes again after the next start.</summary>
    event Action<StoreAnswer>? Answered;

    /// <summary>What prices are paid with; null for money.</summary>
    ResourceType? Currency { get; }

    /// <summary>Whether such lots are for sale here; else nobody sees them.</summary>
    bool Sells(IAPShopLot lot);

    /// <summary>As it stands on a button. <see cref="Currency"/> has its picture beside it.</summary>
    string GetPriceText(float price);

    /// <summary>Begins a purchase.</summary>
    /// <returns>False if it can't take one now, or the player has too little: nothing has happened then, and there will be no answer.</returns>
    bool Buy(string product, float price);
}

/// <param name="Settle">
/// Takes the price, or tells the store that the player has the thing. Book it as the payment for what is given, so that both happen or neither; null if nothing was
/// bought.
/// </param>
public sealed record StoreAnswer(string Product, Action? Settle)
{
    public bool IsBought => Settle is not null;
}
