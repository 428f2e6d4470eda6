namespace Kelthorn.Tools.Economy.Model;

/// <summary>Something that has levels, with the card that it takes.</summary>
internal sealed record Thing(string Name, ResourceType Card, RarityType Rarity, Func<Levels, int> Level, Action<Levels> Raise)
{
    public static readonly Thing[] All =
    [
        new("Heart", ResourceType.RedMoss, RarityType.Legendary, l => l.Heart, l => l.Heart++),
        new("Bow", ResourceType.YewStave, RarityType.Epic, l => l.Bow, l => l.Bow++),
        new("Shield", ResourceType.SteelPlate, RarityType.Rare, l => l.Shield, l => l.Shield++),
        new("Flag", ResourceType.BannerSilk, RarityType.Normal, l => l.Flag, l => l.Flag++),
        .. ArrowKinds.All.Select(a => new Thing(a.Head.ToString(), a.Card, (RarityType)(a.Slot - QuiverSlotType.Normal), l => l[a.Head], l => l[a.Head]++)),
    ];

    /// <summary>What a card improves; null for what is no card.</summary>
    public static Thing? Of(ResourceType card) => Array.Find(All, thing => thing.Card == card);

    /// <summary>Cards for it can be used: somebody has it, and it isn't at its last level.</summary>
    public bool IsWanted(Levels own) => Level(own) is > 0 and < Dials.Levels;
}
