namespace Kelthorn.Services;

public enum NotificationChannelId
{
    RewardCooldownChannelID = 0,
    ReminderChannelID = 1,
    NewsChannelID = 2,
}
