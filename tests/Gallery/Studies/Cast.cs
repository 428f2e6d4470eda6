using Kelthorn.Look;

namespace Kelthorn.Gallery.Studies;

internal sealed record Player(
    string Name, int Level, int Strength, int Rating, Team Team, Outfit Outfit, params (ArrowKind Kind, int Rarity)[] Quiver);

/// <summary>Invented players and what they own, for the studies of pages.</summary>
internal static class Cast
{
    public static readonly Player
        Marrow = new(
            "Marrow", 12, 1240, 720, Team.You, Outfit.Of("HatWizard", "BowKing"), (ArrowKind.Plain, 0), (ArrowKind.Fire, 1),
            (ArrowKind.Cluster, 1), (ArrowKind.Ice, 2), (ArrowKind.Tesla, 3)),
        Thistle = new(
            "Thistle", 14, 1310, 754, Team.Rival, Outfit.Of("GlassesRoundGold", "BowSteel"), (ArrowKind.Plain, 0), (ArrowKind.Cluster, 1),
            (ArrowKind.Bomb, 2), (ArrowKind.Ice, 2), (ArrowKind.Tesla, 3));

    public static readonly (Icon, int)[] Purse = [(Icon.Gem, 346), (Icon.Coin, 24150)], FullPurse = [(Icon.Dust, 1280), .. Purse];

    /// <summary>One gift that can be opened, one on its way, one that waits, and a place for another.</summary>
    public static void Gifts(Paper p)
    {
        (GiftState State, string Text)[] all =
            [(GiftState.Ready, "Open"), (GiftState.Opening, "1:42:08"), (GiftState.Locked, "3 h"), (GiftState.Empty, "")];
        for (int i = 0; i < all.Length; i++)
            MenuParts.GiftSlot(
                p, MenuParts.GiftAt(i) - MenuParts.Size / 2, MenuParts.Row, MenuParts.Size, all[i].State, Math.Max(0, 2 - i), all[i].Text, 0.4f);
    }
}
