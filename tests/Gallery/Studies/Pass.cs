/*
 * Draws the rewards page of a season pass as eight columns over a road that is gold as far as the
 * player has come. Draw works from back to front: sheets of daylight, road, columns, the player's
 * mark, the two row titles, the header. Column chooses the state of its two cells and Cell turns a
 * state into colours, lift and foot. Day and Header are shared with Quests, which shows the second
 * page under the same header.
 */
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>
/// The battle pass, in the tones of its season. Day has come as far as the player has; each level has a prize for all above the road and
/// one for holders of the pass below it.
/// </summary>
internal static class Pass
{
    /// <summary>
    /// The row above the road uses the first three, by level; the row below it is Locked
    /// throughout.
    /// </summary>
    private enum Is { Taken, Ready, Later, Locked }

    private const int Level = 11, First = 7;                        // the player's; the first one in view
    private const float Part = 0.4f;                                // of the way to the next level
    /// <summary>
    /// Columns are 220 apart and 196 wide, which leaves gaps of 24.
    /// </summary>
    private const float Left = 268, Step = 220, Wide = 196, Above = 208, Road = 578, Below = 674, High = 310;

    /// <summary>
    /// One pair for each column, starting at level First. Draw counts to eight by itself, so keep
    /// the two in step.
    /// </summary>
    private static readonly (Prize Free, Prize Pass)[] Prizes =
    [
        (Goods.Coins(400), Goods.Gems(10)), (Goods.Chest(0), Goods.Material("Ice shards", 1, 20, ArrowKind.Ice)),
            (Goods.Dust(80), Goods.Coins(1200)), (Goods.Gems(5), Goods.Worn("Plumed helm", "HatRomanHelmetSilver")),
        (Goods.Material("Yew staves", 0, 15, Icon.Bow), Goods.Chest(1)), (Goods.Coins(600), Goods.Dust(300)),
            (Goods.Chest(1), Goods.Arrow("Spark arrow", 2, ArrowKind.Tesla)), (Goods.Gems(5), Goods.Gems(40)),
    ];

    public static void Draw(Paper p)
    {
        PaperWorld w = p.World;
        p.Canvas.Clear(w.Tone(6.5f));
        // Half a card is added because the stones stand in the middle of their columns: 268 + 4.4
        // * 220 + 98 = 1334, which is 88 past the stone of level 11.
        float here = Left + (Level - First + Part) * Step + Wide / 2;
        // The widest sheet goes first and each narrower one covers its left part. The edges step
        // from here + 202 to here + 10, the tones from 5.4 down to 1.65.
        for (int i = 3; i >= 0; i--)
            Day(p, here + i * 64 + 10, 5.4f - (3 - i) * 1.25f, i);
        p.Grain();
        var road = Box(-40, Road, Style.W + 80, 36, 18);
        p.Hole(w.Tone(7.2f), 6, road);
        // Begins 40 off the page, so the added 40 makes it end exactly at the player.
        var walked = Box(-40, Road + 5, here + 40, 26, 13);
        p.Fill(Style.Gold, walked);
        for (int i = 0; i < 8; i++)
            Column(p, First + i, Left + i * Step, Prizes[i].Free, Prizes[i].Pass);
        Here(p, P(here, Road + 18));
        Sides(p);
        Header(p, 0);
    }

    /// <summary>Light from the left, its edge cut in facets as all is in the world of ice.</summary>
    public static void Day(Paper p, float x, float tone, int seed)
    {
        // Each seed has its own edge, and the same one on each run.
        var random = new Random(seed * 7 + 1);
        var edge = new List<SKPoint> { P(-60, -60) };
        for (float y = -60; y < 1200; y += random.Next(70, 190))
            edge.Add(P(x + random.Next(-46, 46), y));
        var sheet = Poly(0, [.. edge, P(x, 1200), P(-60, 1200)]);
        p.Shadow(14, 7.6f, sheet);
        p.Cut(p.World.Tone(tone), p.World.Tone(tone - 1), P(1, 0), 3, sheet);
    }

    private static void Column(Paper p, int level, float x, Prize free, Prize pass)
    {
        bool reached = level <= Level;
        // With the player at 11, levels 7 to 9 are taken, 10 and 11 are ready, and 12 to 14 come
        // later.
        Cell(p, x, Above, free, level < Level - 1 ? Is.Taken : reached ? Is.Ready : Is.Later, false);
        Cell(p, x, Below, pass, Is.Locked, true);
        SKPoint at = P(x + Wide / 2, Road + 18);
        // A diamond round the middle line of the road, which is 36 high.
        var stone = Poly(8, at + P(-38, 0), at + P(0, -38), at + P(38, 0), at + P(0, 38));
        Parts.Card(p, stone, reached ? Style.GoldDark : p.World.Tone(4), 4, reached ? Style.Gold : p.World.Tone(2.6f));
        p.Text(level.ToString(), at.X, at.Y + 10, 28, p.Ink, SKTextAlign.Center);
    }

