namespace Kelthorn.Tools.Economy.Model;

/// <summary>Something that has levels, with the card that it takes.</summary>
internal sealed record Thing(string Name, Resource Card, Rarity Rarity, Func<Levels, int> Level, Action<Levels> Raise)
{
    public static readonly Thing[] All =
    [
        new("Heart", Resource.RedMoss, Rarity.Legendary, l => l.Heart, l => l.Heart++),
        new("Bow", Resource.YewStave, Rarity.Epic, l => l.Bow, l => l.Bow++),
        new("Shield", Resource.SteelPlate, Rarity.Rare, l => l.Shield, l => l.Shield++),
        new("Flag", Resource.BannerSilk, Rarity.Normal, l => l.Flag, l => l.Flag++),
        .. Arrows.All.Select(a => new Thing(a.Head.ToString(), a.Card, (Rarity)(a.Slot - SlotKind.Normal), l => l[a.Head], l => l[a.Head]++)),
    ];
}
