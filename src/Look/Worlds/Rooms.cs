using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the page backgrounds of the shop and the workshop, without the objects in front of them.</summary>
public static class Rooms
{
    /// <summary>Draws the shop background: a market street in the evening.</summary>
    public static void Market(Paper p)
    {
        Scenery.DrawSky(p);
        p.Cut(p.World.Tone(7.6f), p.World.Tone(6.2f), P(0, -1), 4, Box(-Style.W, 1004, Style.W * 3, 200));
        p.Grain();
    }

    /// <summary>
    /// Draws the workshop background: the inside of a hollow tree, with moss around the lamp and a tree stump as a table.
    /// </summary>
    public static void Workshop(Paper p, SKPoint lamp)
    {
        PaperWorld w = p.World;
        p.Canvas.Clear(w.Tone(0.5f));
        p.Fill(w.Tone(0), Disc(lamp, 210));
        for (int i = 0; i < 5; i++)
        {
            var random = new Random(i * 13 + 4);
            SkySheet s = new(1.2f + i * 1.35f, lamp.X, lamp.Y - 290 - i * 66, 180 + i * 56, 330 + i * 120, 190);
            var (points, round) = w.Scenery.GetOpeningOutline(s, (a, b) => Lerp(a, b, random.NextSingle()));
            var hole = Poly(round, points);
            var sheet = Box(-Style.W, -Style.H, Style.W * 3, Style.H * 3).Less(hole);
            p.Canvas.Save();
            p.Canvas.ClipRect(hole.Bounds);
            p.Shadow(14, s.Tone + 1.4f, sheet);
            p.Canvas.Restore();
            p.Fill(w.Tone(s.Tone), sheet);
            p.Outline(w.Tone(s.Tone - 0.9f), 2.5f, hole);
        }
        var floor = Box(-Style.W, 1000, Style.W * 3, 200);
        p.Shadow(10, 8, floor);
        p.Cut(w.Tone(7), w.Tone(5), P(0, -1), 3, floor);
        SKPoint top = P(lamp.X, 908);
        SKPath[] stump = [
            Poly(40, top + P(-190, 6), top + P(190, 6), top + P(176, 90), top + P(250, 200), top + P(-250, 200), top + P(-176, 90)),
            .. new[] { -1, 1 }.Select(i => Brush([top + P(i * 130, 50), top + P(i * 200, 112), top + P(i * 330, 150)], 60, 46, 8))];
        p.Shadow(12, 8, stump);
        p.Cut(w.Tone(6.6f), w.Tone(3.6f), P(0, -1), 3, stump);
        foreach (var (x, y, high) in new[] { (-120, 40, 90), (-60, 56, 60), (10, 40, 110), (84, 60, 70), (136, 36, 70) })
            p.Fill(w.Tone(6.1f), Box(top.X + x, top.Y + y, 12, high, 6));
        p.Cut(w.Tone(7), w.Tone(0.5f), P(0, -1), 5, Box(top.X - 206, top.Y, 412, 34, 15));
        p.Grain();
    }
}
