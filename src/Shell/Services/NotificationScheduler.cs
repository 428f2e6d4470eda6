using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Shop;

namespace Kelthorn.Services;

/// <summary>Knows for what the player can be called: for what has come since he looked away.</summary>
internal sealed class NotificationScheduler
{
    private readonly Dictionary<NotificationType, int> known = [];

    /// <summary>The player sees the game, so he knows what is there.</summary>
    public void NoteAll()
    {
        foreach (var type in Enum.GetValues<NotificationType>()) known[type] = Count(type);
    }

    /// <summary>Something that wasn't there before; it is only told once.</summary>
    public NotificationParam? FindNew(IReadOnlyCollection<NotificationType> blocked)
    {
        NotificationParam? found = null;
        foreach (var param in SettingsProvider.GetNotificationSettings().NotificationList)
        {
            int now = Count(param.NotifyType), before = known.GetValueOrDefault(param.NotifyType);
            if (found is not null && now > before) continue;        // its turn comes
            known[param.NotifyType] = now;
            if (now > before && !blocked.Contains(param.NotifyType)) found = param;
        }
        return found;
    }

    public static bool IsOutOfDate(NotificationType type) => Count(type) == 0;

    private static int Count(NotificationType type) => type switch
    {
        NotificationType.GiftReady => ProfileManager.Profile.GiftParams.Count(static gift => !gift.IsEmpty && gift.IsStarted && ProfileManager.GetTimeLeft(gift) == TimeSpan.Zero),
        NotificationType.FreeShopLotReady => ShopState.HasFreeLot || ShopState.FindStall(PriceCurrency.Free) is TimedStall { IsResetDue: true } ? 1 : 0,
        _ => 0,                                                     // a closed game calls nobody back
    };
}
