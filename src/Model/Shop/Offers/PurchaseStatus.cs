namespace Kelthorn.Shop;

/// <summary>Progress of an offer's purchase. Saved as a number, so don't change existing values.</summary>
public enum PurchaseStatus
{
    NotPurchased = 0,
    PurchaseInProgress = 1,
    Purchased = 2,
}
