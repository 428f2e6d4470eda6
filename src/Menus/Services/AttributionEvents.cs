using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common.Async;

namespace Kelthorn.Services;

/// <summary>What the <see cref="AttributionService"/> is told, and when. Remote config can forbid each by its name.</summary>
public sealed class AttributionEvents
{
    private const string Backend = "attribution", RegistrationSent = "analytics.registration_event_sent";

    /// <summary>Battles after which it is told that a player is still there.</summary>
    private static readonly int[] milestones = [5, 10, 20, 40, 60];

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

    /// <summary>Once on each machine, when the game has started for the first time.</summary>
    public void SendRegistration()
    {
        var preferences = Stage.Current.Platform.Preferences;
        if (preferences.GetInt(RegistrationSent) == 1) return;
        preferences.SetInt(RegistrationSent, 1);
        preferences.Flush();
        AnalyticsAggregator.LogEvent(AnalyticsEventType.Registration);
        Send("af_registration");
    }

    public void SendLaunch() => Send("af_launch", ("launch_count", $"{ProfileManager.Profile.AnalyticsProfile.launchCount}"));

    private void OnRoundStarted() => Send("af_battle_start");

    /// <summary>Only battles with something at stake count, and they are booked by others who hear of the winner, too.</summary>
    private void OnWinnerDeclared(Archer _)
    {
        bool counts = RoundController.I.IsVersusBattle;
        Tasks.RunNextFrame(() =>
        {
            Send("af_battle_finish");
            int played = ProfileManager.Profile.NumOfPlayedBattles;
            if (counts && milestones.Contains(played)) Send($"af_completed_battles_{played}");
        });
    }

    private void OnRewardedShown(AdPlacement placement) => Send("af_ad_reward_view", ("placement_id", $"{placement}"));

    private void Send(string name, params ReadOnlySpan<(string Name, string Value)> values)
    {
        if (RemoteConfigManager.Instance.GetAnalyticsEventBlackList(Backend)?.Contains(name) != true) service.SendEvent(name, values);
    }
}
