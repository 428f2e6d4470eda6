namespace Kelthorn.Services;

/// <summary>Reason for a desktop notification. Saved as a number, so don't change existing values.</summary>
public enum NotificationType
{
    GiftReady = 0,
    FreeShopLotReady = 1,
    Retention = 2,
}
