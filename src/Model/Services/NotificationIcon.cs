namespace Kelthorn.Services;

public enum NotificationIcon
{
    none = 0,
    gift_ready = 1,
    free_shop_lot_ready = 2,
    retention_3_days = 3,
    retention_7_days = 4,
    small_icon = 5,
}
