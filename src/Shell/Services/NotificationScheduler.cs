using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Shop;

namespace Kelthorn.Services;

/// <summary>Finds gifts and free shop items that have become available since the player last looked at the game.</summary>
internal sealed class NotificationScheduler
{
    /// <summary>Number of available gifts and free shop items that the player already knows about, keyed by notification type.</summary>
    private readonly Dictionary<NotificationType, int> knownCounts = [];

    /// <summary>
    /// Marks all available gifts and free shop items as known, so that they aren't announced. Call this while the player is looking at the
    /// game.
    /// </summary>
    public void MarkAllKnown()
    {
        foreach (var type in Enum.GetValues<NotificationType>()) knownCounts[type] = CountAvailable(type);
    }

    /// <summary>
    /// Returns a notification for a new gift or free shop item, or null if there is none. Each gift or item is only announced once.
    /// </summary>
    /// <param name="blocked">Notification types that the player has turned off.</param>
    public NotificationParam? FindNew(IReadOnlyCollection<NotificationType> blocked)
    {
        NotificationParam? found = null;
        foreach (var param in SettingsProvider.GetNotificationSettings().NotificationList)
        {
            int count = CountAvailable(param.NotifyType);
            bool isNew = count > knownCounts.GetValueOrDefault(param.NotifyType);
            if (found is not null && isNew) continue;       // announced by a later call

            knownCounts[param.NotifyType] = count;
            if (isNew && !blocked.Contains(param.NotifyType)) found = param;
        }
        return found;
    }

    /// <summary>Returns whether a notification of this type is out of date, because nothing is available any more.</summary>
    public static bool IsOutOfDate(NotificationType type) => CountAvailable(type) == 0;

    /// <summary>Returns the number of gifts or free shop items that a notification of this type could announce.</summary>
    private static int CountAvailable(NotificationType type) => type switch
    {
        NotificationType.GiftReady => ProfileManager.Profile.GiftParams.Count(
            static gift => !gift.IsEmpty && gift.IsStarted && ProfileManager.GetTimeLeft(gift) == TimeSpan.Zero),
        NotificationType.FreeShopLotReady =>
            ShopState.HasFreeLot || ShopState.FindStall(PriceCurrency.Free) is TimedStall { IsResetDue: true } ? 1 : 0,
        _ => 0,                                             // a closed game can't remind the player to return
    };
}
