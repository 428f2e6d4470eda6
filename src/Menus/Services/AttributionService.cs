using Kelthorn.App;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Services;

/// <summary>
/// Sends events to an attribution service, which compares how long players from different sources keep playing. Events are queued until the
/// <see cref="IAttributionClient"/> is initialised. <see cref="AttributionEvents"/> decides when to send them.
/// </summary>
public sealed class AttributionService : StrictSingleton<AttributionService>, IInitializableSystem
{
    private const string Currency = "USD";

    private bool isClientInitialized;

    /// <summary>
    /// Creates the <see cref="IAttributionClient"/>. Called only once, when the service is created, so set this before the game starts.
    /// </summary>
    public static Func<IAttributionClient> CreateClient { get; set; } = static () => new AttributionLog();

    public string SystemName => nameof(AttributionService);

    public bool IsInitialized { get; private set; }

    public AttributionEvents Events { get; private set; } = null!;

    private IAttributionClient Client { get; } = CreateClient();

    public void Initialize()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, SystemName, nameof(Initialize));
        Events = new(this);
        try
        {
            Client.Initialize(ClientSettings.Current.AttributionKey, ClientSettings.Current.StoreId);
            isClientInitialized = true;
            Client.Start();
            Client.StartAdRevenue();
        }
        catch (Exception error) { GameLogger.LogError(error, LogChannel.Attribution); }

        Events.SendLaunch();
        IsInitialized = true;
        LifecycleLog.Trace(LifecycleStage.EndInit, SystemName, nameof(Initialize));
    }

    public void SendEvent(string name, params ReadOnlySpan<(string Name, string Value)> values)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var (key, value) in values) parameters[key] = value;
        GameLogger.Log($"{name} {string.Join(", ", parameters.Select(static pair => $"{pair.Key}: {pair.Value}"))}", LogChannel.Attribution);
        Tasks.RunByCondition(() => isClientInitialized, () => Try(() => Client.SendEvent(name, parameters)));
    }

    public void ReportAdRevenue(AdPlacement placement, string network, string adUnitId, double revenue) => Try(
        () => Client.ReportAdRevenue(network, revenue, Currency, new Dictionary<string, string> { ["AdUnitID"] = adUnitId, ["placement"] = $"{placement}" }));

    protected override void OnInit() => Object.MakePersistent();

    /// <summary>Runs an action and logs any exception, so that a failed report doesn't stop the game.</summary>
    private static void Try(Action report)
    {
        try { report(); }
        catch (Exception error) { GameLogger.LogError($"Send event error; {error.Message}", LogChannel.Attribution); }
    }
}
