namespace Kelthorn.Services;

/// <summary>Stored as a number: never change one.</summary>
public enum NotificationType
{
    GiftReady = 0,
    FreeShopLotReady = 1,
    Retention = 2,
}
