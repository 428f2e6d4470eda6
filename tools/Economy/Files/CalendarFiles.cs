namespace Kelthorn.Tools.Economy.Files;

internal static class CalendarFiles
{
    public static IEnumerable<(string, object)> All() =>
    [
        ("Meta/Events/NewbieScheduleEventResourceSettings", Week("lbl_calendar_newbie", Calendar.Newbie, Calendar.NewbieBow)),
        ("Meta/Events/ExperiencedScheduleEventResourceSettings", Week("lbl_calendar", Calendar.Experienced, Calendar.ExperiencedBow)),
    ];

    private static object Week(string label, (ResourceType Kind, int Amount)[] presents, string bow) => new
    {
        TitleLocCode = $"{label}_title",
        DescriptionLocCode = $"{label}_text",
        DefaultTitleForItemsLocCode = "lbl_day",
        BackGroundImage = "Calendar/Background",
        Items = presents.Select(p => Day("Resource", p.Kind, "BowSimple", $"Resources/{p.Kind}", "Normal", p.Amount)).Append(Day("Bow", ResourceType.Coins, bow, $"Items/{bow}", "Rare", 1)),
    };

    private static object Day(string itemType, ResourceType resource, string bow, string sprite, string rarity, int amount) =>
        new { itemType, ResourceType = resource, BowType = bow, Sprite = sprite, Rarity = rarity, amount, CustomTitleLocCode = "", IsHighlight = itemType == "Bow" };
}
