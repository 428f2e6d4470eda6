using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The scenery of the swamp arena: hanging moss, bent trees and still water.</summary>
internal sealed class Swamp : Scenery
{
    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random)
    {
        var edge = new List<SKPoint>();
        float gap, strand, thick = 10 + s.Tone * 3;
        for (float x = s.X - s.HalfWidth; x < s.X + s.HalfWidth; x += gap + strand)
        {
            gap = thick * random(0.9f, 3.2f);
            strand = thick * random(0.7f, 1.5f);
            float here = s.GetEdgeY(x), there = s.GetEdgeY(x + gap + strand);
            if (MathF.Abs(here - there) > 60)               // too steep for strands of moss
            {
                edge.Add(P(x, here));
                continue;
            }
            float up = random(0, thick);
            float down = MathF.Max(s.GetEdgeY(x + gap), there) + thick * thick / strand * random(0.8f, 3.4f);
            edge.AddRange([P(x, here - up), P(x + gap, s.GetEdgeY(x + gap) - up), P(x + gap, down), P(x + gap + strand, down)]);
        }
        return ([.. edge, P(edge[^1].X, 1300), P(edge[0].X, 1300)], 40);
    }

    public override (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random) =>
        (GetFingerEdge(height, () => random(16, 60), random), 30);

    /// <summary>Returns a tree with spreading roots and pointed branches.</summary>
    private static SKPath[] Tree(float x, float foot, float h, float w, int lean)
    {
        SKPoint On(float up, float side) => P(x + lean * h * (0.1f * up * up + side), foot - h * up);
        SKPath Branch(float from, float reach, float to, float thick) => Brush(
            [On(from - 0.08f, 0), On(from + (to - from) * 0.5f, reach * 0.5f), On(to, reach)], w * thick, w * thick * 0.75f, w * 0.06f);
        return [
            Brush([On(-0.1f, 0), On(0.4f, -0.02f), On(0.8f, 0), On(1.2f, 0.1f)], w * 1.4f, w * 0.9f, w * 0.7f, w * 0.06f),
            Brush([On(0.16f, 0), On(0, -w / h), On(-0.12f, -2 * w / h)], w, w * 0.6f, w * 0.2f),
            Brush([On(0.16f, 0), On(0, w / h), On(-0.12f, 2 * w / h)], w, w * 0.6f, w * 0.2f), Branch(0.5f, 0.42f, 0.86f, 0.5f),
            Branch(0.62f, -0.34f, 1.02f, 0.5f), Branch(0.84f, -0.14f, 1.3f, 0.5f), Branch(0.8f, 0.3f, 1.08f, 0.4f)];
    }

    public override IEnumerable<Sheet> GetLand()
    {
        yield return new(2.2f, [
            Hill(P(-20, 790), P(500, 770), P(1000, 780), P(1500, 764), P(1940, 790)), .. Tree(500, 800, 250, 20, 1),
            .. Tree(700, 800, 210, 16, -1), .. Tree(1420, 800, 260, 20, -1), .. Tree(1560, 800, 200, 15, 1)]);
        yield return new(3.4f, [
            Hill(P(740, 1000), P(840, 850), P(1000, 812), P(1200, 816), P(1340, 860), P(1440, 1000)), .. Tree(900, 840, 230, 26, -1),
            .. Tree(1290, 850, 260, 28, 1), Poly(4, P(1010, 700), P(1160, 690), P(1172, 790), P(1004, 792)),
            Thorn(P(1086, 712), 230, 190, -46), Box(1020, 780, 12, 90), Box(1144, 780, 12, 90), Box(990, 786, 196, 10, 3)])
        {
            LitSides = [Thorn(P(1150, 712), 102, 186, -110), Poly(0, P(1146, 714), P(1164, 714), P(1172, 786), P(1152, 786))],
            Windows = [Arch(1056, 780, 32, 60), Box(1104, 728, 34, 28, 4)],
        };
        yield return new(4.4f, [Ground(P(-20, 862), P(1940, 862))])
        {
            LitSides = [
                .. new[] {
                    (1120, 880, 240), (1090, 902, 150), (1150, 924, 190), (1110, 948, 90), (760, 892, 110), (1420, 900, 130) }.Select(
                    r => Box(r.Item1 - r.Item3 / 2, r.Item2, r.Item3, 8, 4))],
        };
        yield return new(5.8f, [
            Hill(P(-20, 930), P(300, 940), P(640, 920), P(900, 990), P(1200, 1010), P(1480, 930), P(1940, 940)),
            .. Enumerable.Range(0, 14).Select(i => Brush(
                [P(480 + i * 22, 980), P(476 + i * 22, 900 - i * 37 % 50), P(462 + i * 22 - i * 13 % 20, 830 - i * 37 % 60)], 8, 5, 1)),
            .. Enumerable.Range(0, 12).Select(i => Brush(
                [P(1400 + i * 20, 980), P(1396 + i * 20, 900 - i * 29 % 50), P(1384 + i * 20 - i * 17 % 20, 830 - i * 41 % 60)], 8, 5,
                1))]);
        yield return new(6.8f, [Hill(P(-20, 1000), P(400, 1030), P(800, 1010), P(1200, 1046), P(1940, 1000))]);
    }

    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        float x = top.X, y = top.Y, half = 133;
        SKPoint On(float dx, float dy) => P(x + dx * inward, y + dy);
        SKPoint light = P(inward * 0.8f, -0.6f);
        SKPath[] stump = [
            Poly(30, On(-104, 12), On(104, 12), On(84, 150), On(96, 300), On(140, 460), On(-140, 460), On(-100, 300), On(-90, 150)),
            Brush([On(70, 130), On(104, 260), On(150, 430)], 50, 44, 20), Brush([On(-70, 130), On(-110, 270), On(-150, 430)], 50, 44, 20)];
        p.Shadow(12, 7, stump);
        p.Cut(w.Tone(6.7f), w.Tone(3.6f), light, 3, stump);
        p.Fill(
            w.Tone(6.2f), Brush([On(30, 60), On(24, 160), On(44, 330)], 8, 12, 4),
            Brush([On(-30, 70), On(-40, 180), On(-30, 340)], 10, 10, 4), Brush([On(66, 70), On(60, 130), On(70, 200)], 8, 8, 3));
        foreach (var (dx, dy, r) in new[] { (88, 150, 34), (100, 196, 24) })
            p.Cut(w.Tone(3.4f), w.Tone(1), P(0, -1), 3, Arch(On(dx, 0).X, y + dy, r * 2, r));
        p.Cut(w.Tone(7.2f), w.Tone(5), light, 2, [
            .. new[] { (-112, 50), (-88, 84), (-60, 44), (-20, 60), (18, 36), (52, 66), (82, 42), (112, 74) }.Select(
                s => Box(On(s.Item1, 0).X - 9, y + 10, 18, s.Item2, 9))]);
        p.Cut(w.Tone(7.2f), w.Tone(1), P(0, -1), 4, Box(x - half, y, half * 2, 30, 14));
    }

    public override WeatherParameters Weather => new(90, 300, 900, 640, 6, 13) { Spin = 0 };

    private static readonly (Depth Layer, SKPoint At)[] eyes = [
        (Depth.Far, P(505, 690)), (Depth.Far, P(705, 712)), (Depth.Landmark, P(902, 760)), (Depth.Landmark, P(1292, 742)), (Depth.Far, P(1424, 684)),
        (Depth.Far, P(1562, 716)), (Depth.Near, P(620, 884)), (Depth.Near, P(1450, 880)), (Depth.Middle, P(1180, 900))];

    public override void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
        DrawEyes(p, m, layer);
        if (layer is Depth.Landmark or Depth.Near)
            DrawFireflies(p, m, layer == Depth.Near ? 0 : 1);
    }

    /// <summary>Draws pairs of eyes among the trees: one pair at a time, or all of them for three seconds after a headshot.</summary>
    private static void DrawEyes(Paper p, SceneryState m, Depth layer)
    {
        for (int i = 0; i < eyes.Length; i++)
        {
            if (eyes[i].Layer != layer)
                continue;
            float blink = MathF.Min(1, 8 * MathF.Abs(MathF.Sin(m.Time * 1.1f + i)));
            float open = GetOpening(m.Headshot);
            if ((int)(m.Time / 3) % eyes.Length == i) open = MathF.Max(open, GetOpening(m.Time % 3));
            if (open * blink < 0.05f)
                continue;
            foreach (int side in new[] { -1, 1 })
                p.Fill(p.World.Tone(0), Disc(eyes[i].At + P(side * 8, 0), 5, 9 * open * blink));
        }

        static float GetOpening(float time) => Math.Clamp(MathF.Min(6 * time, 10 * (3 - time)), 0, 1);
    }

    /// <summary>
    /// Draws every second firefly, starting at index <paramref name="first"/>. The stronger the wind, the fewer fireflies there are.
    /// </summary>
    private void DrawFireflies(Paper p, SceneryState m, int first)
    {
        float count = 18 * (1 - MathF.Abs(m.Wind));
        for (int i = first; i < count; i += 2)
            DrawParticle(
                p, P(330 + i * 277 % 1260 + 30 * MathF.Sin(m.Time * 0.7f + i), 600 + i * 131 % 330 + 24 * MathF.Sin(m.Time * 0.9f + i * 2)),
                (9 + i % 3 * 2) * MathF.Min(1, count - i), 0);
    }

    /// <summary>Draws a raindrop as a thin sliver that leans with the wind.</summary>
    public override void DrawWeatherParticle(Paper p, SKPoint at, float size, float turn)
    {
        var drop = Moved(
            Poly(0, P(0, -size * 4), P(size * 0.3f, size), P(0, size * 1.5f), P(-size * 0.3f, size)), at, turn);
        p.Fill(p.World.Tone(size > 7 ? 0.5f : 3), drop);
    }

    /// <summary>Returns the colours and relative sizes of the paper sheets that form a splash of water.</summary>
    protected override (SKColor, float)[] GetSplashSheets(PaperWorld world) => [(world.Tone(4.4f), 1), (world.Tone(2), 0.6f)];

    protected override void DrawSplashParticle(Paper p, SKPoint at, float size, float turn) => p.Fill(p.World.Tone(2), Drop(at, size, 0, turn - 90));

    /// <summary>Draws a firefly.</summary>
    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        var spark = Disc(at, size * 0.36f);
        p.Glow(at, size * 3, Element.Spark.Middle, 0.6f);
        p.Fill(Element.Fire.Inner, spark);
    }
}
