using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Scenery of the archers' camp in the evening, with tents and pointed trees. Used as the home page background.</summary>
public sealed class Camp : Scenery
{
    /// <summary>Position of the archer's feet on the home page.</summary>
    public static readonly SKPoint ArcherPosition = P(1030, 822);

    /// <summary>Position of the flagpole's base on the home page.</summary>
    public static readonly SKPoint FlagPosition = P(752, 828);

    private const int SparkCount = 7;

    private static readonly SKPoint FirePosition = P(1236, 836);

    public override float LampRadius => 240;
    public override SkySheet[] SkySheets => [
        new(1.1f, 985, 262, 0, 400, 330), new(1.9f, 985, 200, 0, 550, 391), new(3.1f, 985, 160, 0, 680, 430),
        new(4.5f, 985, 128, 0, 780, 462)];

    /// <summary>Returns the outline and corner radius of a sky sheet's opening, with concave curves like stretched tent canvas.</summary>
    public override (SKPoint[], float) GetOpeningOutline(SkySheet s, Func<float, float, float> random)
    {
        int n = 5 + (int)(s.Tone / 2);
        SKPoint On(float fraction, float far)
        {
            float x = MathF.Cos(fraction * MathF.PI), y = MathF.Sin(fraction * MathF.PI);
            return P(
                s.X - MathF.Sign(x) * MathF.Pow(MathF.Abs(x), 0.75f) * s.HalfWidth * far, s.Top + s.Drop - MathF.Pow(y, 0.75f) * s.Drop * far);
        }
        SKPoint left = P(s.X - s.HalfWidth, s.Top + s.Drop + 120), right = P(s.X + s.HalfWidth, left.Y);
        return (
            GetConcaveCurves([
                P(left.X, 1300), left, .. Enumerable.Range(1, n - 1).Select(i => On((i + random(-0.3f, 0.3f)) / n, random(0.94f, 1.02f))),
                right, P(right.X, 1300)]), 0);
    }

    public override (SKPoint[] Points, float Round) GetEdgeOutline(float height, Func<float, float, float> random) =>
        (GetCurvedEdge(height, () => random(140, 260), 16, static fraction => 0.8f - 1.4f * MathF.Sin(fraction * MathF.PI)), 0);

    /// <summary>Connects points with concave curves, like the edge of stretched tent canvas.</summary>
    private static SKPoint[] GetConcaveCurves(SKPoint[] points)
    {
        var line = new List<SKPoint>();
        for (int i = 1; i < points.Length; i++)
        {
            SKPoint a = points[i - 1], b = points[i], d = b - a, mid = Mid(a, b) + Mul(P(d.Y, -d.X), 0.16f);
            for (float t = 0; t < 1; t += 1 / 16f)
                line.Add(Mul(a, (1 - t) * (1 - t)) + Mul(mid, 2 * t * (1 - t)) + Mul(b, t * t));
        }
        return [.. line, points[^1]];
    }

    public override IEnumerable<Sheet> GetLand()
    {
        yield return CreateSheet(
            2.2f, RollingHill(778, 24, 2), Tree(450, 790, 120), Tree(500, 786, 170), Tree(545, 784, 110), Tree(650, 780, 90),
            Tree(1560, 790, 150), Tree(1610, 796, 110));
        yield return CreateSheet(
            3.3f, RollingHill(808, 14, 4), Tent(600, 812, 190, 170), Tree(352, 826, 300), Tree(424, 828, 210), Tree(1600, 822, 240),
            Tree(1672, 826, 330));
        yield return CreateSheet(4.3f, RollingHill(850, 10, 6), Tent(1372, 838, 290, 256), Tree(286, 864, 380), Tree(1740, 870, 420));
    }

    private static Sheet CreateSheet(float tone, SKPath ground, params Sheet[] objects) => new(tone, [ground, .. objects.SelectMany(t => t.Shapes)])
    {
        LitSides = [.. objects.SelectMany(t => t.LitSides)],
        Windows = [.. objects.SelectMany(t => t.Windows)],
    };

    private static SKPath RollingHill(float y, float swing, int seed) =>
        Hill([.. Enumerable.Range(0, 9).Select(i => P(-40 + i * 250, y + swing * MathF.Sin(i * 1.9f + seed)))]);

