using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Remembers on this machine which events were reported that count only once, such as the steps of the first start.</summary>
internal static class AnalyticsOneTimeEvents
{
    private const string Ending = "Initializing";

    /// <returns>Whether it is the first time.</returns>
    public static bool Claim(AnalyticsEventType type)
    {
        var preferences = Stage.Current.Platform.Preferences;
        string key = $"analytics.{type.ToString().Replace(Ending, "").ToSnakeCase()}";
        if (preferences.GetInt(key) == 1) return false;
        preferences.SetInt(key, 1);
        preferences.Flush();
        return true;
    }
}
