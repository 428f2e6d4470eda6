using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Scenery of the jungle arena at noon, with a river and the giant stone head of a sleeping archer. A headshot wakes the stone head up.
/// </summary>
internal sealed class Jungle : Scenery
{
    private static readonly SKPoint StoneHeadCenter = P(1000, 640);
    private const float StoneHeadRadius = 146;

    /// <summary>Centre veins of the leaves around each sky sheet's opening.</summary>
    private readonly ConcurrentDictionary<SkySheet, List<(SKPoint Foot, SKPoint Tip)>> ribs = new();

    public override float WaterSurface => 918;

    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random)
    {
        float wide = 34 + s.Tone * 13;
        var rim = GetRimPoints(s, () => wide * random(0.7f, 1.5f));
        var edge = new List<SKPoint>();
        var veins = new List<(SKPoint Foot, SKPoint Tip)>();
        for (int i = 0; i < rim.Count - 1; i++)
        {
            SKPoint a = rim[i], d = rim[i + 1] - a, n = P(-d.Y, d.X);
            float deep = random(0.7f, 1.9f) * (MathF.Abs(d.Y) > MathF.Abs(d.X) ? 0.5f : 1);
            SKPoint tip = a + Mul(d, random(0.3f, 0.7f)) + Mul(n, deep);
            for (int k = 0; k < 8; k++)
                edge.Add(GetBezierPoint(a, a + Mul(n, deep * 0.62f) + Mul(d, -0.06f), tip, k / 8f));
            for (int k = 0; k < 8; k++)
                edge.Add(GetBezierPoint(tip, a + Mul(n, deep * 0.62f) + Mul(d, 1.06f), rim[i + 1], k / 8f));
            veins.Add((Mid(a, rim[i + 1]) - Mul(n, 0.5f), tip));
        }
        ribs[s] = veins;                                    // added only when complete, because other threads may draw the same sky
        return ([.. edge, P(s.X + s.HalfWidth, 1300), P(s.X - s.HalfWidth, 1300)], 0);
    }

    public override (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random) =>
        (GetCurvedEdge(height, () => random(70, 130), 16, static fraction => -0.9f + 1.8f * MathF.Pow(1 - MathF.Abs(2 * fraction - 1), 0.6f)), 0);

    /// <summary>Returns a point on a quadratic Bézier curve.</summary>
    private static SKPoint GetBezierPoint(SKPoint a, SKPoint b, SKPoint c, float t) =>
        Mul(a, (1 - t) * (1 - t)) + Mul(b, 2 * t * (1 - t)) + Mul(c, t * t);

    protected override void DrawSkyDetails(Paper p, int sheet, SKPath hole)
    {
        SkySheet cut = SkySheets[sheet];
        foreach (var (foot, tip) in ribs[cut])
            p.Line(foot, Mid(foot, Mid(foot, tip)) + Mul(tip - foot, 0.5f), 2.5f, p.World.Tone(cut.Tone - 0.45f));
    }

    public override IEnumerable<Sheet> GetLand()
    {
        yield return new(2.2f, [
            Hill(P(-20, 780), P(200, 760), P(420, 700), P(640, 740), P(900, 720), P(1300, 740), P(1520, 690), P(1740, 750), P(1940, 770)),
            .. Palm(470, 730, 170, 10, 1), .. Palm(1480, 720, 190, 11, -1), .. Palm(1560, 740, 130, 9, 1)]);

        SKPoint c = StoneHeadCenter;
        SKPath head = Drop(c, StoneHeadRadius, -0.3f);
        var around = Disc(c + P(-120, 30), StoneHeadRadius * 1.14f, StoneHeadRadius * 2.1f);
        yield return new(3.3f, [
            Hill(P(660, 1000), P(730, 870), P(860, 838), P(1140, 838), P(1290, 860), P(1390, 1000)), Box(812, 796, 376, 60, 8),
            Box(844, 764, 312, 50, 8), head])
        {
            LitSides = [head.Less(around), Box(1128, 798, 58, 44, 6), Box(1104, 766, 50, 28, 6)],
        };
        // Leaves around the forehead of the stone head.
        yield return new(3.9f, [
            .. Enumerable.Range(0, 11).Select(i => (i - 5) / 5f).Select(u => Leaf(
                c + P(u * 130 - 4, -92 + 44 * u * u), 21, 62 + 26 * MathF.Abs(MathF.Sin(u * 9)), 90 - u * 26)),
            Brush([c + P(-142, -38), c + P(-76, -82), c + P(0, -98), c + P(72, -84), c + P(136, -44)], 12, 20, 12)]);
        yield return new(4.4f, [Ground(P(-20, 858), P(1940, 858))])
        {
            LitSides = [.. new[] { (1130, 876, 260), (1090, 898, 150), (1160, 920, 200), (700, 884, 130), (1430, 890, 120),
                (560, 912, 90) }.Select(r => Box(r.Item1 - r.Item3 / 2, r.Item2, r.Item3, 8, 4))],
        };
        yield return new(5.7f, [
            Hill(P(-20, 930), P(300, 926), P(640, 930), P(900, 990), P(1200, 1006), P(1480, 930), P(1940, 940)),
            .. Palm(560, 950, 250, 20, -1), .. Palm(1420, 950, 290, 22, 1), .. Fan(470, 960, 110), .. Fan(660, 965, 90),
            .. Fan(1520, 960, 120)]);
        yield return new(6.8f, [
            Hill(P(-20, 1020), P(400, 1040), P(800, 1030), P(1200, 1060), P(1940, 1010)), .. Fan(600, 1060, 110), .. Fan(830, 1070, 90),
            .. Fan(1060, 1080, 100)]);
    }

    /// <summary>Returns the outline of a pointed leaf. At 0 degrees it points to the right, and at 90 degrees down.</summary>
    internal static SKPath Leaf(SKPoint from, float wide, float length, float degrees)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(0, 0);
        b.QuadTo(length * 0.4f, -wide * 1.1f, length, 0);
        b.QuadTo(length * 0.4f, wide * 1.1f, 0, 0);
        b.Close();
        var leaf = b.Done();
        return Moved(leaf, from, degrees);
    }

    private static SKPath[] Fan(float x, float foot, float size) => [.. Enumerable.Range(0, 7).Select(i => Leaf(
        P(x, foot), size * 0.17f, size * (1.05f - MathF.Abs(i - 3) * 0.1f), -90 + (i - 3) * 24))];

    private static SKPath[] Palm(float x, float foot, float h, float w, int lean)
    {
        SKPoint crown = P(x + lean * h * 0.26f, foot - h);
        SKPath Frond(float degrees, float reach, float fall) // a palm leaf that bends over and ends in a point
        {
            SKPoint tip = crown + Mul(Dir(degrees), reach) + P(0, fall),
                top = crown + Mul(Dir(degrees), reach * 0.62f) - P(0, reach * 0.2f);
            using var b = new SKPathBuilder();
            b.MoveTo(crown);
            b.QuadTo(top - P(0, w * 0.7f), tip);
            b.QuadTo(top + P(0, w * 1.1f), crown);
            b.Close();
            return b.Done();
        }
        return [
            Brush([P(x, foot + 20), P(x + lean * h * 0.05f, foot - h * 0.5f), crown], w, w * 0.66f, w * 0.56f), Disc(crown, w * 0.5f),
            .. new[] {
                (8, 0.52f, 0.2f), (172, 0.52f, 0.2f), (40, 0.44f, 0.14f), (140, 0.44f, 0.14f), (74, 0.32f, 0.02f), (112, 0.34f, 0.04f),
                (-26, 0.42f, 0.14f), (206, 0.42f, 0.14f) }.Select(f => Frond(f.Item1, h * f.Item2, h * f.Item3))];
    }

    public override WeatherParameters Weather => new(10, 76, 46, 440, 11, 22);

    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        float x = top.X, y = top.Y, half = 133;
        SKPoint light = P(inward * 0.8f, -0.6f);
        SKPoint On(float dx, float dy) => P(x + dx * inward, y + dy);
        SKPath[] block = [Poly(10, On(-100, 16), On(100, 16), On(108, 460), On(-108, 460))];
        p.Shadow(12, 7, block);
        p.Cut(w.Tone(6.7f), w.Tone(3.6f), light, 3, block);
        p.Fill(w.Tone(6.25f), Box(x - 102, y + 108, 204, 7), Box(x - 104, y + 250, 208, 7), Drop(On(4, 190), 30, 0.2f * inward));
        p.Fill(w.Tone(6.7f), Disc(On(8, 190), 5, 10), Disc(On(24, 190), 5, 10));
        p.Fill(w.Tone(6.25f), [.. new[] { -76, 78 }.Select(at => Poly(0, On(at - 14, 228), On(at, 146), On(at + 14, 228)))]);
        SKPath[] roots = [
            Brush([On(-96, 20), On(-118, 120), On(-92, 230), On(-120, 420)], 16, 22, 18, 26),
            Brush([On(-60, 20), On(-74, 90), On(-100, 170)], 12, 12, 6)];
        p.Cut(w.Tone(7.1f), w.Tone(4.4f), light, 2, roots);
        p.Cut(w.Tone(7.1f), w.Tone(4.4f), light, 2, [
            .. new[] {
                (-116, 54, 100), (-90, 76, 84), (-58, 50, 96), (-26, 70, 88), (10, 46, 94), (44, 78, 86), (78, 56, 92),
                (110, 80, 80) }.Select(l => Leaf(On(l.Item1, 14), 18, l.Item2, l.Item3))]);
        p.Cut(w.Tone(7.3f), w.Tone(1), P(0, -1), 4, Box(x - half, y, half * 2, 28, 10));
    }

    /// <summary>Draws a leaf folded lengthways.</summary>
    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        var leaf = Leaf(at - Mul(Dir(-turn), size * 1.2f), size * 0.8f, size * 2.4f, turn);
        var half = Poly(0, at - Mul(Dir(-turn), size * 1.2f), at + Mul(Dir(-turn), size * 1.2f), at + Mul(Dir(-turn - 90), size * 2));
        p.Fill(p.World.Tone(4.2f), leaf);
        p.Canvas.Save();
        p.Canvas.ClipPath(half, antialias: true);
        p.Fill(p.World.Tone(5.2f), leaf);
        p.Canvas.Restore();
    }

    public override void DrawDiveSplash(Paper p, float progress)
    {
        SKColor foam = p.World.Tone(1.2f);
        for (int i = 0; i < 2; i++)                         // ripples
        {
            float half = (70 + 50 * i) * MathF.Sqrt(progress), thick = 7 * (1 - progress);
            p.Fill(foam, Box(-half, 10 + i * 13 - thick / 2, 2 * half, thick, thick / 2));
        }

        p.Canvas.Save();
        p.Canvas.ClipRect(new(-500, -500, 500, 2));         // the drops fall back into the water
        DrawSplash(
            p, progress, [(p.World.Tone(3), 1), (p.World.Tone(1.8f), 0.6f)],
            static (p, at, size, turn) => p.Fill(p.World.Tone(0.5f), Drop(at, size, 0, turn - 90)));
        p.Canvas.Restore();
    }

    public override void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
        if (layer == Depth.Sky)
            Parrots(p, m);
        if (layer == Depth.Landmark)
            DrawStoneWispling(p, m);
        if (layer == Depth.Middle)
            for (int i = 0; i < 3; i++)                     // ripples
                p.Fill(p.World.Tone(1.2f), Box(1000 - 90 - i * 34 + 10 * MathF.Sin(m.Time * 2 + i), 866 + i * 11, 180 + i * 68, 6, 3));
    }

    private static void Parrots(Paper p, SceneryState m)
    {
        PaperWorld w = p.World;
        for (int i = 0; i < 3; i++)
        {
            float progress = m.Time / 17 % 1, beat = 0.3f + 0.7f * MathF.Sin(m.Time * 8 + i * 1.9f);
            SKPoint at = P(Lerp(2100, -400, progress) + i * 150, 440 + i % 2 * 76 + 20 * MathF.Sin(progress * 12 + i));
            p.Cut(w.Tone(3.3f), w.Tone(1), P(0, -1), 1.5f, Birds.Wing(at + P(-6, -4), 46, 66, beat * 0.9f));
            p.Cut(
                w.Tone(4.3f), w.Tone(2), P(0, -1), 2, Disc(at + P(-36, -8), 13), Moved(Thorn(P(0, 0), 13, 17, 8), at + P(-46, -9), 226),
                Brush([at + P(-32, -5), at + P(-6, 4), at + P(30, 12), at + P(94, 24)], 22, 27, 15, 3),
                Brush([at + P(20, 10), at + P(80, 34)], 12, 2));
            p.Cut(w.Tone(4.3f), w.Tone(2), P(0, -1), 2, Birds.Wing(at + P(4, 2), 52, 78, beat));
            p.Fill(w.Tone(0.6f), Disc(at + P(-39, -11), 3.4f));
        }
    }

    /// <summary>
    /// Draws the eyes of the stone head, and the water that flows from a spring below it. The eyes open for three seconds after a headshot.
    /// </summary>
    private static void DrawStoneWispling(Paper p, SceneryState m)
    {
        PaperWorld w = p.World;
        float open = Math.Clamp(MathF.Min(5 * m.Headshot, 10 * (3 - m.Headshot)), 0, 1);
        foreach (float x in new[] { 20f, 96f })
        {
            SKPoint eye = StoneHeadCenter + P(x, 30);
            var socket = Disc(eye, 27, 46);
            p.Cut(w.Tone(4), w.Tone(2.2f), P(0, 1), 3, socket);
            p.Canvas.Save();
            p.Canvas.ClipPath(socket, antialias: true);     // the eyelid opens, and the lamp shines through
            if (open > 0)
                p.Fill(w.Tone(0), socket);
            p.Cut(w.Tone(3.5f), w.Tone(4.7f), P(0, 1), 5, Disc(eye - P(0, 18 + 84 * open), 40, 48));
            p.Canvas.Restore();
        }
        var spring = Arch(1000, 846, 130, 66);
        var water = Box(952, 806, 96, 64);
        p.Cut(w.Tone(4.5f), w.Tone(2.2f), P(0, -1), 3, spring);
        p.Cut(w.Tone(0.7f), w.Tone(0), P(0, -1), 3, water);
        for (int i = 0; i < 5; i++)                         // running water, with foam at the bottom
        {
            float run = (m.Time * 1.3f + i * 0.37f) % 1 * 60;
            p.Fill(w.Tone(2), Box(962 + i * 17, 808 + run * 0.7f, 6, MathF.Min(20, 62 - run), 3));
            p.Fill(w.Tone(0), Disc(P(956 + i * 22, 858), 13 + 3 * MathF.Sin(m.Time * 5 + i * 2), 7));
        }
    }
}
