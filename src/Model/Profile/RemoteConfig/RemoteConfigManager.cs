using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Provides settings that can be changed remotely, without releasing a new version of the game. They are loaded once after start-up, from
/// the file or URL in <see cref="ClientSettings.RemoteConfig"/>. Until then, and for settings that the file doesn't contain, the defaults
/// apply.
/// </summary>
public sealed class RemoteConfigManager : StrictSingleton<RemoteConfigManager>, IInitializableSystem, IRemoteConfigLogger, IAnalyticsLogger
{
    /// <summary>Maximum size of a download, in bytes.</summary>
    private const int MaxBytes = 1024 * 1024;

    /// <summary>Names of the analytics backends, as used in the remote config file.</summary>
    public static readonly IReadOnlyList<string> AnalyticsBackends = ["analytics", "attribution"];

    private static readonly Dictionary<RemoteConfigKey, object> defaults = new()
    {
        [RemoteConfigKey.PayabilityCheckOfferVersion] = 1,
        [RemoteConfigKey.VersusScreenExtraRewardButtonVersion] = 1,
        [RemoteConfigKey.NoAdsOfferVariant] = 1,
        [RemoteConfigKey.NoAdsOfferPrice] = 0,
        [RemoteConfigKey.InterstitialMaxViews] = 0,
        [RemoteConfigKey.MainMenuQuestButtonPosition] = 1,
        [RemoteConfigKey.MainMenuAdsRewardButtonPosition] = 2,
        [RemoteConfigKey.MainMenuRoyalChesButtonPosition] = 3,
        [RemoteConfigKey.MainMenuDailyButtonPosition] = 4,
        [RemoteConfigKey.MainMenuShopButtonPosition] = 5,
        [RemoteConfigKey.MainMenuChestsButtonPosition] = 6,
        [RemoteConfigKey.MainMenuOffersButtonPosition] = 0,
        [RemoteConfigKey.VisualMenuButtonVariant] = 0,
        [RemoteConfigKey.AdsRewardMenuButtonAppearance] = 0,
        [RemoteConfigKey.PayabilityCheckBattlePassVersion] = 0,
        [RemoteConfigKey.AnalyticsConfig] = "",
        [RemoteConfigKey.IsBotOnlyMultiplayer] = false,
    };

    private JsonObject? remoteValues;
    private AnalyticsRemoteConfig? analyticsConfig;

    public string SystemName => "RemoteConfigManager";

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.RemoteConfigManagerInitializing);
        string source = ClientSettings.Current.RemoteConfig;
        if (source == "") IsInitialized = true;
        else StartRoutine(Fetch(source));
    }

    public int GetInt(RemoteConfigKey key) => Get<int>(key);

    public bool GetBool(RemoteConfigKey key) => Get<bool>(key);

    public string? GetString(RemoteConfigKey key) => Get<string>(key);

    /// <summary>
    /// Returns the lower-case names of the events that must not be sent to an analytics backend, or null if the backend has no blacklist.
    /// </summary>
    public string[]? GetAnalyticsEventBlackList(string backendName)
    {
        analyticsConfig ??= LoadAnalyticsConfig();
        var metric = analyticsConfig?.analytics?.FirstOrDefault(metric => string.Equals(metric.name, backendName, StringComparison.OrdinalIgnoreCase));
        return metric?.blacklist?.Select(name => name.ToLowerInvariant()).ToArray();
    }

    protected override void OnInit() => Object.MakePersistent();

    private IEnumerator Fetch(string source)
    {
        this.LogRemoteConfig("Fetching remote config (default throttling)...");
        string folder = Stage.Platform.DataFolder;
        var reading = Task.Run(() => Read(source, folder));

        while (!reading.IsCompleted) yield return null;
        if (reading.IsCompletedSuccessfully)
        {
            remoteValues = reading.Result;
            this.LogRemoteConfig("---RemoteConfig: RemoteConfig was activated");
        }
        else
        {
            this.LogRemoteConfigError($"---RemoteConfig: Fetch failed with error: {reading.Exception?.InnerException?.Message}");
        }
        IsInitialized = true;
    }

    /// <summary>Reads the remote settings from a URL or a file. Relative paths are resolved against the data folder.</summary>
    private static async Task<JsonObject> Read(string source, string dataFolder)
    {
        byte[] json;
        if (Uri.TryCreate(source, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
        {
            using var web = new HttpClient { MaxResponseContentBufferSize = MaxBytes };
            json = await web.GetByteArrayAsync(address);
        }
        else json = await File.ReadAllBytesAsync(Path.Combine(dataFolder, source));
        return FlatJson.Read(json);
    }

    /// <summary>Returns the remote value of a setting, or its default if there is no remote value of this type.</summary>
    private T? Get<T>(RemoteConfigKey key)
    {
        if (!IsInitialized) this.LogRemoteConfig("---RemoteConfig: Trying to get value before initialization");
        if (remoteValues?[key.ToString()] is JsonValue value && value.TryGetValue(out T? changed))
        {
            this.LogRemoteConfig($"---RemoteConfig: {key} value is {changed} source is: remote");
            return changed;
        }

        var fallback = defaults.TryGetValue(key, out object? defaultValue) ? (T)defaultValue : default;
        this.LogRemoteConfig($"---RemoteConfig: {key} value replaced by default {fallback}");
        return fallback;
    }

    private AnalyticsRemoteConfig? LoadAnalyticsConfig()
    {
        string? text = GetString(RemoteConfigKey.AnalyticsConfig);
        if (string.IsNullOrEmpty(text))
        {
            this.LogAnalytics("Empty analytics remote config", LogLevel.Warning);
            return null;
        }

        try
        {
            var config = JsonSerializer.Deserialize<AnalyticsRemoteConfig>(text);
            foreach (var metric in config?.analytics ?? []) Validate(metric);
            return config;
        }
        catch (JsonException)
        {
            this.LogAnalytics("Invalid remote config format", LogLevel.Warning);
            return null;
        }
    }

    private void Validate(AnalyticsMetric metric)
    {
        if (!AnalyticsBackends.ContainsIgnoreCase(metric.name ?? ""))
            this.LogAnalytics($"Does not exists metric name in application: {metric.name}", LogLevel.Warning);
        else if (metric.blacklist is null)
            this.LogAnalytics($"Invalid {metric.name} metric blacklist", LogLevel.Warning);
    }
}
