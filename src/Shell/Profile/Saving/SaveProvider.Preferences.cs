using Kelthorn.Engine;
using Kelthorn.Serialization;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>What belongs to the machine and not to the player's progress: switches, and what was seen already. It reaches the disk with the next save.</summary>
public sealed partial class SaveProvider
{
    private const string Sound = "PlaySound", Music = "PlayMusic", RemoteNotifications = "BlockedRemoteNotificationsKey", Notifications = "BlockedNotificationsListKey",
        BattlePassInfo = "IsShowBpInfoPopup", SeasonIndex = "ViewedSeasonIndex";

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    public static bool IsSoundOn() => Preferences.GetInt(Sound, 1).ToBool();

    public static void SetSoundOn(bool on) => Preferences.SetInt(Sound, on.ToInt());

    public static bool IsMusicOn() => Preferences.GetInt(Music, 1).ToBool();

    public static void SetMusicOn(bool on) => Preferences.SetInt(Music, on.ToInt());

    public static bool IsRemoteNotificationsBlocked() => Preferences.GetInt(RemoteNotifications) == 1;

    public static void SetRemoteNotificationsBlocked(bool blocked) => Preferences.SetInt(RemoteNotifications, blocked.ToInt());

    /// <summary>The kinds that the player doesn't want; none if the list is damaged.</summary>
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

    public static void SaveBlockedNotifications(List<NotificationType> kinds) => Preferences.SetString(Notifications, Convert.ToBase64String(kinds.ToBytes()));

    /// <summary>The player knows what the battle pass is.</summary>
    public static bool IsBpInfoPopupShown() => Preferences.GetInt(BattlePassInfo) == 1;

    public static void SetBpInfoPopupShown(bool shown) => Preferences.SetInt(BattlePassInfo, shown.ToInt());

    /// <summary>The last season of the battle pass that the player has looked at.</summary>
    public static int GetViewedSeasonIndex() => Preferences.GetInt(SeasonIndex);

    public static void SaveViewedSeasonIndex(int index)
    {
        GameLogger.Log($"SaveProvider:: SaveViewedSeasonIndex {index}", LogChannel.Debug);
        Preferences.SetInt(SeasonIndex, index);
    }

    public static void FlushPrefs() => Preferences.Flush();
}
