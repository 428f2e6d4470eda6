/*
 * Draws the page on which an arena is chosen, and a table of all arenas for comparison. Both walk
 * the list All and hand each entry to Place, which moves and scales the canvas so that Card can
 * draw in fixed units with a Paper in the world of that arena. The constant MyRating decides which
 * cards are locked and how far the road below is filled. That road takes only the arenas with a
 * badge.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>
/// One place to play: its world, what is seen of it, and what it asks and gives. Places without a fee say in a sentence what they are.
/// </summary>
internal sealed record Arena(
    string Name, string Badge, PaperWorld World, Action<Paper, SKPath> View, string Button, int Entry = 0, int Prize = 0, int Rating = 0,
    string About = "");

/// <summary>The arenas as a row of windows. The screen takes the colours of the one in the middle.</summary>
internal static class Arenas
{
    public const float Wide = 432, High = 712;
    private const int MyRating = 720;

    /// <summary>
    /// Rated arenas must stand in rising order of rating, because Road counts the open ones and
    /// uses that count as an index.
    /// </summary>
    public static readonly Arena[] All =
    [
        new("Training", "", PaperWorld.Training, ArenaView.Training, "Train", About: "As many arrows as you like."),
        new("Two players", "", PaperWorld.Camp, ArenaView.TwoPlayers, "Play", About: "Take turns on this device."),
        new("By code", "", PaperWorld.Camp, ArenaView.ByCode, "Enter code", About: "Play a friend anywhere."),
        Rated("Hollow Mire", 1, PaperWorld.Swamp, 50, 90, 0), Rated("Thorn Castle", 2, PaperWorld.Castle, 100, 180, 400),
            Rated("Glass Peaks", 3, PaperWorld.Ice, 250, 450, 600),
        Rated("Sleeping Stone", 4, PaperWorld.Jungle, 500, 900, 900), Rated("Ember Mouth", 5, PaperWorld.Volcano, 1000, 1800, 1300),
        Rated("Last Bell", 6, PaperWorld.Castle, 2000, 3600, 1800, true), Rated("Blue Hour", 7, PaperWorld.Ice, 4000, 7200, 2400, true),
            Rated("Night Bloom", 8, PaperWorld.Jungle, 8000, 14400, 3000, true),
    ];

    private static Arena Rated(string name, int number, PaperWorld world, int entry, int prize, int rating, bool dusk = false) =>
        new(name, $"{number}", world, dusk ? ArenaView.Dusk : ArenaView.World, "Battle", entry, prize, rating);

    /// <summary>
    /// The middle must be an index of All, since Road reads All[middle]; neighbours that fall
    /// outside the list are left out.
    /// </summary>
    public static void Draw(Paper p, int middle)
    {
        Scenery.Edges(p);
        // From the outside in, so the middle card is painted last. Its right edge is at 960 + 216
        // = 1176, and the next card starts at 1406 - 181 = 1225.
        foreach (int far in new[] { 2, 1, 0 })
            foreach (int side in far == 0 ? [0] : new[] { -1, 1 })
                if (middle + side * far is var i && i >= 0 && i < All.Length)
                    Place(
                        p, All[i], P(960 + side * (far == 1 ? 446 : far == 2 ? 812 : 0), 556), far switch { 0 => 1, 1 => 0.84f, _ => 0.7f },
                        far == 0);
        Parts.TopBar(p, "Arenas", Cast.Purse);
        Road(p, middle);
    }

    /// <summary>The way of the rating, with a post for each arena. It also scrolls the row.</summary>
    private static void Road(Paper p, int middle)
    {
        const float left = 600, step = 140, y = 1016;
        Icons.Draw(p, Icon.Rating, P(left - 150, y), 22);
        p.Text($"{MyRating}", left - 116, y + 10, 28, p.World.Tone(0));
        Arena[] rated = [.. All.Where(a => a.Badge != "")];
        int open = rated.Count(a => a.Rating <= MyRating);
        // Position on the road in steps between posts. With 720, three arenas are open (0, 400,
        // 600) and the next needs 900, so it is 2 + 120 / 300 = 2.4. At least one arena must be
        // open and one still ahead, or an index leaves the array.
        float part = open - 1 + (MyRating - rated[open - 1].Rating) / (float)(rated[open].Rating - rated[open - 1].Rating);
        // The bar reaches 10 beyond the first and last post, hence the 10 in the fraction: (10 +
        // 336) / 1000 ends the gold at x 936, which is 2.4 steps after the first post.
        Parts.Bar(p, left - 10, y - 7, step * 7 + 20, 13, (10 + part * step) / (step * 7 + 20), Style.Gold);
        for (int i = 0; i < 8; i++)
        {
            bool here = i < rated.Length && rated[i] == All[middle];
            var post = Disc(P(left + i * step, y), here ? 27 : 20);
            Parts.Card(p, post, i < open ? Style.GoldDark : p.World.Tone(8), 4, i < open ? Style.Gold : p.World.Tone(6));
            p.Text(
                $"{i + 1}", left + i * step, y + (here ? 10 : 8), here ? 28 : 22, i < open ? p.Ink : p.World.Tone(2), SKTextAlign.Center);
        }
    }

    /// <summary>All of them open, to compare.</summary>
    public static void Table(Paper p)
    {
        Scenery.Edges(p);
        // Six above and five below, the lower row shifted by half a step of 306, so both are
        // centred on 960. The copy with rating 0 is never locked; the entry in All stays as it is.
        for (int i = 0; i < All.Length; i++)
            Place(p, All[i] with { Rating = 0 }, P(i < 6 ? 195 + i * 306 : 348 + (i - 6) * 306, i < 6 ? 276 : 788), 0.66f, false);
    }

    private static void Place(Paper p, Arena a, SKPoint at, float scale, bool chosen)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(scale);
        // Works in card units because it follows the scaling, so the centre of the card lands on
        // the given point at any scale.
        p.Canvas.Translate(-Wide / 2, -High / 2);
        using var own = new Paper(p.Canvas, a.World);
        Card(own, a, chosen);
        p.Canvas.Restore();
    }

    private static void Card(Paper p, Arena a, bool chosen)
    {
        bool locked = a.Rating > MyRating;
        const float view = 352;
        var card = Box(0, 0, Wide, High, Style.Round);
        Parts.Card(p, card, p.World.Tone(3.4f), chosen ? 10 : Style.Strip);
        var window = Box(18, 18, Wide - 36, view, 12);
        a.View(p, window);
        if (locked)
            Shut(p, window);
        if (a.Badge != "")
        {
            // The window ends at y 370 and this box runs from 344 to 394, so it straddles the edge
            // and must be drawn after the window.
            p.Fill(p.Ink, Box(Wide / 2 - 34, view - 8, 68, 50, 14));
            p.Text(a.Badge, Wide / 2, view + 30, 40, p.World.Tone(0), SKTextAlign.Center);
        }
        p.Text(a.Name, Wide / 2, view + 88, 40, p.Ink, SKTextAlign.Center, room: Wide - 48);
        if (a.About != "")
            p.Lines(a.About, Wide / 2, view + 144, 23, p.Ink, Wide - 72, SKTextAlign.Center);
        else
        {
            Fact(p, 76, "Entry", Icon.Coin, a.Entry, 28);
            Fact(p, Wide / 2, "Prize", Icon.Coin, a.Prize, 40);
            Fact(p, Wide - 76, "Rating", Icon.Rating, a.Rating, 28);
        }
        Parts.Button(
            p, 24, High - 24 - 88, Wide - 48, 88, locked ? "Locked" : a.Button, locked ? ControlState.Off : ControlState.Rest, gold: chosen);
    }

    private static void Fact(Paper p, float x, string name, Icon icon, int number, float size)
    {
        p.Text(name, x, 500, 20, p.Ink, SKTextAlign.Center, heavy: false, room: 126);
        Parts.Tagged(p, icon, Letters.Number(number), x, 548, size, p.Ink, SKTextAlign.Center, room: size > 30 ? 156 : 118);
    }

    /// <summary>Brambles have grown over the window of an arena that is not open yet.</summary>
    private static void Shut(Paper p, SKPath window)
    {
        SKRect r = window.Bounds;
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        p.Fill(p.World.Tone(6).WithAlpha(190), window);
        // Each stem begins and ends outside the window, so the clip cuts it at the frame and no
        // loose end shows.
        SKPath[] stems = [
            .. Scenery.Bramble(
                26, P(r.Left - 20, r.Top + 70), P(r.MidX - 80, r.Top + 150), P(r.MidX + 60, r.Top + 230), P(r.Right + 30, r.Top + 250)),
            .. Scenery.Bramble(
                24, P(r.Right + 20, r.Top + 40), P(r.MidX + 70, r.Top + 110), P(r.MidX - 60, r.Top + 250), P(r.Left - 10, r.Bottom - 40)),
            .. Scenery.Bramble(
                20, P(r.MidX + 90, r.Bottom + 20), P(r.MidX + 120, r.Top + 190), P(r.MidX + 30, r.Top + 60), P(r.MidX - 30, r.Top - 20))];
        p.Shadow(8, 8, stems);
        p.Cut(p.World.Tone(7.3f), p.World.Tone(5.6f), P(0, -1), 2.5f, stems);
        p.Canvas.Restore();
        p.HoleEdge(4, window);
        Icons.Draw(p, Icon.Lock, P(r.MidX, r.MidY), 44);
    }
}
