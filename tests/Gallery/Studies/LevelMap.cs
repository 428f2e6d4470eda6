/*
 * Paints a still map of seven levels on one page. Draw lays the zones from left to right, then the
 * road, then a flag or a sign at each stop, and last the player, the zone names and the bar. Ridge
 * ties it together: it is the edge of the ground, and On reads heights from it for stops and road,
 * so moving a point moves the land and what stands on it alike.
 */
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>
/// The way of a player through the worlds. Behind him his flags, before him a dotted line, as when he aims, and the prizes on it.
/// </summary>
internal static class LevelMap
{
    private sealed record Zone(string Name, PaperWorld World, float From, float Landmark);

    /// <summary>
    /// Level is where the player stands, First the leftmost stop. With seven prizes the stops run
    /// from 9 to 15.
    /// </summary>
    private const int Level = 12, First = 9;
    private const float Part = 0.45f, Step = 296;                   // of the way to the next level; between two levels

    /// <summary>
    /// Keep these in rising order of From: At takes the last zone that starts left of x, and Draw
    /// paints each zone over the right part of the one before. The first starts at -100, left of
    /// the first stop, so At finds a zone for each stop.
    /// </summary>
    private static readonly Zone[] Zones = [
        new("Ember Keep", PaperWorld.Castle, -100, 470), new("Glass Peaks", PaperWorld.Ice, 1350, 1640)];
    private static readonly Prize[] Prizes = [
        Goods.Coins(500), Goods.Gems(10), Goods.Dust(50), Goods.Coins(800), Goods.Arrow("Ice arrow", 2, ArrowKind.Ice), Goods.Coins(1500),
        Goods.Chest(1)];

    /// <summary>
    /// The points from x = 100 to 1876 share their x with the seven stops. X has to rise from point
    /// to point, as On searches by it.
    /// </summary>
    private static readonly SKPoint[] Ridge = Smooth(
        [P(-200, 850), P(100, 820), P(396, 766), P(692, 838), P(988, 796), P(1284, 752), P(1580, 826), P(1876, 780), P(2100, 840)], 24);

    /// <summary>
    /// Level 12 stands at x = 100 + 3 * 296 = 988.
    /// </summary>
    private static SKPoint Stop(int level) => On(100 + (level - First) * Step);

    private static SKPoint On(float x)
    {
        // Finds the first point right of x; the lower bound of 1 leaves a point before it to
        // interpolate from. X should lie within the ridge.
        int i = Math.Clamp(Array.FindIndex(Ridge, q => q.X > x), 1, Ridge.Length - 1);
        SKPoint a = Ridge[i - 1], b = Ridge[i];
        return P(x, Lerp(a.Y, b.Y, (x - a.X) / (b.X - a.X)));
    }

    public static void Draw(Paper p)
    {
        foreach (Zone zone in Zones)
            Land(p, zone);
        p.Grain();
        // 988 + 0.45 * 296 puts the end of the walked road at about 1121.
        SKPoint here = On(Stop(Level).X + Part * Step);
        Road(p, here);
        for (int level = First; level < First + Prizes.Length; level++)
        {
            SKPoint at = Stop(level);
            // Takes the tones of the zone the stop lies in: level 13 at x = 1284 is still in the
            // first, level 14 at 1580 in the second.
            using var paper = new Paper(p.Canvas, At(at.X).World);
            if (level < Level)
                Flag(paper, at);
            else if (level > Level)
                Sign(paper, at, Prizes[level - First], level == Level + 1);
            paper.Text(
                level.ToString(), at.X, at.Y + 76, level == Level ? 66 : 40, paper.World.Tone(level <= Level ? 0 : 2), SKTextAlign.Center);
        }
        Wispling.Still("hero", Team.You, Cast.Marrow.Outfit).Draw(p, Stop(Level), 78);
        foreach (Zone zone in Zones)
        {
            using var paper = new Paper(p.Canvas, zone.World);
            // The first zone begins off the page, so its name would start at -40; the margin holds
            // it in view.
            paper.Text(zone.Name, Math.Max(Style.Side, zone.From + 60), 1046, 40, zone.World.Tone(1));
        }
        Parts.TopBar(p, "Levels");
        Experience(p, Style.W - Style.Side - 520, Style.Top);
    }

    private static void Experience(Paper p, float x, float y)
    {
        var card = Box(x, y, 520, 72, Style.Round);
        Parts.Card(p, card, p.World.Tone(3.4f));
        Icons.Draw(p, Icon.Star, P(x + 48, y + 34), 30);
        p.Text(Level.ToString(), x + 90, y + 50, 40, p.Ink);
        // 450 of 1000 repeats Part, so change the two together.
        Parts.Count(p, x + 152, y + 16, 344, 40, 450, 1000, Style.Gold);
    }

