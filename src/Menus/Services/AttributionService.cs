using Kelthorn.App;
using Kelthorn.Profile;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Services;

/// <summary>
/// Tells an <see cref="IAttributionClient"/> the few things that show whether players who came one way or another stay: <see cref="AttributionEvents"/> knows when. What
/// is told before the client runs follows in its turn.
/// </summary>
public sealed class AttributionService : StrictSingleton<AttributionService>, IInitializableSystem
{
    private const string Currency = "USD";

    private bool isClientInitialized;

    /// <summary>The one that is used from the next start on.</summary>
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
        var told = new Dictionary<string, string>();
        foreach (var (key, value) in values) told[key] = value;
        GameLogger.Log($"{name} {string.Join(", ", told.Select(static pair => $"{pair.Key}: {pair.Value}"))}", LogChannel.Attribution);
        Tasks.RunByCondition(() => isClientInitialized, () => Try(() => Client.SendEvent(name, told)));
    }

    public void ReportAdRevenue(AdPlacement placement, string network, string adUnitId, double revenue) => Try(
        () => Client.ReportAdRevenue(network, revenue, Currency, new Dictionary<string, string> { ["AdUnitID"] = adUnitId, ["placement"] = $"{placement}" }));

    protected override void OnInit() => Object.Keep();

    /// <summary>No report keeps the game from going on.</summary>
    private static void Try(Action tell)
    {
        try { tell(); }
        catch (Exception error) { GameLogger.LogError($"Send event error; {error.Message}", LogChannel.Attribution); }
    }
}
