using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Calls the player while he has another program before him: a parcel is open, or the shop has something free. One call at a time; it goes when he is back, and
/// when what it tells of is gone.
/// </summary>
public sealed class NotificationsManager : StrictSingleton<NotificationsManager>, IInitializableSystem
{
    private const float Period = 0.5f;

    /// <summary>Seconds for which a call isn't replaced by the next.</summary>
    private const float MinShownSeconds = 10;

    private readonly NotificationScheduler scheduler = new();
    private List<NotificationType> blocked = [];
    private (uint Number, NotificationType Type, bool IsTrial) call;
    private double nextCall;

    public string SystemName => "NotificationsManager";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether anybody would show a call.</summary>
    public static bool IsAvailable => Stage.Current.Platform.Notices.IsAvailable;

    /// <summary>Of what the player doesn't want to hear.</summary>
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

    /// <summary>A newer one takes the place of the one that is there.</summary>
    /// <param name="about">What the player is called for.</param>
    /// <param name="isTrial">It stays until it is clicked, whether it is true or not.</param>
    public void Call(NotificationParam about, bool isTrial = false)
    {
        TakeBack();
        string title = Localization.Get(about.TitleLocalizeID), body = Localization.Get(about.BodyLocalizeID);
        call = (Stage.Platform.Notices.Show(title, body), about.NotifyType, isTrial);
        nextCall = Time.UnscaledNow + MinShownSeconds;
        GameLogger.Log($"Call {call.Number}, title: {title}, body: {body}", LogChannel.Notification);
    }

    protected override void OnInit() => Object.Keep();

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
            else if (call is { Number: not 0, IsTrial: false } && NotificationScheduler.IsOutOfDate(call.Type)) TakeBack();
            else if (Time.UnscaledNow >= nextCall && scheduler.FindNew(blocked) is { } news && IsAvailable) Call(news);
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
