using Kelthorn.Engine;
using Kelthorn.Serialization;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Provides access to preferences stored on this machine, such as whether sound is on and which popups the player has seen. They aren't
/// part of the profile, and are written to disk with the next save.
/// </summary>
public sealed partial class SaveProvider
{
    private const string SoundKey = "PlaySound";
    private const string MusicKey = "PlayMusic";
    private const string RemoteNotificationsKey = "BlockedRemoteNotificationsKey";
    private const string NotificationsKey = "BlockedNotificationsListKey";
    private const string BattlePassInfoKey = "IsShowBpInfoPopup";
    private const string SeasonIndexKey = "ViewedSeasonIndex";

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    public static bool IsSoundOn() => Preferences.GetInt(SoundKey, 1).ToBool();

    public static void SetSoundOn(bool on) => Preferences.SetInt(SoundKey, on.ToInt());

    public static bool IsMusicOn() => Preferences.GetInt(MusicKey, 1).ToBool();

    public static void SetMusicOn(bool on) => Preferences.SetInt(MusicKey, on.ToInt());

    public static bool IsRemoteNotificationsBlocked() => Preferences.GetInt(RemoteNotificationsKey) == 1;

    public static void SetRemoteNotificationsBlocked(bool blocked) => Preferences.SetInt(RemoteNotificationsKey, blocked.ToInt());

    /// <summary>Returns the notification types that the player has turned off, or an empty list if the saved data is damaged.</summary>
    public static List<NotificationType> LoadBlockedNotifications()
    {
        string text = Preferences.GetString(NotificationsKey);
        if (text == "") return [];
        try
        {
            return Convert.FromBase64String(text).FromBytes<List<NotificationType>>();
        }
        catch (Exception error) when (error is FormatException or BadRecordException)
        {
            GameLogger.LogError(error, LogChannel.Notification);
            return [];
        }
    }

    public static void SaveBlockedNotifications(List<NotificationType> kinds) =>
        Preferences.SetString(NotificationsKey, Convert.ToBase64String(kinds.ToBytes()));

    /// <summary>Whether the player has already seen the popup that explains the battle pass.</summary>
    public static bool IsBpInfoPopupShown() => Preferences.GetInt(BattlePassInfoKey) == 1;

    public static void SetBpInfoPopupShown(bool shown) => Preferences.SetInt(BattlePassInfoKey, shown.ToInt());

    /// <summary>
    /// Returns the number of the most recent battle pass season whose cutscene was played on this machine, or 0 if there is none.
    /// </summary>
    public static int GetViewedSeasonIndex() => Preferences.GetInt(SeasonIndexKey);

    public static void SaveViewedSeasonIndex(int index)
    {
        GameLogger.Log($"SaveProvider:: SaveViewedSeasonIndex {index}", LogChannel.Debug);
        Preferences.SetInt(SeasonIndexKey, index);
    }

    public static void FlushPrefs() => Preferences.Flush();
}
