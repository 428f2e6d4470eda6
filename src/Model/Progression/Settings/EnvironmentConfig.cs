using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>How the game is dressed for a time of the year.</summary>
public sealed record EnvironmentConfig
{
    [JsonPropertyName("id")] public required string Id { get; init; }

    [JsonPropertyName("backgroundImageCamp")] public required CampLook BackgroundImageCamp { get; init; }

    [JsonPropertyName("mainMenuAudioClip")] public required string MainMenuAudioClip { get; init; }

    [JsonPropertyName("freeRewardPopup")] public FreeReward? FreeRewardPopup { get; init; }

    [JsonPropertyName("otherEventObjects")] public required IReadOnlyList<EnvironmentObjectConfig> OtherEventObjects { get; init; }

    /// <summary>What arrows lose in flight; empty for nothing.</summary>
    [JsonPropertyName("_arrowTrail"), TemplateName] public required string ArrowTrail { get; init; }
}

/// <param name="CampOnly">Else it is seen in front of all other backgrounds too.</param>
/// <param name="SchedulePartcles">Without any it is always there.</param>
public sealed record EnvironmentObjectConfig(
    [property: TemplateName] string Template, [property: JsonPropertyName("campOnly")] bool CampOnly, IReadOnlyList<ScheduleEinable> SchedulePartcles) : IValidatable
{
    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (SchedulePartcles.Any(static range => range.Dates is null)) yield return (nameof(SchedulePartcles), "has dates that can't be read, or that don't fit into a year");
    }
}

/// <summary>A stretch of each year, written like that of an event.</summary>
public sealed record ScheduleEinable(string StartTime, string EndTime)
{
    [JsonIgnore] public YearlyDates? Dates => YearlyDates.Read(StartTime, EndTime);
}

/// <summary>What a time of the year brings to everybody, once, and nothing else does.</summary>
public sealed record FreeReward
{
    [TextKey] public required string Title { get; init; }
    [TextKey] public required string Text { get; init; }
    [JsonPropertyName("_bowReward")] public IReadOnlyList<BowType> Bows { get => field ?? []; init; }
    [JsonPropertyName("_hatsReward")] public IReadOnlyList<HatType> Hats { get => field ?? []; init; }
    [JsonPropertyName("_glassesRewards")] public IReadOnlyList<GlassesType> Glasses { get => field ?? []; init; }
    [JsonPropertyName("_beardRewards")] public IReadOnlyList<BeardType> Beards { get => field ?? []; init; }
    [JsonPropertyName("_stickerReward")] public IReadOnlyList<StickerType> Stickers { get => field ?? []; init; }

    /// <summary>All of it, in the order in which it is given.</summary>
    [JsonIgnore]
    public IEnumerable<CustomizationItemData> Items =>
    [
        .. Of(CustomizeItemType.Bow, Bows), .. Of(CustomizeItemType.Hat, Hats), .. Of(CustomizeItemType.Glasses, Glasses), .. Of(CustomizeItemType.Beard, Beards),
        .. Of(CustomizeItemType.Sticker, Stickers),
    ];

    private static IEnumerable<CustomizationItemData> Of<T>(CustomizeItemType kind, IEnumerable<T> items) where T : struct, Enum =>
        items.Select(item => CustomizationItemSettings.Of(kind).GetItem(Convert.ToInt32(item)));
}
