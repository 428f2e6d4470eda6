using Kelthorn.Engine;

namespace Kelthorn.Services;

public static class SessionCounter
{
    private const string Key = "session_count";

    public static int Count => Stage.Current.Platform.Preferences.GetInt(Key);

    public static void CountLaunch()
    {
        var preferences = Stage.Current.Platform.Preferences;
        preferences.SetInt(Key, preferences.GetInt(Key) + 1);
        preferences.Flush();
    }
}