    private static Zone At(float x) => Zones.Last(z => z.From < x);

    /// <summary>A world from its border on: its sky, its landmark, its ground.</summary>
    private static void Land(Paper p, Zone zone)
    {
        using var paper = new Paper(p.Canvas, zone.World);
        // A fixed seed gives the same torn edge on each run.
        var random = new Random(5);
        var edge = new List<SKPoint>();
        for (float y = -60; y < 1300; y += random.Next(90, 200))
            edge.Add(P(zone.From + random.Next(-40, 40), y));
        var region = Poly(0, [.. edge, P(2200, 1300), P(2200, -60)]);
        paper.Shadow(16, 7.5f, region);
        // Two saves: the outer one keeps the clip, the inner one the shift of sky and far land.
        // The ground must be drawn after the shift is undone, because Ridge is in page
        // coordinates.
        p.Canvas.Save();
        p.Canvas.ClipPath(region, antialias: true);
        p.Canvas.Save();
        p.Canvas.Translate(zone.Landmark - 1060, -40);
        Scenery.Sky(paper);
        foreach (Sheet sheet in zone.World.Scenery!.Land().Take(2))
            Scenery.Lay(paper, sheet);
        p.Canvas.Restore();
        Scenery.Lay(paper, new(5, [Poly(0, [
            .. Smooth([P(-200, 740), P(200, 680), P(560, 750), P(1000, 700), P(1340, 700), P(1760, 680), P(2200, 740)], 14), P(2200, 1300),
            P(-200, 1300)])]));
        Scenery.Lay(paper, new(6.8f, [Poly(0, [.. Ridge, P(2200, 1300), P(-200, 1300)])]));
        p.Canvas.Translate(zone.Landmark - 1050, 34);
        Scenery.Lay(paper, Scenery.Near());
        p.Canvas.Restore();
        // Drawn once the clip is gone, which would cut off the outer half of the line.
        paper.Outline(paper.World.Tone(1), 4, region);
    }

    /// <summary>Walked: a ribbon of light. Ahead: dots with an ink edge.</summary>
    private static void Road(Paper p, SKPoint here)
    {
        // The exact end point is added, or the ribbon would stop at the last ridge point before
        // it.
        SKPoint[] walked = [.. Ridge.Where(q => q.X < here.X), here];
        using var b = new SKPathBuilder();
        b.AddPoly(walked, close: false);
        var line = b.Done();
        p.Outline(p.Ink, 20, line);
        p.Outline(Style.Gold, 12, line);
        p.Fill(p.Ink, Disc(here, 18));
        p.Fill(Style.Gold, Disc(here, 13));
        for (float x = here.X + 48; x < Style.W + 20; x += 32)
        {
            // The left side is the distance to the nearest stop. For x = 1290: 1338 % 296 = 154,
            // less 148 is 6, so the dot is left out.
            if (MathF.Abs((x - 100 + Step / 2) % Step - Step / 2) < 30)
                continue;      // a stop has its own stone
            p.Fill(p.Ink, Disc(On(x), 9.5f));
            p.Fill(p.World.Tone(0), Disc(On(x), 7));
        }
    }

    private static void Flag(Paper p, SKPoint at)
    {
        // The position stands where MainMenu passes its running time, so neighbouring flags are
        // caught at different moments of their wave.
        Look.Flag.Draw(p, at, Team.You, 0.6f, at.X / 90, u: Style.Unit * 0.62f);
    }

    /// <summary>A prize on a pole; the next one is larger.</summary>
    private static void Sign(Paper p, SKPoint at, Prize prize, bool next)
    {
        // The card ends 96 or 70 above the stop, and the pole reaches up 110, so its top is hidden
        // behind the card.
        float w = next ? 232 : 176, h = next ? 286 : 214, top = at.Y - h - (next ? 96 : 70), x = at.X - w / 2;
        var pole = Box(at.X - 6, at.Y - 110, 12, 112, 5);
        p.Fill(p.Ink, Disc(at, 19));
        p.Fill(p.World.Tone(0), Disc(at, 15));
        p.Cut(p.World.Tone(7.4f), p.World.Tone(3), P(-1, 0), 2, pole);
        var card = Box(x, top, w, h, Style.Round);
        var window = Box(x + 11, top + 11, w - 22, h - 76, 12);
        Parts.Card(p, card, next ? Style.Gold : Rarity.Colors[prize.Rank], next ? 12 : 7);
        SKPoint middle = P(at.X, top + 11 + (h - 76) / 2);
        Halo.Draw(p, window, middle, w * 0.32f, prize.Rank);
        prize.Draw(p, middle, w * 0.33f);
        Parts.Name(p, prize.Label, at.X, top + h - 22, w - 20, next ? 40 : 28, p.Ink);
    }
}
