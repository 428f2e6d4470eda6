namespace Kelthorn.Shop;

/// <summary>Stored as a number: never change one.</summary>
public enum PurchaseStatus
{
    NotPurchased = 0,
    PurchaseInProgress = 1,
    Purchased = 2,
}
