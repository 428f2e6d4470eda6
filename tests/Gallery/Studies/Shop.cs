/*
 * Draws a shop as a lane of stalls, with tabs above it, and two popups that lie over it. Draw
 * finds the scroll position for a section and hands each visible one to Stall, which spreads its
 * lots over a grid and hangs the awning on top. The private Draw paints a single lot and also
 * serves NotEnough. Sections is the shared table; stall widths, tabs and popups are read from it,
 * and the popups pick their lots by index.
 */
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>A lane of market stalls, one for each section; it scrolls sideways. Each lot is a card on its price tag.</summary>
internal static class Shop
{
    /// <summary>
    /// Video and Taken change the foot of a lot; None with price 0 is a plain gift.
    /// </summary>
    private enum Mark { None, Video, Taken }

    /// <summary>Price 0 is free. Have and need: what the player holds of a material.</summary>
    private sealed record Lot(Prize Prize, Icon Currency, int Price, Mark Mark = Mark.None, int Have = 0, int Need = 0);

    /// <summary>Rows: 2 for small lots, 1 for tall ones.</summary>
    private sealed record Section(string Name, string Time, int Rows, params Lot[] Lots)
    {
        /// <summary>
        /// Puts a gold dot on the section's tab.
        /// </summary>
        public bool Unseen { get; init; }
        public float LotWide => Rows == 2 ? 244 : 292;
        /// <summary>
        /// Whole-number division rounds the columns up: four lots in two rows give 5 / 2 = 2
        /// columns, five would give 3. Two columns of 244 are then 2 * 260 - 16 + 44 = 548 wide.
        /// </summary>
        public float Wide => (Lots.Length + Rows - 1) / Rows * (LotWide + Gap) - Gap + 2 * Pad;
    }

    private const float Gap = 16, Pad = 22, Top = 196, Bottom = 1044, Between = 28;

    /// <summary>
    /// Order matters: Confirm takes lot 2 of section 2, NotEnough the first three lots of section
    /// 5.
    /// </summary>
    private static readonly Section[] Sections =
    [
        new(
            "Free", "11:42:08", 2, new(Goods.Coins(250), Icon.Coin, 0),
            new(Goods.Material("Yew staves", 0, 12, Icon.Bow), Icon.Coin, 0, Mark.Video, 31, 40),
            new(Goods.Gems(5), Icon.Gem, 0, Mark.Taken), new(Goods.Dust(60), Icon.Dust, 0, Mark.Video)),
        new("Chests", "2:14:09", 1, new(Goods.Chest(2), Icon.Gem, 120), new(Goods.Chest(1), Icon.Gem, 60)),
        new(
            "For dust", "35:10:44", 2, new(Goods.Worn("Straw hat", "HatChina"), Icon.Dust, 150),
            new(Goods.Worn("Plumed helm", "HatRomanHelmetSilver"), Icon.Dust, 400),
            new(Goods.Worn("Ram horns", "OverheadHorns"), Icon.Dust, 1200),
            new(Goods.Worn("Round glasses", "GlassesRoundGold", "glasses"), Icon.Dust, 150, Mark.Taken)) { Unseen = true },
        new(
            "For gems", "35:10:44", 2, new(Goods.Worn("Long beard", "Beard10", "beard"), Icon.Gem, 90),
            new(Goods.Worn("Ember horns", "OverheadHornsFire"), Icon.Gem, 650),
            new(Goods.Worn("Wanderer's hat", "HatNoirBrown"), Icon.Gem, 90),
            new(Goods.Worn("King's crown", "HatKingCrown"), Icon.Gem, 650)),
        new(
            "Coins", "", 2, new(Goods.Coins(90), Icon.Gem, 10), new(Goods.Coins(900), Icon.Gem, 90), new(Goods.Coins(2500), Icon.Gem, 230),
            new(Goods.Coins(8000), Icon.Gem, 680)),
        new(
            "Gems", "", 2, new(Goods.Gems(10), Icon.Coin, 500), new(Goods.Gems(60), Icon.Coin, 2800), new(Goods.Gems(200), Icon.Coin, 9000),
            new(Goods.Gems(500), Icon.Coin, 21000)),
    ];

    public static void Draw(Paper p, int first)
    {
        Rooms.Market(p);
        float length = Sections.Sum(s => s.Wide + Between) - Between + 2 * Style.Side;
        // Scrolls until the chosen section stands at the left margin, but not past the end of the
        // lane. Near the end the smaller value wins, and the last stall stops at the right margin.
        float x = Style.Side - Math.Min(Sections[..first].Sum(s => s.Wide + Between), length - Style.W);
        foreach (Section s in Sections)
        {
            // Stalls wholly off the page are skipped, yet x still moves on, or the later ones
            // would slide out of place.
            if (x < Style.W && x + s.Wide > 0) Stall(p, s, x);
            x += s.Wide + Between;
        }
        Parts.TopBar(p, "Shop", Cast.FullPurse);
        Tabs(p, first);
    }

