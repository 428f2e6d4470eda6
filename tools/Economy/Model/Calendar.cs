namespace Kelthorn.Tools.Economy.Model;

/// <summary>
/// Seven-day calendars of daily rewards. Each player gets only one of them, once. Every reward but the last is worth less than 10 % of what
/// a player earns in a day.
/// </summary>
internal static class Calendar
{
    /// <summary>Rewards for new players on the first six days.</summary>
    public static readonly (ResourceType Kind, int Amount)[] Newbie =
    [
        (ResourceType.Coins, 50), (ResourceType.Dust, 10), (ResourceType.Gems, 1),
        (ResourceType.Coins, 80), (ResourceType.Dust, 15), (ResourceType.Gems, 2),
    ];

    /// <summary>Rewards for experienced players on the first six days.</summary>
    public static readonly (ResourceType Kind, int Amount)[] Experienced =
    [
        (ResourceType.Coins, 120), (ResourceType.Dust, 15), (ResourceType.Gems, 2),
        (ResourceType.Coins, 150), (ResourceType.Dust, 25), (ResourceType.Gems, 3),
    ];

    /// <summary>Reward on the last day. Must be a bow, a hat or a sticker.</summary>
    public static readonly CustomizationItem NewbieItem = CustomizationItem.Of("BowFeather"), ExperiencedItem = CustomizationItem.Of("BowSteel");
}
