using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Rewards;

namespace Kelthorn.Progression;

/// <summary>Settings of a daily reward calendar.</summary>
public sealed record ScheduleEventResourceSettings : SettingsRecord, IValidatable
{
    [TextKey] public required string TitleLocCode { get; init; }
    [TextKey] public required string DescriptionLocCode { get; init; }
    [TextKey] public required string DefaultTitleForItemsLocCode { get; init; }
    [SpriteName] public required string BackGroundImage { get; init; }

    /// <summary>Rewards of the calendar, one for each day.</summary>
    [MinLength(1)] public required IReadOnlyList<ScheduleEventResourceData> Items { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate() =>
        Items
            .Where(static day => day
                is { ItemType: ScheduleEventItemType.Hat, HatType: null }
                or { ItemType: ScheduleEventItemType.Sticker, StickerType: null })
            .Select(static day => (nameof(Items), $"a day that gives a {day.ItemType} needs its {day.ItemType}Type"));
}

public enum ScheduleEventItemType
{
    Bow = 0,
    Hat = 1,
    Sticker = 2,
    Resource = 3,
}

/// <summary>Reward for one day of a calendar.</summary>
public sealed record ScheduleEventResourceData
{
    [JsonPropertyName("itemType")] public required ScheduleEventItemType ItemType { get; init; }
    public required ResourceType ResourceType { get; init; }
    public required BowType BowType { get; init; }
    public HatType? HatType { get; init; }
    public StickerType? StickerType { get; init; }
    [SpriteName] public required string Sprite { get; init; }
    public required RarityType Rarity { get; init; }
    [JsonPropertyName("amount"), Range(0, 100000)] public required int Amount { get; init; }

    /// <summary>
    /// Localisation key of the day's title. If empty, <see cref="ScheduleEventResourceSettings.DefaultTitleForItemsLocCode"/> is used.
    /// </summary>
    [TextKey] public required string CustomTitleLocCode { get; init; }

    /// <summary>Whether the day is highlighted with a taller card.</summary>
    public required bool IsHighlight { get; init; }
}
