using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Applies the look of the seasonal event that is active when the game starts.</summary>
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
        {
            GameLogger.LogError(
                $"ValidationError: event {it.NameEvent} with environmentName {it.EnvironmentName} is not found in EnvironmentManager", LogChannel.Environment);
        }
        if (FindEnvironment(EnvironmentManager.Now) is { } running) EnvironmentManager.Instance.Apply(running);

        LifecycleLog.Trace(LifecycleStage.EndInit, Label, "Setup");
        GameLogger.Log("Event Manager Initialized", LogChannel.Debug);
        IsInitialized = true;
    }

    /// <summary>Returns the look of the first seasonal event that is active at the given time, or null if there is none.</summary>
    internal static EnvironmentConfig? FindEnvironment(DateTime time)
    {
        var running = Events.FirstOrDefault(it => it.Dates is { } dates && dates.Contains(time));
        return running is null ? null : EnvironmentManager.GetEnvironmentConfig(running.EnvironmentName);
    }

    protected override void OnInit() => Object.MakePersistent();
}
