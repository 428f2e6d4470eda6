using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Shows a desktop notification when a gift is ready or the shop has something free while the player is using another program. There is
/// only one notification at a time. It disappears when the player returns or when it is out of date.
/// </summary>
public sealed class NotificationsManager : StrictSingleton<NotificationsManager>, IInitializableSystem
{
    /// <summary>Time between two checks for new notifications, in seconds.</summary>
    private const float Period = 0.5f;

    /// <summary>Minimum time before a notification is replaced by the next one, in seconds.</summary>
    private const float MinShownSeconds = 10;

    private readonly NotificationScheduler scheduler = new();
    private List<NotificationType> blocked = [];

    /// <summary>The notification that is currently shown. Its number is 0 if there is none.</summary>
    private (uint Number, NotificationType Type, bool IsTrial) call;

    /// <summary>Earliest time at which the next notification can be shown.</summary>
    private double nextCall;

    public string SystemName => "NotificationsManager";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the system can show notifications and the player has allowed them.</summary>
    public static bool IsAvailable => Stage.Current.Platform.Notices.IsAvailable;

    /// <summary>Notification types that the player has turned off.</summary>
    public IReadOnlyList<NotificationType> BlockedTypes => blocked;

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.NotificationsManagerInitializing);
        blocked = SaveProvider.LoadBlockedNotifications();

        var notices = Stage.Platform.Notices;
        Listen(() => notices.Clicked += OnClicked, () => notices.Clicked -= OnClicked);
        StartRoutine(Watch());
        IsInitialized = true;
    }

    public void BlockTypes(IEnumerable<NotificationType> types)
    {
        blocked = [.. blocked.Union(types)];
        SaveProvider.SaveBlockedNotifications(blocked);
        if (blocked.Contains(call.Type)) TakeBack();
    }

    public void UnblockTypes(IEnumerable<NotificationType> types)
    {
        blocked = [.. blocked.Except(types)];
        SaveProvider.SaveBlockedNotifications(blocked);
    }

    /// <summary>Shows a notification in place of the current one.</summary>
    /// <param name="about">The notification to show.</param>
    /// <param name="isTrial">
    /// Whether this is a test. A test notification stays until the player clicks on it or another one replaces it.
    /// </param>
    public void Call(NotificationParam about, bool isTrial = false)
    {
        TakeBack();
        string title = Localization.Get(about.TitleLocalizeID);
        string body = Localization.Get(about.BodyLocalizeID);
        call = (Stage.Platform.Notices.Show(title, body), about.NotifyType, isTrial);
        nextCall = Time.UnscaledNow + MinShownSeconds;
        GameLogger.Log($"Notification {call.Number}, title: {title}, body: {body}", LogChannel.Notification);
    }

    protected override void OnInit() => Object.Keep();

    /// <summary>Shows new notifications while the player is using another program, and removes those that are no longer needed.</summary>
    private IEnumerator Watch()
    {
        while (!AppState.IsGameStarted) yield return Wait.RealSeconds(Period);
        while (true)
        {
            if (Stage.Platform.IsInFront)
            {
                if (!call.IsTrial) TakeBack();
                scheduler.NoteAll();
            }
            else if (call is { Number: not 0, IsTrial: false } && NotificationScheduler.IsOutOfDate(call.Type))
            {
                TakeBack();
            }
            else if (Time.UnscaledNow >= nextCall && scheduler.FindNew(blocked) is { } news && IsAvailable)
            {
                Call(news);
            }
            yield return Wait.RealSeconds(Period);
        }
    }

    private void OnClicked(uint number)
    {
        if (number != call.Number) return;
        AnalyticsAggregator.LogPushOpen();
        TakeBack();
        Stage.Platform.ComeForward();
    }

    private void TakeBack()
    {
        if (call.Number != 0) Stage.Platform.Notices.Remove(call.Number);
        call = default;
    }
}
