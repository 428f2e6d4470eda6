using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Remembers which one-time events have already been recorded on this machine, such as the steps of the first launch.</summary>
internal static class AnalyticsOneTimeEvents
{
    private const string Suffix = "Initializing";

    /// <summary>Marks an event as recorded. Returns false if it has already been recorded on this machine.</summary>
    public static bool Claim(AnalyticsEventType type)
    {
        var preferences = Stage.Current.Platform.Preferences;
        string key = $"analytics.{type.ToString().Replace(Suffix, "").ToSnakeCase()}";
        if (preferences.GetInt(key) == 1) return false;
        preferences.SetInt(key, 1);
        preferences.Flush();
        return true;
    }
}
