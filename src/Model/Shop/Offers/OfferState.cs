namespace Kelthorn.Shop;

public enum OfferState
{
    None = 0,
    Alive = 1,
    PurchaseInProgress = 2,
    Purchased = 3,
    Expired = 4,
}
