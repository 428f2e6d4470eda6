using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common.Async;

namespace Kelthorn.Services;

/// <summary>Reports game events to the <see cref="AttributionService"/>. The remote config can block individual events by name.</summary>
public sealed class AttributionEvents
{
    private const string BackendName = "attribution";
    private const string RegistrationSentKey = "analytics.registration_event_sent";

    /// <summary>Battle counts at which an event is sent, to measure how long players keep playing.</summary>
    private static readonly int[] battleMilestones = [5, 10, 20, 40, 60];

    private readonly AttributionService service;

    internal AttributionEvents(AttributionService service)
    {
        this.service = service;
        var adverts = MobileAdsManager.Instance;
        service.Listen(() => adverts.RewardedUnit.Shown += OnRewardedShown, () => adverts.RewardedUnit.Shown -= OnRewardedShown);
        service.Listen(() => adverts.RevenueReceived += service.ReportAdRevenue, () => adverts.RevenueReceived -= service.ReportAdRevenue);
        service.Listen(() => RoundController.RoundStarted += OnRoundStarted, () => RoundController.RoundStarted -= OnRoundStarted);
        service.Listen(() => RoundController.WinnerDeclared += OnWinnerDeclared, () => RoundController.WinnerDeclared -= OnWinnerDeclared);
    }

    /// <summary>Reports the first launch of the game on this machine. Does nothing if it has already been reported.</summary>
    public void SendRegistration()
    {
        var preferences = Stage.Current.Platform.Preferences;
        if (preferences.GetInt(RegistrationSentKey) == 1) return;
        preferences.SetInt(RegistrationSentKey, 1);
        preferences.Flush();
        AnalyticsAggregator.LogEvent(AnalyticsEventType.Registration);
        Send("af_registration");
    }

    public void SendLaunch() => Send("af_launch", ("launch_count", $"{ProfileManager.Profile.AnalyticsProfile.launchCount}"));

    private void OnRoundStarted() => Send("af_battle_start");

    /// <summary>
    /// Reports the end of a battle. If coins and rating were at stake, also reports the player's battle count when it reaches a milestone.
    /// Waits one frame, because other listeners of the same event update that count.
    /// </summary>
    private void OnWinnerDeclared(Archer _)
    {
        bool counts = RoundController.I.IsVersusBattle;
        Tasks.RunNextFrame(() =>
        {
            Send("af_battle_finish");
            int played = ProfileManager.Profile.NumOfPlayedBattles;
            if (counts && battleMilestones.Contains(played)) Send($"af_completed_battles_{played}");
        });
    }

    private void OnRewardedShown(AdPlacement placement) => Send("af_ad_reward_view", ("placement_id", $"{placement}"));

    private void Send(string name, params ReadOnlySpan<(string Name, string Value)> values)
    {
        bool isBlocked = RemoteConfigManager.Instance.GetAnalyticsEventBlackList(BackendName)?.Contains(name) == true;
        if (!isBlocked) service.SendEvent(name, values);
    }
}