    private static void Tabs(Paper p, int chosen)
    {
        float x = Style.Side;
        for (int i = 0; i < Sections.Length; i++)
        {
            // Measured at the size the name is drawn in, 28, with 22 on either side.
            float wide = Letters.Width(Sections[i].Name, 28) + 44;
            if (i == chosen)
                p.Fill(p.World.Tone(0), Box(x, 122, wide, 52, 18));
            p.Text(Sections[i].Name, x + 22, 158, 28, i == chosen ? p.Ink : p.World.Tone(1.5f));
            if (Sections[i].Unseen)
                p.Fill(Style.Gold, Disc(P(x + wide - 12, 134), 8));
            x += wide + 8;
        }
    }

    private static void Stall(Paper p, Section s, float x)
    {
        PaperWorld w = p.World;
        var wall = Box(x + 8, Top + 40, s.Wide - 16, Bottom - Top - 40, 12);
        p.Shadow(10, 8, wall);
        p.Hole(w.Tone(6.1f), 10, wall);
        // The awning takes 126 and the foot 22, which leaves 700. One row gets it whole, two rows
        // get (700 - 16) / 2 = 342 each.
        float lot = s.LotWide, high = (Bottom - Top - 126 - Pad - (s.Rows - 1) * Gap) / s.Rows;
        // Fills column by column: with two rows, lot 2 is at the top of the second column and lot
        // 3 below it.
        for (int i = 0; i < s.Lots.Length; i++)
            Draw(p, s.Lots[i], x + Pad + i / s.Rows * (lot + Gap), Top + 126 + i % s.Rows * (high + Gap), lot, high);
        // After the lots, so that the cloth hangs in front; name and time are then written on it.
        Awning(p, x, s.Wide);
        p.Text(s.Name, x + 28, Top + 54, 40, p.Ink);
        if (s.Time != "")
            Parts.Tagged(p, Icon.Clock, s.Time, x + s.Wide - 28, Top + 52, 28, p.Ink, SKTextAlign.Right);
    }

    /// <summary>Striped cloth with a scalloped edge.</summary>
    private static void Awning(Paper p, float x, float wide)
    {
        PaperWorld w = p.World;
        // Rounds to whole stripes and stretches them to fit: 548 / 62 gives 9 stripes of about
        // 60.9.
        int n = (int)MathF.Round(wide / 62);
        float step = wide / n;
        // Joined into one shape for the shadow, so the scallops cast none on each other.
        var whole = Join([
            Box(x, Top, wide, 78, 10), .. Enumerable.Range(0, n).Select(i => Box(x + i * step, Top + 40, step, 66, step / 2))]);
        p.Shadow(10, 8, whole);
        for (int i = 0; i < n; i++)
            p.Fill(w.Tone(i % 2 == 0 ? 3 : 1.6f), Box(x + i * step, Top + 40, step, 66, step / 2));
        // Covers the upper ends of the stripes; they reach 28 below this band.
        p.Fill(w.Tone(2.2f), Box(x, Top, wide, 78, 10));
    }

    private static void Draw(Paper p, Lot lot, float x, float y, float w, float h, bool next = false)
    {
        const float tag = 58;
        Prize prize = lot.Prize;
        // Gift means the gold tag: for the lot that NotEnough points out, or for one that is free
        // without a film. Tall holds for a single row, 700 > 1.8 * 292, and not for two, 342 < 1.8
        // * 244.
        bool taken = lot.Mark == Mark.Taken, gift = next || lot.Price == 0 && lot.Mark == Mark.None, tall = h > w * 1.8f;
        // What is left over the name and the tag. A lot that shows a material count gives up 30
        // more for its bar: 192 instead of 222.
        float picture = h - tag - (lot.Need > 0 ? 92 : 62);
        // A taken lot has no tag, so its card fills the whole height.
        var card = Box(x, y, w, h - (taken ? 0 : tag), Style.Round);
        // Tucked behind the card, so only its lowest 58 show as the tag.
        var price = Box(x, y + 60, w, h - 60, Style.Round);
        var window = Box(x + 12, y + 12, w - 24, picture - 12, 12);
        if (!taken)
        {
            p.Shadow(8, 8, price);
            p.Fill(gift ? Style.Gold : p.World.Tone(7.4f), price);
        }
        p.Fill(taken ? Parts.Faint(p) : p.World.Tone(0), card);

        SKPoint middle = P(x + w / 2, y + picture / 2 + (tall ? 20 : 5));
        float r = Math.Min(w, picture) * (tall ? 0.4f : 0.37f), name = y + picture + 40;
        Halo.Draw(p, window, middle, r, prize.Rank);
        prize.Draw(p, middle, r);
        Parts.Name(p, prize.Label, x + w / 2, name, w - 24, 28, taken ? p.Ink.WithAlpha(110) : p.Ink);
        // The test keeps zero out of the division, and the cast keeps the fraction: 31 of 40 fills
        // 0.775, where whole numbers would give 0.
        if (lot.Need > 0)
            Parts.Bar(p, x + 20, name + 14, w - 40, 16, lot.Have / (float)lot.Need, Rarity.Colors[prize.Rank]);

        float line = y + h - 18;
        // The foot goes by the first case that fits: taken, free, free for a film, then the price.
        // A lot marked as next has a price and so reaches the last case, where the gold tag calls
        // for ink.
        if (taken)
        {
            p.Fill(Parts.Faint(p).WithAlpha(150), window);
            Parts.Tick(p, middle, 34);
            p.Text(lot.Price == 0 ? "Taken" : "Yours", x + w / 2, line, 28, p.Ink.WithAlpha(150), SKTextAlign.Center);
        }
        else if (lot.Price == 0 && gift)
            p.Text("Free", x + w / 2, line, 28, p.Ink, SKTextAlign.Center);
        else if (lot.Price == 0)
            Parts.Tagged(p, Icon.Video, "Free", x + w / 2, line, 28, p.World.Tone(0), SKTextAlign.Center);
        else
            Parts.Tagged(
                p, lot.Currency, Letters.Number(lot.Price), x + w / 2, line, 28, gift ? p.Ink : p.World.Tone(0), SKTextAlign.Center,
                flat: gift);
    }

