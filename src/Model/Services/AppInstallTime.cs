using System.Globalization;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>Since when the game is on this machine: its first start counts, in universal time.</summary>
public static class AppInstallTime
{
    private const string Key = "install_time", Format = "O";

    public static DateTime InstallTime
    {
        get
        {
            var preferences = Stage.Current.Platform.Preferences;
            if (DateTime.TryParseExact(preferences.GetString(Key), Format, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)) return time;
            time = TimeManager.UtcNow;
            preferences.SetString(Key, time.ToString(Format, CultureInfo.InvariantCulture));
            preferences.Flush();
            return time;
        }
    }
}
