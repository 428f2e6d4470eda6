using Kelthorn.Engine;

namespace Kelthorn.Services;

public static class SessionCounter
{
    private const string Key = "session_count";

    /// <summary>The first start of all has come to its end.</summary>
    public static void ReportRegistration() => AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.Registration);

    public static void CountLaunch()
    {
        var preferences = Stage.Current.Platform.Preferences;
        preferences.SetInt(Key, preferences.GetInt(Key) + 1);
        preferences.Flush();
    }
}