    private static void Cell(Paper p, float x, float y, Prize prize, Is state, bool pass)
    {
        float lift = state == Is.Ready ? 14 : 0;
        // Shifted before anything is measured, so card, window, picture and button rise together.
        y -= lift;
        var card = Box(x, y, Wide, High, Style.Round);
        var window = Box(x + 10, y + 10, Wide - 20, High - 92, 12);
        // Taken is asked first and overrides the colour of the row.
        SKColor paper = state == Is.Taken ? Parts.Faint(p) : pass ? Rarity.Worlds[3].Tone(1) : p.World.Tone(0);
        Parts.Card(
            p, card, state == Is.Ready ? Style.Gold : pass ? Style.GoldDark : p.World.Tone(4),
            state == Is.Taken ? 0 : state == Is.Ready ? 14 : 6, paper);
        // This is the middle of the window: 10 + 218 / 2 = 119, and 310 / 2 - 36 gives the same.
        SKPoint middle = P(x + Wide / 2, y + High / 2 - 36);
        Halo.Draw(p, window, middle, 66, prize.Rank);
        prize.Draw(p, middle, 68);
        // A ready cell has its button where the others have the name, so the label moves to a
        // badge and the method ends here.
        if (state == Is.Ready)
        {
            var claim = Box(x + 10, y + High - 68, Wide - 20, 58, 14);
            p.Fill(Style.Gold, claim);
            p.Text("Take", x + Wide / 2, y + High - 29, 28, p.Ink, SKTextAlign.Center);
            Parts.Badge(p, P(x + Wide / 2, y + High - 100), prize.Label, 23);
            return;
        }
        Parts.Name(p, prize.Label, x + Wide / 2, y + High - 30, Wide - 20, 28, state == Is.Taken ? p.Ink.WithAlpha(110) : p.Ink);
        if (state == Is.Taken)
        {
            // The veil goes over the finished picture and under the tick, so only the prize fades.
            p.Fill(Parts.Faint(p).WithAlpha(150), window);
            Parts.Tick(p, middle, 34);
        }
        if (state == Is.Locked)
        {
            p.Fill(p.Ink, Disc(P(x + Wide - 30, y + 30), 26));
            Icons.Draw(p, Icon.Lock, P(x + Wide - 30, y + 29), 15);
        }
    }

    /// <summary>The player on the road.</summary>
    private static void Here(Paper p, SKPoint at)
    {
        var disc = Disc(at, 44);
        Parts.Card(p, disc, Team.You.Dark, 5, Team.You.Color);
        new Outfit().Draw(p, at + P(-1, 3), 56);
    }

    /// <summary>What the two rows are; they stay while the road scrolls.</summary>
    private static void Sides(Paper p)
    {
        // Starts off the page to hide the left corners; 236 stay visible, ending before the first
        // column at 268.
        var free = Box(-30, Above, 266, High, Style.Round);
        var pass = Box(-30, Below, 266, High, Style.Round);
        Parts.Card(p, free, p.World.Tone(4));
        Parts.Card(p, pass, Style.GoldDark, 6, Rarity.Worlds[3].Tone(1));
        Icons.Draw(p, Icon.Star, P(120, Above + 116), 56);
        p.Text("For all", 120, Above + 222, 40, p.Ink, SKTextAlign.Center);
        Icons.Draw(p, Icon.Ticket, P(120, Below + 80), 50);
        p.Text("Pass", 120, Below + 178, 40, p.Ink, SKTextAlign.Center);
        Parts.Button(p, 24, Below + 208, 192, 76, "Get it");
    }

    /// <summary>Season, time left, level, and the two pages.</summary>
    public static void Header(Paper p, int page)
    {
        PaperWorld w = p.World;
        var top = Box(-20, -20, Style.W + 40, 184);
        p.Shadow(12, 8, top);
        p.Cut(w.Tone(7.2f), w.Tone(5), P(0, 1), 3, top);
        Parts.Button(p, Style.Side, 46, Icon.Back);
        p.Text("The Long Frost", 136, 76, 40, w.Tone(0));
        Parts.Tagged(p, Icon.Clock, "12 days left", 138, 122, 28, w.Tone(2));

        SKPoint star = P(700, 82);
        Icons.Draw(p, Icon.Star, star, 52);
        p.Text(Level.ToString(), star.X, star.Y + 15, 28, p.Ink, SKTextAlign.Center);
        // Part fills the bar, while the text below has its 400 of 1000 written out; change both
        // together.
        Parts.Bar(p, 766, 56, 270, 32, Part, Style.Gold);
        p.Text($"400 / {Letters.Number(1000)}", 770, 122, 23, w.Tone(2), heavy: false);
        Parts.Button(p, 1052, 46, 176, 72, "", icon: Icon.Skip, price: (Icon.Gem, 80));

        string[] pages = ["Rewards", "Quests"];
        var slot = Box(1256, 42, 528, 80, 26);
        p.Hole(w.Tone(7.8f), 5, slot);
        // Page is 0 or 1 and picks the raised tab. The texts centre on 1392 and 1648, half a tab
        // right of each tab's edge.
        for (int i = 0; i < 2; i++)
        {
            if (i == page)
            {
                var tab = Box(1264 + i * 256, 50, 256, 60, 20);
                Parts.Card(p, tab, w.Tone(3.4f), 5);
            }
            p.Text(pages[i], 1392 + i * 256, 90, 28, i == page ? p.Ink : w.Tone(1.5f), SKTextAlign.Center);
        }
        Parts.Button(p, Style.W - Style.Side - 72, 46, Icon.Info);
    }
}