    /// <summary>Asks once before something is paid. The price is the button.</summary>
    public static void Confirm(Paper p)
    {
        Parts.Behind(p, q => Draw(q, 0));
        // The ram horns for 1200 dust. The story text below is written for this lot, so change
        // them together.
        Lot lot = Sections[2].Lots[2];
        Prize prize = lot.Prize;
        SKRect popup = Parts.Popup(p, 1060, 620, prize.Name, Rarity.Colors[prize.Rank]);
        SKPoint at = P(popup.Left + 40, popup.Top + 104);
        var window = Box(at.X, at.Y, 440, 470, 16);
        Halo.Draw(p, window, at + P(220, 235), 140, prize.Rank);
        prize.Draw(p, at + P(220, 235), 150);

        // The popup's width less its two margins of 40, and less the picture of 440 with a gap of
        // 44, which leaves 496.
        float x = at.X + 484, w = 1060 - 80 - 484;
        Parts.Dots(p, x + 8, at.Y + 24, 8, prize.Rank);
        // Moves right by 24 for each dot, and there is one dot more than the rank: rank 0 starts
        // at 48, rank 3 at 120.
        p.Text(
            prize.About, x + 24 + 24 * (prize.Rank + 1), at.Y + 32, 28,
            Rarity.Worlds[prize.Rank].Tone(5.6f));
        p.Lines("Grown, not made. The ram they came from still asks for them back.", x, at.Y + 84, 28, p.World.Tone(7), w);
        Parts.Tagged(p, Icon.Clock, $"{Sections[2].Time} left", x, at.Y + 318, 28, p.World.Tone(6));
        Parts.Button(p, x, at.Y + 370, w, 96, "Buy", gold: true, price: (lot.Currency, lot.Price));
        // Drawn after the page behind and the popup, so the purse stays readable while the player
        // decides.
        Parts.Purse(p, Cast.FullPurse, lot.Currency);
    }

    /// <summary>Says what is missing and offers the three lots that cover it.</summary>
    public static void NotEnough(Paper p)
    {
        Parts.Behind(p, q => Draw(q, 3));
        const int missing = 54;
        // Four pads, because there is one before, one after and two between the lots: (1040 - 88)
        // / 3 is about 317.
        const float w = 1120, h = 790, inside = w - 80, wide = (inside - 4 * Pad) / 3;
        Lot[] lots = Sections[5].Lots[..3];
        SKRect popup = Parts.Popup(p, w, h, $"{missing} gems are missing", Style.Frost);
        SKPoint at = P(popup.Left + 40, popup.Top + 104);
        var shelf = Box(at.X, at.Y, inside, 500, 26);
        p.Hole(p.World.Tone(6.1f), 8, shelf);
        // Gold goes to the first lot with enough gems: 10 is too few for 54, 60 is enough, so the
        // second is chosen. This needs the lots in rising order and at least one that is large
        // enough, or First throws. Lots are records and compare by value, so two equal ones would
        // both turn gold.
        for (int i = 0; i < 3; i++)
            Draw(
                p, lots[i], at.X + Pad + i * (wide + Pad), at.Y + Pad, wide, 500 - 2 * Pad,
                lots[i] == lots.First(l => l.Prize.Amount >= missing));
        Parts.Button(p, at.X + (inside - 440) / 2, at.Y + 538, 440, 84, "To the shop");
        Parts.Purse(p, Cast.FullPurse, Icon.Gem);
    }
}
