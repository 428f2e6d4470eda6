using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Scenery of the ice arena: the mouth of an ice cave, peaks and ice floes. All edges are straight.</summary>
internal sealed class Ice : Scenery
{
    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random)
    {
        var edge = new List<SKPoint>();
        float step = 60 + s.Tone * 22, next;
        int k = 0;
        for (float x = s.X - s.HalfWidth; x < s.X + s.HalfWidth; x += next, k++)
        {
            next = step * random(0.7f, 1.6f);
            SKPoint at = P(x, s.GetEdgeY(x) + step * random(-0.15f, 0.15f));
            edge.Add(at);
            if (k % 3 == 1)
                edge.AddRange([at + P(step * 0.1f, step * random(0.3f, 0.9f)), at + P(step * 0.24f, -step * 0.06f)]); // an icicle
        }
        return ([.. edge, P(s.X + s.HalfWidth, 1300), P(edge[0].X, 1300)], 0);
    }

    public override IReadOnlyList<Cloud> Clouds { get; } = PathArena.Keep(() => new Cloud[]
    {
        new(380, 410, Poly(
            0, P(-170, 16), P(-96, -22), P(10, -34), P(90, -18), P(176, 10), P(96, 30), P(60, 26), P(48, 60), P(30, 28), P(-60, 36))),
        new(1450, 400, Poly(0, P(-120, 10), P(-50, -24), P(40, -28), P(120, 4), P(30, 24), P(-10, 22), P(-20, 46), P(-36, 20))),
    });

    /// <summary>Returns the outlines of a mountain peak and of its side that faces the lamp.</summary>
    private static (SKPath Whole, SKPath Lit) Peak(float x, float foot, float w, float h)
    {
        float s = x < 1120 ? 1 : -1;
        SKPoint tip = P(x, foot - h);
        SKPoint waist = P(x + s * w * 0.1f, foot - h * 0.56f);
        SKPoint ridge = P(x - s * w * 0.03f, foot - h * 0.4f);
        return (
            Poly(
                0, P(x - s * w * 0.5f, foot + 300), P(x - s * w * 0.24f, foot - h * 0.5f), P(x - s * w * 0.1f, foot - h * 0.62f), tip,
                waist, P(x + s * w * 0.22f, foot - h * 0.4f), P(x + s * w * 0.5f, foot + 300)),
            Poly(
                0, tip, waist, P(x + s * w * 0.22f, foot - h * 0.4f), P(x + s * w * 0.5f, foot + 300), P(x + s * w * 0.1f, foot + 300),
                ridge));
    }

    private static Sheet Peaks(float tone, SKPath ground, params (float X, float Foot, float W, float H)[] peaks)
    {
        var all = peaks.Select(k => Peak(k.X, k.Foot, k.W, k.H)).ToArray();
        return new(tone, [.. all.Select(a => a.Whole), ground]) { LitSides = [.. all.Select(a => a.Lit)] };
    }

    public override IEnumerable<Sheet> GetLand()
    {
        yield return Peaks(
            2.3f, Ground(P(-20, 800), P(1940, 800)), (330, 800, 300, 130), (620, 800, 260, 190), (1440, 800, 280, 170),
            (1620, 800, 220, 110));
        yield return Peaks(
            3.3f, Ground(P(700, 860), P(1400, 860)), (820, 830, 150, 170), (900, 830, 170, 290), (1000, 830, 200, 420),
            (1130, 830, 150, 240), (1220, 830, 170, 300), (1320, 830, 130, 150));
        yield return new(4.3f, [Ground(P(-20, 846), P(300, 838), P(560, 852), P(980, 840), P(1300, 856), P(1940, 838))])
        {
            LitSides = [
                Poly(0, P(420, 880), P(640, 872), P(720, 886), P(560, 896)), Poly(0, P(900, 870), P(1240, 864), P(1320, 882), P(1040, 892)),
                Poly(0, P(1400, 900), P(1560, 892), P(1640, 908), P(1480, 916))],
        };
        yield return Peaks(
            5.6f, Ground(P(-20, 930), P(480, 950), P(760, 930), P(1120, 968), P(1500, 936), P(1940, 960)), (560, 950, 130, 150),
            (640, 950, 110, 90), (1480, 950, 150, 170), (1560, 950, 100, 100));
        yield return new(6.8f, [Ground(P(-20, 1010), P(420, 1030), P(700, 1006), P(1180, 1046), P(1940, 1000))]);
    }

    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        float x = top.X, y = top.Y, half = 133;
        SKPoint On(float dx, float dy) => P(x + dx * inward, y + dy);
        SKPath[] column = [Poly(0, On(-104, 20), On(104, 20), On(92, 130), On(112, 440), On(-118, 440), On(-90, 150))];
        p.Shadow(12, 7, column);
        p.Cut(w.Tone(6.5f), w.Tone(3.6f), P(inward * 0.8f, -0.6f), 3, column);
        p.Fill(w.Tone(5.6f), Poly(0, On(104, 20), On(92, 130), On(112, 440), On(50, 440), On(34, 150), On(56, 20)));
        p.Fill(w.Tone(6.1f), Poly(0, On(56, 20), On(34, 150), On(50, 440), On(-20, 440), On(-34, 110), On(-20, 20)));
        p.Cut(w.Tone(6.9f), w.Tone(4), P(inward * 0.8f, -0.6f), 2, [
            .. new[] { (-118, 30), (-92, 58), (-66, 36), (-30, 26), (6, 48), (34, 30), (76, 64), (104, 40) }.Select(
                i => Poly(0, On(i.Item1 - 13, 24), On(i.Item1 + 13, 24), On(i.Item1, 24 + i.Item2)))]);
        p.Cut(w.Tone(7.2f), w.Tone(4), P(0, -1), 0, Poly(2, On(-half, 4), On(half, 4), On(half - 14, 32), On(-half + 10, 32)));
        p.Fill(w.Tone(0.6f), Poly(
            7, On(-half - 3, 0), On(half + 3, 0), On(half + 1, 13), On(92, 11), On(74, 20), On(40, 11), On(-20, 12), On(-46, 22),
            On(-70, 12), On(-half - 2, 14)));
    }

    /// <summary>Snowflakes with trails that get longer the faster they fly.</summary>
    public override WeatherParameters Weather => new(90, 340, 90, 600, 6, 16) { Sides = 6, TrailLength = 0.011f };

    /// <summary>Draws slowly moving northern lights. After a headshot, they become brighter and reach down to the peaks.</summary>
    public override void DrawInFront(Paper p, SceneryState m, Depth layer)
    {
        if (layer != Depth.Sky)
            return;
        float bright = m.Headshot is < 0 or > 3 ? 0 : MathF.Sin(MathF.PI * m.Headshot / 3);
        for (int i = 0; i < 3; i++)
        {
            float Edge(int k, float side) =>
                380 + i * 34 + 26 * MathF.Sin(k * 0.7f + m.Time * (0.3f + i * 0.1f) + i * 2)
                    + side * (56 + 20 * MathF.Sin(k * 1.3f + m.Time * 0.5f) + 110 * bright);
            SKPoint[] upper = [.. Enumerable.Range(0, 15).Select(k => P(260 + k * 100 + i * 30, Edge(k, 0)))],
                lower = [.. Enumerable.Range(0, 15).Select(k => P(260 + k * 100 + i * 30, Edge(k, 1))).Reverse()];
            p.Fill(p.World.Tone(3.4f - i * 0.5f).WithAlpha((byte)(30 + 40 * bright)), Poly(0, [.. Smooth(upper, 5), .. Smooth(lower, 5)]));
        }
    }

    /// <summary>Returns the colours and relative sizes of the paper sheets that form a splash of water.</summary>
    protected override (SKColor, float)[] GetSplashSheets(PaperWorld world) => [(world.Tone(5), 1), (world.Tone(2.4f), 0.6f)];

    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        var flake = Poly(0, [.. Enumerable.Range(0, 6).Select(i => at + Mul(Dir(i * 60 - turn), size * 0.62f))]);
        p.Fill(SKColors.White, flake);
    }
}
