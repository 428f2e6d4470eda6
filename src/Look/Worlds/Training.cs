using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// The scenery of the training arena, which looks unfinished: plain paper with dashed cutting lines. A windmill shows the wind.
/// </summary>
internal sealed class Training : Scenery
{
    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random) =>
        ([.. GetRimPoints(s, () => 24), P(s.X + s.HalfWidth, 1300), P(s.X - s.HalfWidth, 1300)], 60);

    public override (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random) =>
        (GetCurvedEdge(height, () => random(180, 300), 1, _ => random(-1, 1)), 400);

    public override IReadOnlyList<Cloud> Clouds { get; } = PathArena.Keep(() => new Cloud[]
    {
        new(380, 420, Poly(
            400, P(-160, 30), P(-150, -10), P(-70, -10), P(-60, -60), P(50, -60), P(60, -24), P(130, -24), P(150, 30))),
        new(1500, 410, Poly(400, P(-110, 24), P(-100, -6), P(-30, -6), P(-20, -46), P(50, -46), P(60, -6), P(110, 24))),
    });

    protected override void DrawSkyDetails(Paper p, int sheet, SKPath hole) =>
        DrawCuttingLine(p, SkySheet.Default[sheet].Tone, Grow(hole, 22));

    protected override void DrawCloudDetails(Paper p, float tone, SKPath cloud) => DrawCuttingLine(p, tone, cloud.Less(Rim(cloud, 13)));

    /// <summary>Draws a dashed line on a sheet of the given tone.</summary>
    private static void DrawCuttingLine(Paper p, float tone, SKPath line)
    {
        using var dash = SKPathEffect.CreateDash([16, 12], 0);
        using var pen = new SKPaint
        {
            IsAntialias = true,
            IsStroke = true,
            StrokeWidth = 3,
            StrokeCap = SKStrokeCap.Round,
            Color = p.World.Tone(tone - 0.9f),
            PathEffect = dash
        };
        p.Canvas.DrawPath(line, pen);
    }

    private static SKPath Tree(float x, float foot, float h, bool round) =>
        round
            ? Disc(P(x, foot - h * 0.66f), h * 0.34f).With(Box(x - h * 0.04f, foot - h * 0.5f, h * 0.08f, h * 0.6f))
            : Poly(3, P(x - h * 0.28f, foot - h * 0.16f), P(x, foot - h), P(x + h * 0.28f, foot - h * 0.16f)).With(
                Box(x - h * 0.04f, foot - h * 0.3f, h * 0.08f, h * 0.4f));

    public override IEnumerable<Sheet> GetLand()
    {
        yield return new(2.2f, [Hill(P(-20, 790), P(300, 740), P(620, 770), P(960, 720), P(1400, 760), P(1680, 730), P(1940, 780))]);
        yield return new(3.3f, [
            Hill(P(560, 1000), P(760, 850), P(980, 800), P(1200, 830), P(1420, 1000)),
            Poly(4, P(950, 820), P(966, 610), P(1034, 610), P(1050, 820)), Thorn(P(1000, 614), 96, 76, -16)])
        {
            LitSides = [Poly(2, P(1012, 612), P(1032, 612), P(1048, 804), P(1016, 804))],
            Windows = [Arch(1000, 806, 26, 46), Disc(P(1000, 690), 10)],
        };
        yield return new(4.5f, [
            Hill(P(-20, 870), P(400, 850), P(900, 880), P(1400, 850), P(1940, 870)), Tree(540, 866, 130, true), Tree(620, 870, 100, false),
            Tree(1390, 862, 120, false)]);
        // Paper rectangles around the two uncut trees.
        yield return new(4.1f, [Box(1428, 706, 124, 176, 4), Box(664, 778, 84, 112, 4)]);
        yield return new(5.7f, [Hill(P(-20, 940), P(500, 960), P(1000, 930), P(1500, 970), P(1940, 940))]);
        yield return new(6.8f, [Hill(P(-20, 1020), P(500, 1000), P(1000, 1040), P(1500, 1010), P(1940, 1020))]);
    }

    /// <summary>Outlines of two trees drawn as dashed cutting lines, as if they still had to be cut out.</summary>
    private static readonly SKPath[] uncutTrees = PathArena.Keep(() => new[] { Tree(1490, 868, 142, true), Tree(706, 874, 84, true) });

    public override WeatherParameters Weather => new(14, 110, 20, 480, 6, 15) { Spin = 4 };

    /// <summary>Draws a platform of corrugated cardboard.</summary>
    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        float x = top.X, y = top.Y, half = 133;
        SKPath[] box = [Box(x - 112, y + 20, 224, 460)];
        p.Shadow(12, 7, box);
        for (int i = 0; i < 10; i++)
        {
            float left = x - 116 + MathF.Sin(i * 4.1f) * 9, up = y + 28 + i * 40;
            p.Cut(w.Tone(6.9f), w.Tone(4.6f), P(0, -1), 2.5f, Box(left, up, 232, 40, 2));
            using var b = new SKPathBuilder();
            b.MoveTo(left + 4, up + 20);
            for (int k = 0; k < 28; k++)
                b.QuadTo(left + 8 + k * 8, up + (k % 2 == 0 ? 4 : 36), left + 12 + k * 8, up + 20);
            var wave = b.Done();
            p.Outline(w.Tone(6), 3.5f, wave);
        }
        p.Cut(w.Tone(7.3f), w.Tone(1), P(0, -1), 4, Box(x - half, y, half * 2, 30, 3));
    }

    /// <summary>Draws a scrap of paper.</summary>
    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        var scrap = Moved(Poly(0, P(-size, size * 0.5f), P(size * 0.8f, size * 0.3f), P(size * 0.1f, -size * 0.7f)), at, turn);
        p.Fill(p.World.Tone(3.6f), scrap);
    }

    private static void DrawPaperPlane(Paper p, SKPoint at, float size, float degrees)
    {
        PaperWorld w = p.World;
        p.Cut(w.Tone(3.2f), w.Tone(1), P(0, -1), 2, Moved(Poly(0, P(size, 0), P(-size, -size * 0.5f), P(-size * 0.6f, 0)), at, degrees));
        p.Fill(w.Tone(4.2f), Moved(Poly(0, P(size, 0), P(-size * 0.6f, 0), P(-size * 0.46f, size * 0.36f)), at, degrees));
        p.Fill(w.Tone(2.4f), Moved(Poly(0, P(size, 0), P(-size * 0.46f, size * 0.36f), P(-size * 0.9f, size * 0.14f)), at, degrees));
    }

    /// <summary>
    /// Draws a chain of dancing paper dolls. <paramref name="rise"/> is how far they have risen from behind the land, from 0 to 1.
    /// </summary>
    private static void DrawPaperDolls(Paper p, float x, float foot, int count, float rise, float time)
    {
        PaperWorld w = p.World;
        for (int i = 0; i < count; i++)
        {
            SKPoint at = P(x + i * 82, foot + 150 * (1 - rise) - 12 * MathF.Abs(MathF.Sin(time * 6 + i * 0.5f)));
            SKPath[] doll = [
                Drop(at - P(0, 116), 25, 0.2f), Poly(7, at + P(-13, -94), at + P(13, -94), at + P(30, -24), at + P(-30, -24)),
                Box(at.X - 17, at.Y - 28, 12, 60, 5), Box(at.X + 5, at.Y - 28, 12, 60, 5),
                Brush([at + P(-10, -84), at + P(-30, -92), at + P(-42, -118)], 12, 11, 10),
                Brush([at + P(10, -84), at + P(30, -92), at + P(42, -118)], 12, 11, 10)];
            p.Cut(w.Tone(3.3f), w.Tone(1.4f), P(0, -1), 2.5f, doll);
            p.Fill(w.Tone(1), Disc(at + P(-3, -114), 4, 8), Disc(at + P(10, -114), 4, 8));
        }
    }

    public override void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
        if (layer == Depth.Sky)
            DrawPlaneAndDolls(p, m);
        if (layer == Depth.Landmark)
            Windmill(p, m);
        if (layer == Depth.OuterSky)
            Scissors(p, m);
        if (layer == Depth.Middle)
            DrawUncutTrees(p);
    }

    /// <summary>Draws a paper plane that flies a loop. After a headshot, paper dolls appear and cheer.</summary>
    private static void DrawPlaneAndDolls(Paper p, SceneryState m)
    {
        float progress = m.Time / 14 % 1, loop = Math.Clamp((progress - 0.4f) / 0.2f, 0, 1) * 360;
        DrawPaperPlane(
            p,
            P(
                Lerp(-100, 2020, progress) + 90 * MathF.Sin(loop * MathF.PI / 180),
                470 - 90 * (1 - MathF.Cos(loop * MathF.PI / 180)) + 40 * MathF.Sin(progress * 9)), 44, -loop + 10 * MathF.Cos(progress * 9));
        if (m.Headshot is < 0 or > 3.2f)
            return;
        float t = MathF.Min(m.Headshot, 3.2f - m.Headshot) * 4, up = t >= 1 ? 1 : Engine.Ease.Smooth(t);
        DrawPaperDolls(p, 350, 776, 5, up, m.Time);
        DrawPaperDolls(p, 1240, 774, 5, up, m.Time + 0.3f);
    }

    /// <summary>
    /// Draws the scissors that move along the edge of the fourth sky sheet. They start over when they have left the screen.
    /// </summary>
    private static void Scissors(Paper p, SceneryState m)
    {
        SkySheet sheet = SkySheet.Default[3];
        float x = (540 + m.Time * 9) % 2160 - 120, y = sheet.GetEdgeY(x) - 22,
            slope = MathF.Atan2(sheet.GetEdgeY(x + 10) - sheet.GetEdgeY(x - 10), 20) * 180 / MathF.PI;
        Scissors(p, P(x, y), 74, slope, 15 + 9 * MathF.Sin(m.Time * 5));
    }

    private static void Scissors(Paper p, SKPoint at, float size, float degrees, float open)
    {
        PaperWorld w = p.World;
        foreach (int s in new[] { 1, -1 })
        {
            p.Canvas.Save();
            p.Canvas.Translate(at.X, at.Y);
            p.Canvas.RotateDegrees(degrees + s * open);
            p.Canvas.Scale(size);
            var blade = Poly(0.02f, P(1.1f, 0.02f * s), P(0.1f, -0.15f * s), P(-0.3f, -0.06f * s), P(-0.3f, 0.05f * s), P(0.1f, 0.03f * s));
            var ring = Disc(P(-0.62f, 0.16f * s), 0.36f, 0.25f).Less(Disc(P(-0.62f, 0.16f * s), 0.23f, 0.13f));
            p.Cut(w.Tone(s > 0 ? 1.6f : 2.4f), w.Tone(0), P(0, -1), 0.04f, blade);
            p.Cut(w.Tone(6.6f), w.Tone(4), P(0, -1), 0.04f, ring);
            p.Canvas.Restore();
        }
        p.Fill(w.Tone(6.6f), Disc(at, size * 0.06f));
    }

    private static void Windmill(Paper p, SceneryState m)
    {
        PaperWorld w = p.World;
        SKPoint hub = P(1000, 606);
        float spin = m.WindOffset * 200;
        // each sail of the paper windmill is a corner folded to the centre
        for (int i = 0; i < 4; i++)
        {
            float a = spin + i * 90;
            SKPoint u = Mul(Dir(a), 150), v = Mul(Dir(a + 90), 150);
            p.Cut(w.Tone(3.7f), w.Tone(2), P(0, -1), 2, Poly(0, hub, hub + Mul(u, 0.98f), hub + Mul(u, 0.62f) + Mul(v, 0.42f)));
            p.Fill(w.Tone(2.9f), Poly(0, hub, hub + Mul(u, 0.62f) + Mul(v, 0.42f), hub + Mul(v, 0.3f)));
        }
        p.Fill(w.Tone(5), Disc(hub, 9));
    }

    private static void DrawUncutTrees(Paper p)
    {
        using var dash = SKPathEffect.CreateDash([9, 7], 0);
        using var line = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 2.5f, Color = p.World.Tone(6), PathEffect = dash };
        foreach (SKPath tree in uncutTrees)
            p.Canvas.DrawPath(tree, line);
    }
}
