/*
 * Builds two calendar settings objects, each from a list of resource presents followed by one
 * customisation item as the last day. All hands both lists to Week, which converts each present
 * through one of the two short Day overloads. Both end in the long overload, so resource days and
 * item days share one set of properties.
 */
namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for the daily reward calendars.</summary>
internal static class CalendarFiles
{
    public static IEnumerable<(string, object)> All() =>
    [
        ("Meta/Events/NewbieScheduleEventResourceSettings", Week("lbl_calendar_newbie", Calendar.Newbie, Calendar.NewbieItem)),
        ("Meta/Events/ExperiencedScheduleEventResourceSettings", Week("lbl_calendar", Calendar.Experienced, Calendar.ExperiencedItem)),
    ];

    private static object Week(string label, (ResourceType Kind, int Amount)[] presents, CustomizationItem lastItem) => new
    {
        TitleLocCode = $"{label}_title",
        DescriptionLocCode = $"{label}_text",
        DefaultTitleForItemsLocCode = "lbl_day",
        BackGroundImage = "Calendar/Background",
        Items = presents.Select(Day).Append(Day(lastItem)),
    };

    private static object Day((ResourceType Kind, int Amount) present) =>
        Day("Resource", present.Kind, "BowSimple", $"Resources/{present.Kind}", RarityType.Normal, present.Amount);

    private static object Day(CustomizationItem item)
    {
        string? Name(CustomizeItemType kind) => item.Kind == kind ? item.Name : null;

        // The item must have a rarity, because Value throws on null. A hat, for example, gets its
        // name as HatType, keeps BowSimple as BowType and leaves StickerType null, which the JSON
        // writer omits.
        return Day($"{item.Kind}", ResourceType.Coins, Name(CustomizeItemType.Bow) ?? "BowSimple", $"Items/{item.Name}", item.Rarity!.Value, 1,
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
