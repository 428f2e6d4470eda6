/*
 * Wraps the factories of Prize and puts invented names in with a "with" copy, so the other values
 * stay as the factory set them. Chests, worn items and arrows also get an About text, which Kind
 * joins from a rarity word and a noun. A rarity indexes Rarities and Chests, so it has to be 0 to
 * 3; anything else throws.
 */
using Kelthorn.Look;

namespace Kelthorn.Gallery.Studies;

/// <summary>Prizes with invented English names.</summary>
internal static class Goods
{
    public static readonly string[]
        Rarities = ["Normal", "Rare", "Epic", "Legendary"],
        Chests = ["Oak chest", "Tide chest", "Thorn chest", "Sun chest"];

    public static Prize Coins(int amount) => Prize.Coins(amount) with { Name = "Coins" };
    public static Prize Gems(int amount) => Prize.Gems(amount) with { Name = "Gems" };
    public static Prize Dust(int amount) => Prize.Dust(amount) with { Name = "Dust" };
    public static Prize Chest(int rarity) => Prize.Chest(rarity) with { Name = Chests[rarity], About = Kind(rarity, "chest") };

    public static Prize Worn(string name, string item, string kind = "hat")
    {
        // The rarity is read from the item, so a caller cannot pass one that disagrees with it.
        Item worn = Items.All[item];
        return Prize.Worn(worn) with { Name = name, About = Kind(worn.Rarity, kind) };
    }

    public static Prize Arrow(string name, int rarity, ArrowKind kind) =>
        Prize.Arrow(kind, rarity) with { Name = name, About = Kind(rarity, "arrow") };

    public static Prize Material(string name, int rarity, int amount, Icon icon) => Prize.Material(rarity, amount, icon) with { Name = name };

    public static Prize Material(string name, int rarity, int amount, ArrowKind kind) =>
        Prize.Material(rarity, amount, kind) with { Name = name };

    private static string Kind(int rarity, string kind) => $"{Rarities[rarity]} {kind}";
}