    /// <summary>Returns a tent with concave sides and a lit entrance.</summary>
    private static Sheet Tent(float x, float foot, float w, float h)
    {
        SKPath Cloth(float left, float right)
        {
            using var b = new SKPathBuilder();
            b.MoveTo(x, foot - h);
            b.QuadTo(x + left * 0.22f, foot - h * 0.46f, x + left, foot + 30);
            b.LineTo(x + right, foot + 30);
            b.QuadTo(x + right * 0.22f, foot - h * 0.46f, x, foot - h);
            b.Close();
            return b.Done();
        }
        SKPath pole = Box(x - h * 0.01f, foot - h * 1.12f, h * 0.02f, h * 0.16f),
            pennant = Poly(0, P(x, foot - h * 1.12f), P(x - h * 0.17f, foot - h * 1.07f), P(x, foot - h * 1.02f));
        return new(0, [Cloth(-w / 2, w / 2), pole, pennant])
        {
            LitSides = [x < 1000 ? Cloth(w * 0.1f, w / 2) : Cloth(-w / 2, -w * 0.1f)],
            Windows = [Cloth(-w * 0.12f, w * 0.12f)]
        };
    }

    private static Sheet Tree(float x, float foot, float h)
    {
        float side = x < 1000 ? 1 : -1;
        SKPath leaves = Thorn(P(x, foot - h * 0.12f), h * 0.27f, h * 0.88f, -h * 0.07f, 0.1f);
        SKPath half = Poly(
            0, P(x - h * 0.07f, foot - h * 1.02f), P(x + side * h, foot - h), P(x + side * h, foot), P(x + side * h * 0.03f, foot));
        return new(0, [leaves, Box(x - h * 0.016f, foot - h * 0.2f, h * 0.032f, h * 0.3f)]) { LitSides = [leaves.Intersect(half)] };
    }

    public override WeatherParameters Weather => new(6, 30, -60, 300, 8, 14);

    /// <summary>Draws a platform of upright logs with a deck on top.</summary>
    public override void DrawPlatform(Paper p, SKPoint top, int inward)
    {
        PaperWorld w = p.World;
        SKPath[] logs = [.. Enumerable.Range(0, 6).Select(i => Box(top.X - 114 + i * 38, top.Y + 14, 36, 500, 8))];
        p.Shadow(12, 7, logs);
        p.Cut(w.Tone(6.6f), w.Tone(4), P(inward, 0), 3, logs);
        p.Cut(w.Tone(7.2f), w.Tone(1), P(0, -1), 4, Box(top.X - 133, top.Y, 266, 30, 8));
    }

    /// <summary>Draws a spark from the campfire.</summary>
    public override void DrawParticle(Paper p, SKPoint at, float size, float turn)
    {
        p.Glow(at, size * 3, Element.Fire.Middle, 0.5f);
        p.Fill(Element.Fire.Inner, Disc(at, size * 0.3f));
    }

    /// <summary>
    /// Returns the wind on menu pages at the given time in seconds. It varies between -0.9 and -0.34, so it always blows to the left.
    /// </summary>
    public static float GetWind(float time) => -0.62f + 0.18f * MathF.Sin(time * 0.9f) + 0.1f * MathF.Sin(time * 2.3f + 1);

    /// <summary>
    /// Returns the integral of <see cref="GetWind"/> over time. Positions based on it, such as those of snowflakes, don't jump when the
    /// wind changes.
    /// </summary>
    public static float GetWindOffset(float time) => -0.62f * time - 0.2f * MathF.Cos(time * 0.9f) - 0.1f / 2.3f * MathF.Cos(time * 2.3f + 1);

    /// <summary>Draws the home page background with a still image of the campfire.</summary>
    public static void DrawWithFire(Paper p)
    {
        DrawBackground(p);
        DrawFire(p, 0);
    }

    /// <summary>
    /// Draws the home page background without the campfire, which is animated separately. The edges are dark, because the less important
    /// buttons are placed there.
    /// </summary>
    public static void DrawBackground(Paper p) => DrawBackground(p, null);

