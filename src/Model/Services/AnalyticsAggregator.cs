using System.Globalization;
using Kelthorn.App;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Records analytics events and user properties. Does nothing while no instance exists, so callers don't have to check.</summary>
public sealed partial class AnalyticsAggregator : StrictSingleton<AnalyticsAggregator>, IInitializableSystem, IAnalyticsLogger
{
    private AnalyticsBackendIntegration backend = null!;
    private bool isEnabled = true;

    public string SystemName => "AnalyticsAggregator";

    public bool IsInitialized { get; private set; }

    /// <summary>The backend that records events, or null if nothing may be recorded at the moment.</summary>
    private static AnalyticsBackendIntegration? ActiveBackend => Exists && Instance.isEnabled ? Instance.backend : null;

    /// <summary>Sets whether events and user properties are recorded. By default, they are.</summary>
    public static void SetEnabled(bool enabled)
    {
        if (Exists) Instance.isEnabled = enabled;
    }

    public static void LogEvent(AnalyticsEventType type, params ReadOnlySpan<(string Name, object Value)> parameters) =>
        ActiveBackend?.LogEvent(type, parameters);

    /// <summary>Reports an event that is only recorded once on each machine, such as a step of the first launch.</summary>
    public static void LogOneTimeEvent(AnalyticsEventType type)
    {
        if (ActiveBackend is not null && AnalyticsOneTimeEvents.Claim(type)) LogEvent(type);
    }

    public static void SetUserProperty(AnalyticsUserProperty property, string value) =>
        ActiveBackend?.SetUserProperty(property.ToString().ToSnakeCase(), value);

    /// <summary>Writes an event for the attribution service to the analytics file. The event blacklist doesn't apply.</summary>
    internal static void WriteToFile(string name, IReadOnlyDictionary<string, string> values) => ActiveBackend?.WriteToFile(name, values);

    /// <summary>Records the player's balance of a currency as a user property. Does nothing for other resources.</summary>
    public static void SetResourceUserProperty(ResourceType type, int amount)
    {
        if (type is ResourceType.Coins or ResourceType.Gems or ResourceType.Keys or ResourceType.Dust)
            SetUserProperty(Enum.Parse<AnalyticsUserProperty>($"{type}"), $"{amount}");
    }

    /// <summary>Reports the launch of the game. Errors are logged and don't keep the game from starting.</summary>
    public void Initialize()
    {
        try { ReportLaunch(); }
        catch (Exception error) { GameLogger.LogError(error, LogChannel.Analytics); }
        StartRoutine(Script.RunByConditionRoutine(static () => RemoteConfigManager.Instance.IsInitialized, ApplyBlacklist));
        IsInitialized = true;
    }

    protected override void OnInit()
    {
        Object.MakePersistent();
        backend = new(Stage.Platform.DataFolder);
    }

    protected override void OnLateFrame() => backend.Flush();

    private static void ReportLaunch()
    {
        LogOneTimeEvent(AnalyticsEventType.AnalyticsAggregatorInitializing);
        var record = ProfileManager.Profile.AnalyticsProfile;
        if (record.GameSaveLoaded()) LogEvent(AnalyticsEventType.Install, ("install_count", record.installCount));
        LogEvent(AnalyticsEventType.Launch, ("launch_count", record.launchCount));
        EndAbandonedBattle();
        SendAllUserProperties();
    }

    private void ApplyBlacklist() =>
        backend.Blacklist = RemoteConfigManager.Instance.GetAnalyticsEventBlackList(AnalyticsBackendIntegration.Name) ?? [];

    /// <summary>Ends a duel that was interrupted by closing the game. The player's coins and rating points aren't refunded.</summary>
    private static void EndAbandonedBattle()
    {
        if (!ProfileManager.Profile.BattleInProgress) return;
        ProfileManager.Profile.BattleInProgress = false;
        BattleHandover.WasDuelLeft = true;
        LogFirstRating();
    }

    private static void SendAllUserProperties()
    {
        var profile = ProfileManager.Profile;
        var record = profile.AnalyticsProfile;

        SetUserProperty(AnalyticsUserProperty.CustomerUserID, ProfileManager.GetPlayerId());
        Send(AnalyticsUserProperty.EloNumber, profile.PointsELO);
        Send(AnalyticsUserProperty.PlayerLevel, profile.PlayerLevel);
        Send(AnalyticsUserProperty.StrengthNumber, profile.PlayerStrength);
        Send(AnalyticsUserProperty.EloLevel, profile.EloLevel);
        SetUserProperty(AnalyticsUserProperty.InstallDate, record.AfterInstallLaunchTimeUtc.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        Send(AnalyticsUserProperty.InstallCount, record.installCount);

        foreach (var resource in new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust, ResourceType.Keys })
            SetResourceUserProperty(resource, ProfileManager.GetResource(resource));

        Send(AnalyticsUserProperty.ComplaintsFlag, profile.Complaints[(int)ComplaintType.Flag]);
        Send(AnalyticsUserProperty.ComplaintsName, profile.Complaints[(int)ComplaintType.Nickname]);
        Send(AnalyticsUserProperty.LaunchCount, record.launchCount);
        Send(AnalyticsUserProperty.SessionCount, SessionCounter.Count);

        SetUserProperty(AnalyticsUserProperty.DeviceType, "desktop");
        Send(AnalyticsUserProperty.HpInfo, profile.HealthPoints);
        Send(AnalyticsUserProperty.ShieldInfo, profile.ShieldPoints);
        Send(AnalyticsUserProperty.FlagInfo, profile.FlagExpBonus);
        Send(AnalyticsUserProperty.BowInfo, profile.BowDamage);
        SetUserProperty(AnalyticsUserProperty.AdBlock, MobileAdsInterstitial.IsEnabled ? $"{profile.IsNoInterAds}" : "null");

        var season = BattlePassManager.CurrentSeasonProfile;
        SetUserProperty(AnalyticsUserProperty.BattlePassOwner, $"{season?.IsBattlePassPurchased == true}");
        Send(AnalyticsUserProperty.BpLevel, season?.Level ?? 0);

        static void Send(AnalyticsUserProperty property, float value) => SetUserProperty(property, value.ToString(CultureInfo.InvariantCulture));
    }
}
