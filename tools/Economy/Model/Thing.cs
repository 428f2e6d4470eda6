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
}
