using Kelthorn.Engine;
using Kelthorn.Serialization;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Preferences of this machine, such as switches and which popups the player has seen. They aren't part of the profile, and are written to
/// disk with the next save.
/// </summary>
public sealed partial class SaveProvider
{
    private const string Sound = "PlaySound";
    private const string Music = "PlayMusic";
    private const string RemoteNotifications = "BlockedRemoteNotificationsKey";
    private const string Notifications = "BlockedNotificationsListKey";
    private const string BattlePassInfo = "IsShowBpInfoPopup";
    private const string SeasonIndex = "ViewedSeasonIndex";

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    public static bool IsSoundOn() => Preferences.GetInt(Sound, 1).ToBool();

    public static void SetSoundOn(bool on) => Preferences.SetInt(Sound, on.ToInt());

    public static bool IsMusicOn() => Preferences.GetInt(Music, 1).ToBool();

    public static void SetMusicOn(bool on) => Preferences.SetInt(Music, on.ToInt());

    public static bool IsRemoteNotificationsBlocked() => Preferences.GetInt(RemoteNotifications) == 1;

    public static void SetRemoteNotificationsBlocked(bool blocked) => Preferences.SetInt(RemoteNotifications, blocked.ToInt());

    /// <summary>
    /// Returns the types of notification that the player has turned off. If the saved list is damaged, returns an empty one.
    /// </summary>
    public static List<NotificationType> LoadBlockedNotifications()
    {
        string text = Preferences.GetString(Notifications);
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
        Preferences.SetString(Notifications, Convert.ToBase64String(kinds.ToBytes()));

    /// <summary>Whether the player has seen the popup that explains the battle pass.</summary>
    public static bool IsBpInfoPopupShown() => Preferences.GetInt(BattlePassInfo) == 1;

    public static void SetBpInfoPopupShown(bool shown) => Preferences.SetInt(BattlePassInfo, shown.ToInt());

    /// <summary>Returns the number of the last battle pass season whose film was played on this machine.</summary>
    public static int GetViewedSeasonIndex() => Preferences.GetInt(SeasonIndex);

    public static void SaveViewedSeasonIndex(int index)
    {
        GameLogger.Log($"SaveProvider:: SaveViewedSeasonIndex {index}", LogChannel.Debug);
        Preferences.SetInt(SeasonIndex, index);
    }

    public static void FlushPrefs() => Preferences.Flush();
}
