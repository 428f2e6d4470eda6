using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Services;

public sealed record NotificationSettings : SettingsRecord
{
    [JsonPropertyName("_notificationParam")] public required IReadOnlyList<NotificationParam> NotificationList { get; init; }
}

public sealed record NotificationParam
{
    public required NotificationType NotifyType { get; init; }
    [JsonPropertyName("titleLocalizeID"), TextKey] public required string TitleLocalizeID { get; init; }
    [JsonPropertyName("bodyLocalizeID"), TextKey] public required string BodyLocalizeID { get; init; }
    [JsonPropertyName("channel")] public required NotificationChannelId Channel { get; init; }
    [JsonPropertyName("smallIcon")] public required NotificationIcon SmallIcon { get; init; }
    [JsonPropertyName("largeIcon")] public required NotificationIcon LargeIcon { get; init; }

    [JsonIgnore] public string ChannelID => Channel.ToString();

    [JsonIgnore] public string SmallIconID => SmallIcon.ToString();

    [JsonIgnore] public string LargeIconID => LargeIcon.ToString();
}
