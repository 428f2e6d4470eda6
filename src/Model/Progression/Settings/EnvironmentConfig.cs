using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Look;

namespace Kelthorn.Progression;

/// <summary>Seasonal theme of the game, including the camp background, menu music, effects and a free reward.</summary>
public sealed record EnvironmentConfig
{
    [JsonPropertyName("id")] public required string Id { get; init; }

    [JsonPropertyName("backgroundImageCamp")] public required CampLook BackgroundImageCamp { get; init; }

    [JsonPropertyName("mainMenuAudioClip")] public required string MainMenuAudioClip { get; init; }

    [JsonPropertyName("freeRewardPopup")] public FreeReward? FreeRewardPopup { get; init; }

    [JsonPropertyName("otherEventObjects")] public required IReadOnlyList<EnvironmentObjectConfig> OtherEventObjects { get; init; }

    /// <summary>Name of the effect template for the trail behind flying arrows. Empty for no trail.</summary>
    [JsonPropertyName("_arrowTrail"), TemplateName] public required string ArrowTrail { get; init; }
}

/// <summary>A seasonal effect in front of the menu backgrounds.</summary>
/// <param name="Template">Name of the effect's template.</param>
/// <param name="CampOnly">Whether the effect appears only in front of the camp background rather than all menu backgrounds.</param>
/// <param name="SchedulePartcles">Date ranges in which the effect is visible. If there are none, it is always visible.</param>
public sealed record EnvironmentObjectConfig(
    [property: TemplateName] string Template, [property: JsonPropertyName("campOnly")] bool CampOnly,
    IReadOnlyList<ScheduleEinable> SchedulePartcles) : IValidatable
{
    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (SchedulePartcles.Any(static range => range.Dates is null))
            yield return (nameof(SchedulePartcles), "contains invalid dates, or dates more than a year apart");
    }
}

/// <summary>A date range that recurs every year. Uses the same date format as <see cref="InGameEventConfig"/>.</summary>
public sealed record ScheduleEinable(string StartTime, string EndTime)
{
    /// <summary>The parsed date range, or null if the dates are invalid.</summary>
    [JsonIgnore] public YearlyDates? Dates => YearlyDates.Parse(StartTime, EndTime);
}

/// <summary>Outfit items that every player gets once during a seasonal event. There is no other way to get them.</summary>
public sealed record FreeReward
{
    [TextKey] public required string Title { get; init; }
    [TextKey] public required string Text { get; init; }
    [JsonPropertyName("_bowReward")] public IReadOnlyList<BowType> Bows { get => field ?? []; init; }
    [JsonPropertyName("_hatsReward")] public IReadOnlyList<HatType> Hats { get => field ?? []; init; }
    [JsonPropertyName("_glassesRewards")] public IReadOnlyList<GlassesType> Glasses { get => field ?? []; init; }
    [JsonPropertyName("_beardRewards")] public IReadOnlyList<BeardType> Beards { get => field ?? []; init; }
    [JsonPropertyName("_stickerReward")] public IReadOnlyList<StickerType> Stickers { get => field ?? []; init; }

    /// <summary>All items in the reward, in the order in which they are granted.</summary>
    [JsonIgnore]
    public IEnumerable<CustomizationItemData> Items =>
    [
        .. GetItems(CustomizeItemType.Bow, Bows),
        .. GetItems(CustomizeItemType.Hat, Hats),
        .. GetItems(CustomizeItemType.Glasses, Glasses),
        .. GetItems(CustomizeItemType.Beard, Beards),
        .. GetItems(CustomizeItemType.Sticker, Stickers),
    ];

    private static IEnumerable<CustomizationItemData> GetItems<T>(CustomizeItemType kind, IEnumerable<T> items) where T : struct, Enum =>
        items.Select(item => CustomizationItemSettings.Of(kind).GetItem(Convert.ToInt32(item)));
}
