namespace Kelthorn.Tools.Economy.Model;

/// <summary>An item that players can upgrade: the heart, the bow, the shield, the flag or an arrow type.</summary>
/// <param name="Name">Name of the item.</param>
/// <param name="Card">Upgrade card used to raise the item's level.</param>
/// <param name="Rarity">Rarity of the upgrade card, which determines the cost of upgrades.</param>
/// <param name="Level">Returns the item's level from a player's upgrade levels.</param>
/// <param name="RaiseLevel">Raises the item's level by one in a player's upgrade levels.</param>
internal sealed record Upgradable(string Name, ResourceType Card, RarityType Rarity, Func<UpgradeLevels, int> Level, Action<UpgradeLevels> RaiseLevel)
{
    public static readonly Upgradable[] All =
    [
        new("Heart", ResourceType.RedMoss, RarityType.Legendary, l => l.Heart, l => l.Heart++),
        new("Bow", ResourceType.YewStave, RarityType.Epic, l => l.Bow, l => l.Bow++),
        new("Shield", ResourceType.SteelPlate, RarityType.Rare, l => l.Shield, l => l.Shield++),
        new("Flag", ResourceType.BannerSilk, RarityType.Normal, l => l.Flag, l => l.Flag++),
        .. ArrowKinds.All.Select(a => new Upgradable(
            a.Head.ToString(), a.Card, (RarityType)(a.Slot - QuiverSlotType.Normal), l => l[a.Head], l => l[a.Head]++)),
    ];

    /// <summary>Returns the item that an upgrade card is for, or null if the resource isn't an upgrade card.</summary>
    public static Upgradable? Of(ResourceType card) => Array.Find(All, thing => thing.Card == card);

    /// <summary>
    /// Whether the player can still use this item's upgrade cards. The item must be unlocked and below the maximum level.
    /// </summary>
    public bool NeedsCards(UpgradeLevels own) => Level(own) is > 0 and < Tuning.MaxLevel;
}
