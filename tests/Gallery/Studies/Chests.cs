/*
 * Draws the page of the player's chests and, over it, a popup with the odds of one kind. The
 * public Draw paints the room and the large chest for the first entry of Rows, then calls the
 * private Draw once for each entry, which in turn calls Milestones for the bar of goals. Rates
 * paints that page behind its popup first. All values come from the fixed Rows and from literals;
 * nothing changes between calls.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>The player's chests. The chosen one stands in its light on the left; the room is the one where it will be opened.</summary>
internal static class Chests
{
    /// <summary>Sale: 0 never, above 0 its price in gems, below 0 the seconds until it is sold again.</summary>
    private sealed record Row(int Rarity, int Count, int Bought, int[] Goals, int Sale, string Time = "");

    /// <summary>
    /// The first entry is the chosen one. Goals must rise, because Milestones uses the number of
    /// goals met as an index and shows the last as the total.
    /// </summary>
    private static readonly Row[] Rows =
    [
        new(2, 3, 31, [10, 25, 50], 120), new(3, 1, 4, [5, 10, 20], -1, "2:14:09"), new(1, 12, 50, [10, 25, 50], 60),
            new(0, 0, 8, [20, 50], 0),
    ];

    /// <summary>
    /// Four rows start at 138, 364, 590 and 816; a card is High - 10 = 194 tall, which leaves 32
    /// between them.
    /// </summary>
    private const float Left = 664, First = 138, High = 204, Step = 226;

    public static void Draw(Paper p)
    {
        Row chosen = Rows[0];
        SKPoint foot = P(330, 1000);
        Vault.Draw(p, P(foot.X, 600), 0.9f, chosen.Rarity, 1, 920);
        // The figure stands 4 below the top of the lid, and the chest drawn next covers that
        // overlap. The 186 must equal the size of the chest, or the feet leave the lid.
        Wispling.Still("hero", Team.You, Cast.Marrow.Outfit).Draw(p, foot - P(0, Chest.LidTop(chosen.Rarity) * 186 - 4), 74);
        Chest.Draw(p, foot, 186, chosen.Rarity);
        for (int i = 0; i < Rows.Length; i++)
            Draw(p, Rows[i], First + i * Step, i == 0);
        Parts.TopBar(p, "Chests", Cast.FullPurse);
    }

    /// <summary>What is in a chest and how likely: three numbers first, then the rest.</summary>
    public static void Rates(Paper p)
    {
        Parts.Behind(p, Draw);
        const int rarity = 2;
        const float w = 1120, h = 640;
        SKRect popup = Parts.Popup(p, w, h, Goods.Chests[rarity], Rarity.Colors[rarity]);
        SKPoint at = P(popup.Left + 40, popup.Top + 104);
        var window = Box(at.X, at.Y, 400, 300, 16);
        Halo.Draw(p, window, at + P(200, 160), 96, rarity);
        Chest.Draw(p, at + P(200, 236), 104, rarity);
        p.Text("6 cards in each", at.X, at.Y + 354, 28, p.Ink);
        p.Lines("One of them is epic or better. Things that you already have turn into dust.", at.X, at.Y + 396, 23, p.World.Tone(7), 400);

        float x = at.X + 460, right = at.X + w - 80;
        Icons.Draw(p, Icon.Hat, P(right - 250, at.Y + 22), 24);
        Icons.Draw(p, Icon.Dust, P(right - 60, at.Y + 22), 24);
        foreach (var (r, item, dust) in new[] { (1, "24 %", "12 %"), (2, "6.5 %", "3 %"), (3, "0.8 %", "0.4 %") })
        {
            // The list starts at rarity 1, hence r - 1; strips of 120 in steps of 138 leave 18
            // between them.
            float row = at.Y + 64 + (r - 1) * 138;
            var strip = Box(x, row, right - x, 120, 16);
            p.Fill(Rarity.Worlds[r].Tone(1.2f), strip);
            Parts.Dots(p, x + 31, row + 34, 7, r);
            p.Text(Goods.Rarities[r], x + 24, row + 86, 28, p.Ink);
            p.Text(item, right - 250, row + 74, 40, p.Ink, SKTextAlign.Center);
            p.Text(dust, right - 60, row + 70, 28, p.Ink, SKTextAlign.Center, heavy: false);
        }
    }

    private static void Draw(Paper p, Row row, float y, bool chosen)
    {
        // The chosen card grows by 24 to the left only. Its right edge stays, and the buttons are
        // measured from there, so they line up in all rows.
        float x = chosen ? Left - 24 : Left, w = Style.W - Style.Side - x;
        var card = Box(x, y, w, High - 10, Style.Round);
        var window = Box(x + 14, y + 14, 176, High - 38, 14);
        Parts.Card(p, card, Rarity.Colors[row.Rarity], chosen ? 12 : Style.Strip);
        Halo.Draw(p, window, P(x + 102, y + 104), 54, row.Rarity);
        Chest.Draw(p, P(x + 102, y + 150), 62, row.Rarity, awake: row.Count > 0);
        Parts.Badge(p, P(x + 170, y + 34), $"×{row.Count}");

        float text = x + 220;
        string name = Goods.Chests[row.Rarity];
        float size = Letters.Fit(name, 40, 300);
        p.Text(name, text, y + 58, size, p.Ink);
        // Measured at the fitted size, so the info disc follows the end of the name even when the
        // name had to shrink.
        SKPoint info = P(text + Letters.Width(name, size) + 38, y + 44);
        p.Fill(p.World.Tone(1.3f), Disc(info, 22));
        Icons.Flat(p, Icon.Info, info, 12, p.Ink);
        Milestones(p, row, text, y + 100, 452);

        const float one = 212, gap = 16;
        float button = Style.W - Style.Side - 24 - one, top = y + (High - 10 - 76) / 2;
        ControlState open = row.Count > 0 ? ControlState.Rest : ControlState.Off;
        // A chest that is never sold has no second button, so "Open" takes both places: 2 * 212 +
        // 16 = 440.
        if (row.Sale == 0)
            Parts.Button(p, button - one - gap, top, one * 2 + gap, 76, "Open", open, chosen);
        else
            Parts.Button(p, button - one - gap, top, one, 76, "Open", open, chosen);
        if (row.Sale > 0)
            Parts.Button(p, button, top, one, 76, "Buy", price: (Icon.Gem, row.Sale));
        if (row.Sale < 0)
            Parts.Button(p, button, top, one, 76, row.Time, ControlState.Off, icon: Icon.Clock);
    }

    /// <summary>How many were bought; a prize waits at each goal. The bar reaches a goal exactly when it is met.</summary>
    private static void Milestones(Paper p, Row row, float x, float y, float w)
    {
        int reached = row.Goals.Count(g => row.Bought >= g), n = row.Goals.Length;
        // Each goal gets an equal share of the bar, whatever its distance. With 31 bought and
        // goals 10, 25, 50, two are reached and low is 25, so part is (2 + 6 / 25) / 3, about
        // 0.75. When all are met the first branch gives 1 and keeps Goals[reached] from running
        // past the end.
        float low = reached == 0 ? 0 : row.Goals[reached - 1],
            part = reached == n ? 1 : (reached + (row.Bought - low) / (row.Goals[reached] - low)) / n;
        Parts.Bar(p, x, y + 14, w, 20, part, Rarity.Colors[row.Rarity]);
        if (reached < n)
            p.Text($"{row.Bought} / {row.Goals[^1]}", x + w + 8, y - 44, 23, p.World.Tone(6), SKTextAlign.Right, heavy: false);
        for (int i = 0; i < n; i++)
        {
            // Centred 20 before the end of its share, so the last disc does not hang far over the
            // end of the bar.
            SKPoint at = P(x + w * (i + 1) / n - 20, y + 24);
            int rarity = Math.Min(3, i + 1);
            var disc = Disc(at, 27);
            Parts.Card(p, disc, Rarity.Colors[rarity], 4);
            if (i < reached)
                Icons.Flat(p, Icon.Check, at, 13, p.Ink);
            else
                p.Text(row.Goals[i].ToString(), at.X, at.Y + 8, 23, p.Ink, SKTextAlign.Center);
        }
    }
}