    /// <summary>Draws the home page background with decorations, but without the campfire.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="decorate">
    /// Called after each paper sheet of the land has been drawn, to add decorations. Sheets in front cover them. Can be null.
    /// </param>
    public static void DrawBackground(Paper p, Action<Sheet>? decorate)
    {
        DrawWorld(p, new(0, -0.7f), layer =>
        {
            if (decorate is null) return;
            foreach (var sheet in p.World.Scenery.GetLand().Where(sheet => sheet.Depth == layer)) decorate(sheet);
        });
        DrawFrame(
            p, 5.6f, P(150, 1300), P(216, 900), P(226, 560), P(322, 200), P(640, 132), P(1000, 96), P(1390, 128), P(1622, 206),
            P(1700, 560), P(1710, 900), P(1770, 1300));
        Raise(5.8f, P(-900, 930), P(-40, 900), P(300, 884), P(640, 860), P(1000, 842), P(1360, 860), P(1700, 890), P(1960, 896), P(2820, 930));
        DrawFrame(
            p, 6.9f, P(100, 1300), P(186, 900), P(228, 610), P(252, 156), P(560, 108), P(960, 58), P(1380, 104), P(1668, 156), P(1692, 610),
            P(1734, 900), P(1820, 1300));
        Raise(7, P(-900, 960), P(-40, 940), P(300, 900), P(640, 848), P(880, 823), P(1140, 823), P(1380, 848), P(1700, 900), P(1960, 930), P(2820, 960));
        p.Glow(FirePosition - P(0, 30), 190, Element.Fire.Middle, 0.5f);
        p.Grain();

        void Raise(float tone, params SKPoint[] top)
        {
            var hill = new Sheet(tone, [Hill(top)]);
            DrawSheet(p, hill);
            decorate?.Invoke(hill);
        }
    }

    /// <summary>Draws the campfire at the given time in seconds. The wind bends its flames.</summary>
    public static void DrawFire(Paper p, float time)
    {
        float wind = GetWind(time);
        foreach (var (size, color, swing) in new[] { (1f, Element.Fire.Outer, 0f), (0.68f, Element.Fire.Middle, 1.3f), (0.4f, Element.Fire.Inner, 2.1f) })
        {
            SKPath Tongue(float x, float wide, float high, float beat) => Thorn(
                FirePosition + P(x * size, 0), wide * size, high * size * (1 + 0.13f * MathF.Sin(time * beat + swing)),
                (wind * 20 + 5 * MathF.Sin(time * beat * 0.7f + swing)) * size, 0.1f);
            p.Fill(color, Tongue(0, 50, 88, 7), Tongue(-17, 28, 50, 11), Tongue(18, 26, 44, 9));
        }
        p.Fill(
            p.World.Tone(7.6f),
            Brush([FirePosition + P(-42, 6), FirePosition + P(40, -8)], 14, 11),
            Brush([FirePosition + P(-40, -8), FirePosition + P(42, 6)], 11, 14));
        for (int i = 0; i < SparkCount; i++)
        {
            float age = (time / 2.6f + i / (float)SparkCount) % 1;
            SKPoint at = FirePosition + P(-190 * age * age + 16 * MathF.Sin(time * 1.7f + i * 2), -50 - 240 * age);
            p.Fill(Element.Fire.Middle, Disc(at, 4.5f * (1 - age)));
        }
    }

    /// <summary>
    /// Draws a sheet of tent canvas that covers the whole screen except for a roughly round opening. <paramref name="seed"/> varies its
    /// shape.
    /// </summary>
    public static void DrawRoundOpening(Paper p, float tone, SKPoint at, float radiusX, float radiusY, int seed)
    {
        int n = 7 + seed % 3;
        radiusX *= GetStretch(p);
        SKPoint[] points = [.. Enumerable.Range(0, n + 1).Select(i =>
        {
            SKPoint d = Dir(90 + seed * 23 - i * 360f / n);
            return at + P(d.X * radiusX, d.Y * radiusY);
        })];
        DrawOpening(p, tone, Poly(0, GetConcaveCurves(points)));
    }

    private static void DrawFrame(Paper p, float tone, params SKPoint[] points)
    {
        p.Canvas.Save();
        StretchOpenings(p, Style.W / 2);
        DrawOpening(p, tone, Poly(0, GetConcaveCurves(points)));
        p.Canvas.Restore();
    }
}
