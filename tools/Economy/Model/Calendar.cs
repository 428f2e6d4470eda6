namespace Kelthorn.Tools.Economy.Model;

/// <summary>
/// Seven-day calendars of daily rewards. Each player gets only one of the calendars, once. Every reward except the final one is worth less
/// than 10% of what a player earns in a day.
/// </summary>
internal static class Calendar
{
    /// <summary>Rewards for days 1 to 6 of the calendar for new players.</summary>
    public static readonly (ResourceType Kind, int Amount)[] Newbie =
    [
        (ResourceType.Coins, 50), (ResourceType.Dust, 10), (ResourceType.Gems, 1),
        (ResourceType.Coins, 80), (ResourceType.Dust, 15), (ResourceType.Gems, 2),
    ];

    /// <summary>Rewards for days 1 to 6 of the calendar for experienced players.</summary>
    public static readonly (ResourceType Kind, int Amount)[] Experienced =
    [
        (ResourceType.Coins, 120), (ResourceType.Dust, 15), (ResourceType.Gems, 2),
        (ResourceType.Coins, 150), (ResourceType.Dust, 25), (ResourceType.Gems, 3),
    ];

    /// <summary>Rewards for day 7 of the two calendars. Each must be a bow, a hat or a sticker.</summary>
    public static readonly CustomizationItem NewbieItem = CustomizationItem.Of("BowFeather"), ExperiencedItem = CustomizationItem.Of("BowSteel");
}
