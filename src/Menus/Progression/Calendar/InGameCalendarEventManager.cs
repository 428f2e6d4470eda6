using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Dresses the game for the event that runs on the day on which it is started.</summary>
public sealed class InGameCalendarEventManager : StrictSingleton<InGameCalendarEventManager>, IInitializableSystem
{
    private const string Label = "EventManager";

    public string SystemName => "InGameCalendarEventManager";

    public bool IsInitialized { get; private set; }

    private static IReadOnlyList<InGameEventConfig> Events => SettingsProvider.GetInGameEventSettings().Events;

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.InGameEventManagerInitializing);
        LifecycleLog.Trace(LifecycleStage.BeginInit, Label, "Setup");
        foreach (var it in Events.Where(static it => EnvironmentManager.GetEnvironmentConfig(it.EnvironmentName) is null))
            GameLogger.LogError($"ValidationError: event {it.NameEvent} with environmentName {it.EnvironmentName} is not found in EnvironmentManager", LogChannel.Environment);
        if (FindEvent(EnvironmentManager.Now) is { } running) EnvironmentManager.Instance.Apply(running);
        LifecycleLog.Trace(LifecycleStage.EndInit, Label, "Setup");
        GameLogger.Log("Event Manager Initialized", LogChannel.Debug);
        IsInitialized = true;
    }

    /// <summary>The look of the first event that runs then, if there is one.</summary>
    internal static EnvironmentConfig? FindEvent(DateTime time) =>
        Events.FirstOrDefault(it => it.Dates is { } dates && dates.Contains(time)) is { } running ? EnvironmentManager.GetEnvironmentConfig(running.EnvironmentName) : null;

    protected override void OnInit() => Object.Keep();
}
