namespace Kelthorn.Shop;

/// <summary>Saved as a number, so don't change existing values.</summary>
public enum PurchaseStatus
{
    NotPurchased = 0,
    PurchaseInProgress = 1,
    Purchased = 2,
}
