using System.Globalization;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>Remembers when the game was first launched on this machine.</summary>
public static class AppInstallTime
{
    private const string Key = "install_time", Format = "O";

    /// <summary>When the game was first launched on this machine, in UTC. The first read stores the current time.</summary>
    public static DateTime InstallTime
    {
        get
        {
            var preferences = Stage.Current.Platform.Preferences;
            string text = preferences.GetString(Key);
            if (DateTime.TryParseExact(text, Format, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time))
                return time;

            time = TimeManager.UtcNow;
            preferences.SetString(Key, time.ToString(Format, CultureInfo.InvariantCulture));
            preferences.Flush();
            return time;
        }
    }
}
