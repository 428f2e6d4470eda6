using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// The scenery of the volcano arena at night: clouds of smoke with stars, glowing lava, and a dragon that passes behind the volcano.
/// </summary>
internal sealed class Volcano : Scenery
{
    private static readonly SKPoint Crater = P(960, 508);

    /// <summary>
    /// Returns an outline of rounded bulges, used for smoke and lava. <paramref name="getDepth"/> returns the depth of the next bulge
    /// relative to its width.
    /// </summary>
    private static IEnumerable<SKPoint> Billows(IReadOnlyList<SKPoint> line, Func<float> getDepth)
    {
        for (int i = 0; i < line.Count - 1; i++)
        {
            SKPoint d = line[i + 1] - line[i], n = Mul(P(-d.Y, d.X), getDepth());
            for (int s = 0; s < 12; s++)
            {
                float turn = s / 12f * MathF.PI;
                yield return line[i] + Mul(d, (1 - MathF.Cos(turn)) / 2) + Mul(n, MathF.Sin(turn));
            }
        }
    }

    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random)
    {
        float size = 26 + s.Tone * 23;
        bool big = false;
        var rim = GetRimPoints(s, () => size * ((big = !big) ? random(1.3f, 2.6f) : random(0.5f, 1)));
        for (int i = 1; i < rim.Count - 1; i++)
        {
            SKPoint d = rim[i + 1] - rim[i - 1];
            if (MathF.Abs(d.X) > MathF.Abs(d.Y))
                rim[i] += P(0, random(-0.3f, 0.3f) * size);
        }
        return ([.. Billows(rim, () => random(0.34f, 0.52f)), P(s.X + s.HalfWidth, 1300), P(s.X - s.HalfWidth, 1300)], 0);
    }

    public override (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random)
    {
        float size = 0;
        return (GetCurvedEdge(height, () => size = random(50, 170), 16, fraction => -0.6f + 0.011f * size * MathF.Sqrt(fraction * (1 - fraction))), 0);
    }

    public override IReadOnlyList<Cloud> Clouds { get; } = PathArena.Keep(() => new Cloud[]
    {
        new(580, 560, Puff(1, P(94, 0), P(62, -26), P(10, -40), P(-40, -24), P(-94, 0), P(-30, 8), P(34, 10))),
        new(1380, 610, Puff(5, P(70, 0), P(30, -24), P(-28, -22), P(-70, 0), P(0, 8))),
        new(-260, 590, Puff(3, P(80, 0), P(40, -30), P(-20, -26), P(-80, 0), P(0, 8))),
    });

    protected override int SheetsBehindClouds => 1;         // the third sheet hangs so low that it would hide them

    /// <summary>Returns a puff of smoke with bulges between the given points, which must run anticlockwise.</summary>
    private static SKPath Puff(int seed, params SKPoint[] points)
    {
        var random = new Random(seed);
        return Poly(0, [.. Billows([.. points, points[0]], () => 0.34f + 0.18f * random.NextSingle())]);
    }

    protected override float AdjustTone(float tone) => tone < 3 ? tone + 0.3f : MathF.Min(tone * 0.72f + 2.35f, 7.2f);

    protected override void DrawSkyDetails(Paper p, int sheet, SKPath hole)
    {
        if (sheet == 0)
            // craters, because the lamp is the moon in this world
            p.Fill(p.World.Tone(0.5f), Disc(P(1222, 566), 21), Disc(P(1240, 634), 13), Disc(P(1182, 516), 12), Disc(P(1196, 612), 8));
        if (sheet < 3)
        {
            // The sheets in front of the clouds are painted separately, and a glow would look different where nothing is behind it.
            p.Canvas.Save();
            if (sheet > 0)
                p.Canvas.ClipPath(hole, SKClipOperation.Difference, antialias: true);
            p.Glow(Crater, 330, p.World.Tone(1), 0.5f);
            p.Canvas.Restore();
            return;
        }
        var random = new Random(sheet);
        for (int i = 0; i < 70; i++)
        {
            SKPoint at = P(random.Next(1920), random.Next(560));
            float r = i % 9 == 0 ? 3.4f : 1.2f + random.NextSingle();
            if (hole.Contains(at.X, at.Y) || hole.Contains(at.X, at.Y + 14))
                continue;
            p.Fill(p.World.Tone(i % 9 == 0 ? 0.6f : 2.6f), Disc(at, r));
        }
    }

    public override IEnumerable<Sheet> GetLand()
    {
        yield return new(2.2f, [Hill(
            P(-20, 790), P(240, 770), P(470, 726), P(690, 764), P(900, 740), P(1300, 750), P(1500, 712), P(1740, 770), P(1940, 780))]);

        SKPoint c = Crater;
        using var rim = new SKPathBuilder();                // slopes that get steeper towards the top
        rim.MoveTo(c + P(-400, 370));
        rim.CubicTo(c + P(-210, 300), c + P(-120, 160), c + P(-62, 6));
        rim.QuadTo(c + P(-34, 20), c + P(-14, 8));
        rim.QuadTo(c + P(10, -6), c + P(30, 8));
        rim.QuadTo(c + P(46, 16), c + P(60, -4));
        rim.CubicTo(c + P(124, 160), c + P(230, 300), c + P(440, 370));
        rim.LineTo(c + P(1400, 690));
        rim.LineTo(c + P(-1360, 690));
        rim.Close();
        using var side = new SKPathBuilder();
        side.MoveTo(c + P(30, 8));
        side.QuadTo(c + P(46, 16), c + P(60, -4));
        side.CubicTo(c + P(124, 160), c + P(230, 300), c + P(440, 370));
        side.LineTo(c + P(1400, 690));
        side.LineTo(c + P(620, 690));
        side.LineTo(c + P(200, 370));
        side.CubicTo(c + P(130, 290), c + P(100, 240), c + P(74, 180));
        side.CubicTo(c + P(88, 120), c + P(30, 80), c + P(30, 8));
        side.Close();
        yield return new(3.3f, [rim.Done(), Hill(P(600, 1000), P(700, 850), P(860, 806), P(1160, 800), P(1330, 850), P(1440, 1000))])
        {
            LitSides = [side.Done(), .. Lava(12)],
            Windows = Lava(0),
        };
        yield return new(4.5f, [Hill(P(-20, 856), P(300, 846), P(640, 858), P(1000, 848), P(1400, 858), P(1940, 846))])
        {
            Windows = [.. new[] { (938, 872, 230), (900, 894, 150), (990, 916, 190), (1180, 884, 120), (620, 886, 90),
                (1470, 892, 110) }.Select(r => Box(r.Item1 - r.Item3 / 2, r.Item2, r.Item3, 7, 3.5f))],
        };
        yield return new(5.8f, [Pillows(930, 70, 3), .. new[] { (500, 130), (546, 200), (590, 120), (1440, 150), (1490, 220),
            (1530, 110) }.Select(t => Thorn(P(t.Item1, 960), t.Item2 * 0.3f, t.Item2, t.Item2 * -0.16f))]);
        yield return new(6.8f, [Pillows(1012, 100, 8)]);
    }

    /// <summary>Returns the lava flows on the slope. <paramref name="extraWidth"/> is added to the width of each flow.</summary>
    private static SKPath[] Lava(float extraWidth)
    {
        SKPath Flow(float x, float y, float wide, params (float X, float Y)[] line) => Brush(
            [Crater + P(x, y), .. line.Select(l => Crater + P(x + l.X, y + l.Y))], wide + extraWidth, wide * 0.5f + extraWidth, wide * 0.8f + extraWidth,
            wide * 0.2f + extraWidth * 0.7f);
        return [
            Flow(-14, 2, 30, (-16, 60), (-4, 120), (-34, 200), (-62, 260), (-58, 310)), Flow(-34, 166, 10, (24, 56), (36, 110), (28, 170)),
            Flow(-76, 262, 9, (-14, 30), (-30, 66)), Flow(32, 4, 18, (8, 60), (30, 120), (34, 190), (60, 240)),
            Flow(-46, 14, 10, (-16, 56), (-22, 116))];
    }

    /// <summary>Returns a layer of solidified lava with a lumpy upper edge.</summary>
    private static SKPath Pillows(float y, float size, int seed)
    {
        var random = new Random(seed);
        var line = new List<SKPoint>();
        for (float x = 1990; x > -300; x -= size * (0.7f + random.NextSingle()))
            line.Insert(0, P(x, y + size * 0.4f * MathF.Sin(x / 260)));
        line = [.. ExtendLine([.. line]).Reverse()];
        return Poly(0, [.. Billows(line, () => 0.2f + random.NextSingle() * 0.2f), P(line[^1].X, 1200), P(line[0].X, 1200)]);
    }

    public override WeatherParameters Weather => new(26, 130, -90, 380, 9, 21) { Spin = 3 };

    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        float x = top.X, y = top.Y, half = 133;
        SKPoint light = P(inward * 0.8f, -0.6f);
        SKPoint On(float dx, float dy) => P(x + dx * inward, y + dy);
        SKPath[] core = [Poly(20, On(-108, 20), On(108, 20), On(116, 460), On(-116, 460))];
        p.Shadow(12, 7, core);
        float[][] rows = [
            [-118, -30, 44, 118], [-112, -66, 14, 116], [-120, -14, 66, 120], [-118, -52, 30, 122], [-124, 0, 76, 124],
            [-122, -40, 50, 122]];
        for (int r = 0; r < rows.Length; r++)               // the cracks glow brighter further down
        {
            p.Fill(w.Tone(6 - r * 0.75f), Box(x - 104, y + 26 + r * 66, 208, 80));
            for (int i = 0; i < 3; i++)
            {
                float from = rows[r][i] + 2, to = rows[r][i + 1] - 2, upper = 26 + r * 66 + (i * 3 + r) % 4 * 3;
                p.Cut(w.Tone(6.7f), w.Tone(4.8f), light, 2.5f, Poly(
                    20, On(from, upper), On(to, upper + 3), On(to - 2, upper + 66), On(from + 2, upper + 64)));
            }
        }
        p.Cut(w.Tone(7.2f), w.Tone(4.6f), light, 2, [
            .. new[] { (-104, 26), (-58, 32), (-6, 28), (46, 34), (98, 28) }.Select(l => Disc(On(l.Item1, 24), l.Item2, 24))]);
        p.Cut(w.Tone(7.3f), w.Tone(1), P(0, -1), 4, Box(x - half, y, half * 2, 30, 15));
    }

    /// <summary>Returns the colours and relative sizes of the paper sheets that form a splash of lava.</summary>
    protected override (SKColor, float)[] GetSplashSheets(PaperWorld world) =>
        [(Element.Fire.Outer, 1), (Element.Fire.Middle, 0.72f), (Element.Fire.Inner, 0.4f)];

    /// <summary>Draws an ember.</summary>
    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        var edge = Moved(
            Poly(
                size * 0.1f, P(-size * 0.5f, -size * 0.3f), P(size * 0.55f, -size * 0.2f), P(size * 0.3f, size * 0.4f),
                P(-size * 0.4f, size * 0.3f)), at, turn);
        p.Fill(Element.Fire.Outer, edge);
        p.Fill(Element.Fire.Inner, Disc(at, size * 0.2f));
    }

    public override void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
        if (layer != Depth.Sky)
            return;
        var (flight, time) = DragonFlight.Find(m);
        flight.Draw(p, time);
    }

    /// <summary>Draws the smoke that rises from the crater. After a headshot, the volcano erupts for three seconds.</summary>
    public override void DrawBehind(Paper p, SceneryState m, Depth layer)
    {
        if (layer != Depth.Landmark)
            return;
        PaperWorld w = p.World;
        const int puffs = 12;
        (SKPoint At, float R)[] smoke = [.. Enumerable.Range(0, puffs).Select(i =>
        {
            float age = (i + m.Time % 1) / puffs, side = (i - MathF.Floor(m.Time)) % 2 == 0 ? 1 : -1;
            return (Crater + P(m.Wind * 330 * age * age + side * (8 + 34 * age), 12 - 300 * age), 20 + 62 * MathF.Pow(age, 0.8f));
        })];
        p.Cut(w.Tone(4.2f), w.Tone(2), P(0.4f, 1), 3, [.. smoke.Select(s => Disc(s.At, s.R))]);
        p.Fill(w.Tone(3.7f), [.. smoke.Select(s => Disc(s.At + P(s.R * 0.14f, s.R * 0.16f), s.R * 0.66f))]);
        if (m.Headshot is < 0 or > 3)
            return;
        float gush = MathF.Sin(MathF.PI * m.Headshot / 3);
        SKPath[] jets = [.. Enumerable.Range(-2, 5).Select(i => Brush(
            [Crater + P(i * 12, 30), Crater + P(i * 26, -70 * gush), Crater + P(i * 58, (MathF.Abs(i) * 34 - 150) * gush)], 26, 22, 4))];
        p.Cut(w.Tone(0.4f), w.Tone(2), P(0, 1), 5, jets);
        for (int i = 0; i < 16; i++)
        {
            float t = m.Headshot - i % 4 * 0.14f, up = 330 + i * 37 % 190, r = 15 - i % 4 * 2;
            if (t < 0)
                continue;
            SKPoint at = Crater + P((i - 7.5f) * 34 * t, 20 - up * t + 250 * t * t);
            p.Cut(w.Tone(5), w.Tone(0.6f), P(0, 1), 4, Moved(
                Poly(2, P(-r, -r * 0.5f), P(r * 0.3f, -r), P(r, r * 0.2f), P(0, r)), at, i * 50 + t * 200));
        }
    }
}
