/*
 * Draws two still pictures of the screen before a duel: one with both players known, one while a
 * rival is still being sought. Both are painted from back to front: scenery, banners and stands,
 * then the grain, then the players, the round seal between them and the prize card. The search
 * picture reuses the left half and fills the right one with a colourless cloth, a timer, a reel of
 * heads and a cancel button.
 */
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

internal static class Versus
{
    public static void Found(Paper p)
    {
        Scenery.View(p, DuelParts.Calm);
        DuelParts.Banner(p, DuelParts.Left, Team.You);
        DuelParts.Banner(p, DuelParts.Right, Team.Rival);
        DuelParts.Stands(p, DuelParts.Left, DuelParts.Right);
        p.Grain();
        Side(p, Cast.Marrow, DuelParts.Left, 1);
        Side(p, Cast.Thistle, DuelParts.Right, -1);
        Seal(p, Team.Rival.Color);
        Stake(p, 180);
    }

    /// <summary>Still looking: the other cloth has no colour yet, and the heads of possible opponents run through it.</summary>
    public static void Searching(Paper p)
    {
        PaperWorld w = p.World;
        Scenery.View(p, DuelParts.Calm);
        DuelParts.Banner(p, DuelParts.Left, Team.You);
        DuelParts.Cloth(p, DuelParts.Right, w.Tone(6.2f), w.Tone(6.5f));
        DuelParts.Stands(p, DuelParts.Left, DuelParts.Right);
        p.Grain();
        Side(p, Cast.Marrow, DuelParts.Left, 1);
        p.Text("Searching", DuelParts.Right, 92, 66, w.Tone(0), SKTextAlign.Center, room: DuelParts.Wide - 48);
        p.Text("0:07", DuelParts.Right, 154, 28, w.Tone(1), SKTextAlign.Center);
        Reel(p, P(DuelParts.Right, 472), 0.14f);
        // No rival has a team yet, so a faint colour fills that half of the ring.
        Seal(p, Parts.Faint(p));
        Stake(p, 180);
        Parts.Button(p, DuelParts.Right - 130, 938, 260, 84, "Cancel");
    }

    /// <summary>A strip of paper with heads, seen through a slot. <paramref name="along"/> grows by 1 with each head that passes.</summary>
    private static void Reel(Paper p, SKPoint at, float along)
    {
        const float wide = 280, high = 500, step = 230;
        Outfit[] others = [Outfit.Of("HatCapRed"), Cast.Thistle.Outfit, new(), Outfit.Of("Beard10")];
        var slot = Box(at.X - wide / 2, at.Y - high / 2, wide, high, 40);
        p.Fill(p.World.Tone(0), slot);
        p.Canvas.Save();
        // The clip cuts off heads at the slot's edge. It has to be restored before the pointers
        // are drawn, because they reach 22 beyond the slot on both sides.
        p.Canvas.ClipPath(slot, antialias: true);
        // Adding 4 keeps the index from going negative, so -1 picks the last outfit. With along at
        // 0.14 the heads sit at about -236, -6, 224 and 454 from the middle, while the slot
        // reaches 250 each way.
        for (int i = -1; i <= 2; i++)
            others[(i + 4) % 4].Draw(p, at + P(0, (i - along) * step + 26), 126, -1, 0.3f);
        p.Canvas.Restore();
        p.HoleEdge(8, slot);
        foreach (int side in new[] { -1, 1 })
            p.Fill(p.World.Tone(3.4f), Poly(
                4, at + P(side * (wide / 2 - 26), 0), at + P(side * (wide / 2 + 22), -30), at + P(side * (wide / 2 + 22), 30)));
    }

    /// <summary>
    /// The face is 1 on the left and -1 on the right, which flips the sign of the 0.7 turn so that
    /// the two figures mirror each other.
    /// </summary>
    private static void Side(Paper p, Player player, float x, int face)
    {
        DuelParts.Names(p, x, player.Name, player.Level, player.Strength, player.Rating);
        Wispling.Still("hero", player.Team, player.Outfit, -0.7f * face).Draw(p, P(x, DuelParts.Foot), DuelParts.Head);
        DuelParts.Quiver(p, x, player.Quiver);
    }

    /// <summary>Half of each player; in the battle the clock takes its place.</summary>
    private static void Seal(Paper p, SKColor rival)
    {
        SKPoint at = P(960, 118);
        var disc = Disc(at, 82);
        Parts.Card(p, disc, p.World.Tone(7));
        // The rival's colour goes round the whole ring first, and the player's arc then covers
        // half of it. In the other order the player's half would vanish.
        p.Arc(at, 68, 12, 1, rival);
        p.Arc(at, 68, 12, -0.5f, Team.You.Color);
        p.Text("VS", at.X, at.Y + 17, 50, p.Ink, SKTextAlign.Center);
    }

    private static void Stake(Paper p, int prize)
    {
        var card = Box(960 - 130, 912, 260, 124, Style.Round);
        Parts.Card(p, card, Style.GoldDark);
        p.Text("Prize", 960, 948, 23, p.Ink, SKTextAlign.Center, heavy: false);
        Parts.Tagged(p, Icon.Coin, $"{prize}", 960, 1012, 66, p.Ink, SKTextAlign.Center);
    }
}
