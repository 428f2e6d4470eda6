namespace Kelthorn.Tools.Economy.Model;

/// <summary>Presents for coming by on seven days, once in a player's life. Each is less than a tenth of what a day brings, but for the last one.</summary>
internal static class Calendar
{
    /// <summary>For the first six days.</summary>
    public static readonly (ResourceType Kind, int Amount)[]
        Newbie = [(ResourceType.Coins, 50), (ResourceType.Dust, 10), (ResourceType.Gems, 1), (ResourceType.Coins, 80), (ResourceType.Dust, 15), (ResourceType.Gems, 2)],
        Experienced = [(ResourceType.Coins, 120), (ResourceType.Dust, 15), (ResourceType.Gems, 2), (ResourceType.Coins, 150), (ResourceType.Dust, 25), (ResourceType.Gems, 3)];

    /// <summary>For the last day: a bow, a hat or a sticker.</summary>
    public static readonly Item NewbieThing = Item.Of("BowFeather"), ExperiencedThing = Item.Of("BowSteel");
}
