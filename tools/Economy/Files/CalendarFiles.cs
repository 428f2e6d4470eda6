namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the calendars of daily rewards.</summary>
internal static class CalendarFiles
{
    public static IEnumerable<(string, object)> All() =>
    [
        ("Meta/Events/NewbieScheduleEventResourceSettings", Week("lbl_calendar_newbie", Calendar.Newbie, Calendar.NewbieThing)),
        ("Meta/Events/ExperiencedScheduleEventResourceSettings", Week("lbl_calendar", Calendar.Experienced, Calendar.ExperiencedThing)),
    ];

    private static object Week(string label, (ResourceType Kind, int Amount)[] presents, Item last) => new
    {
        TitleLocCode = $"{label}_title",
        DescriptionLocCode = $"{label}_text",
        DefaultTitleForItemsLocCode = "lbl_day",
        BackGroundImage = "Calendar/Background",
        Items = presents.Select(Day).Append(Day(last)),
    };

    private static object Day((ResourceType Kind, int Amount) present) =>
        Day("Resource", present.Kind, "BowSimple", $"Resources/{present.Kind}", RarityType.Normal, present.Amount);

    private static object Day(Item thing)
    {
        string? Name(CustomizeItemType kind) => thing.Kind == kind ? thing.Name : null;

        return Day($"{thing.Kind}", ResourceType.Coins, Name(CustomizeItemType.Bow) ?? "BowSimple", $"Items/{thing.Name}", thing.Rarity!.Value, 1,
            Name(CustomizeItemType.Hat), Name(CustomizeItemType.Sticker));
    }

    private static object Day(
        string itemType, ResourceType resource, string bow, string sprite, RarityType rarity, int amount, string? hat = null, string? sticker = null) => new
    {
        itemType,
        ResourceType = resource,
        BowType = bow,
        HatType = hat,
        StickerType = sticker,
        Sprite = sprite,
        Rarity = rarity,
        amount,
        CustomTitleLocCode = "",
        IsHighlight = itemType != "Resource",
    };
}
