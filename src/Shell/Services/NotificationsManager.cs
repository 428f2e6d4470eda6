using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Shows a desktop notification when a gift or a free shop item becomes available while the player is using another program. Only one
/// notification is visible at a time. It disappears when the player returns to the game or when nothing is available any
/// more.
/// </summary>
public sealed class NotificationsManager : StrictSingleton<NotificationsManager>, IInitializableSystem
{
    /// <summary>Interval between checks for new notifications, in seconds.</summary>
    private const float CheckInterval = 0.5f;

    /// <summary>Minimum time before a notification is replaced by the next one, in seconds.</summary>
    private const float MinShownSeconds = 10;

    private readonly NotificationScheduler scheduler = new();
    private List<NotificationType> blocked = [];

    /// <summary>The notification that is currently shown. Number is the notification's ID, or 0 if there is none.</summary>
    private (uint Number, NotificationType Type, bool IsTrial) shownNotification;

    /// <summary>Earliest time at which the next notification can be shown, as a value of <see cref="Time.UnscaledNow"/>.</summary>
    private double nextNotificationTime;

    public string SystemName => "NotificationsManager";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the system can show notifications and the player has allowed them.</summary>
    public static bool IsAvailable => Stage.Current.Platform.Notifications.IsAvailable;

    /// <summary>Notification types that the player has turned off.</summary>
    public IReadOnlyList<NotificationType> BlockedTypes => blocked;

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.NotificationsManagerInitializing);
        blocked = SaveProvider.LoadBlockedNotifications();

        var notices = Stage.Platform.Notifications;
        Listen(() => notices.Clicked += OnClicked, () => notices.Clicked -= OnClicked);
        StartRoutine(Watch());
        IsInitialized = true;
    }

    public void BlockTypes(IEnumerable<NotificationType> types)
    {
        blocked = [.. blocked.Union(types)];
        SaveProvider.SaveBlockedNotifications(blocked);
        if (blocked.Contains(shownNotification.Type)) RemoveNotification();
    }

    public void UnblockTypes(IEnumerable<NotificationType> types)
    {
        blocked = [.. blocked.Except(types)];
        SaveProvider.SaveBlockedNotifications(blocked);
    }

    /// <summary>Shows a notification in place of the current one.</summary>
    /// <param name="notification">The notification to show.</param>
    /// <param name="isTrial">
    /// Whether this is a test. A test notification stays until the player clicks on it or another one replaces it.
    /// </param>
    public void ShowNotification(NotificationParam notification, bool isTrial = false)
    {
        RemoveNotification();
        string title = Localization.Get(notification.TitleLocalizeID);
        string body = Localization.Get(notification.BodyLocalizeID);
        shownNotification = (Stage.Platform.Notifications.Show(title, body), notification.NotifyType, isTrial);
        nextNotificationTime = Time.UnscaledNow + MinShownSeconds;
        GameLogger.Log($"Notification {shownNotification.Number}, title: {title}, body: {body}", LogChannel.Notification);
    }

    protected override void OnInit() => Object.MakePersistent();

    /// <summary>Shows new notifications while the player is using another program, and removes those that are no longer needed.</summary>
    private IEnumerator Watch()
    {
        while (!AppState.IsGameStarted) yield return Wait.RealSeconds(CheckInterval);

        while (true)
        {
            if (Stage.Platform.HasFocus)
            {
                if (!shownNotification.IsTrial) RemoveNotification();
                scheduler.MarkAllKnown();
            }
            else if (shownNotification is { Number: not 0, IsTrial: false } && NotificationScheduler.IsOutOfDate(shownNotification.Type))
            {
                RemoveNotification();
            }
            else if (Time.UnscaledNow >= nextNotificationTime && scheduler.FindNew(blocked) is { } newNotification && IsAvailable)
            {
                ShowNotification(newNotification);
            }

            yield return Wait.RealSeconds(CheckInterval);
        }
    }

    private void OnClicked(uint number)
    {
        if (number != shownNotification.Number) return;
        AnalyticsAggregator.LogPushOpen();
        RemoveNotification();
        Stage.Platform.BringToFront();
    }

    private void RemoveNotification()
    {
        if (shownNotification.Number != 0) Stage.Platform.Notifications.Remove(shownNotification.Number);
        shownNotification = default;
    }
}
