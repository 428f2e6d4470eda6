using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the visual effects on objects such as birds, crates and shields, based on their outlines. The canvas must be upright, even if the
/// object is rotated.
/// </summary>
internal static class OutlineCuts
{
    public static void Behind(Paper p, SKPath outline, Ailment ailment, float s, float wind, float time)
    {
        switch (ailment)
        {
            case Ailment.Burning: Fire(p, outline, s, wind, time); break;
            case Ailment.Smoking: Smoke(p, outline, s, wind, time); break;
            case Ailment.Electrified: Aura(p, outline); break;
        }
    }

    public static void Before(Paper p, SKPath outline, Ailment ailment, float s, float wind, float time)
    {
        switch (ailment)
        {
            case Ailment.Burning: Sparks(p, outline, s, wind, time); break;
            case Ailment.Frozen: Block(p, outline, s); break;
            case Ailment.Frosted: Crust(p, outline, s); break;
            case Ailment.Acid: Slime(p, outline, s, time); break;
            case Ailment.Electrified: case Ailment.Charged: Bolts(p, outline, time); break;
        }
    }

    /// <summary>Returns the size that the effects are based on: half the object's average diameter.</summary>
    private static float SizeOf(SKPath outline) => MathF.Sqrt(outline.Bounds.Width * outline.Bounds.Height) / 2;

    /// <summary>Returns points along the whole outline, about <paramref name="step"/> apart.</summary>
    private static SKPoint[] Along(SKPath outline, float step)
    {
        var points = new List<SKPoint>();
        using var measure = new SKPathMeasure(outline, true);
        do
        {
            int count = (int)(measure.Length / step);
            for (int i = 0; i < count; i++) points.Add(measure.GetPosition(measure.Length * i / count));
        } while (measure.NextContour());
        return [.. points];
    }

    /// <summary>Returns points along the upper or lower edge of an outline, from left to right.</summary>
    /// <param name="outline">The outline of the object.</param>
    /// <param name="side">-1 for the upper edge, 1 for the lower edge.</param>
    /// <param name="count">Number of points to return.</param>
    private static SKPoint[] Edge(SKPath outline, int side, int count)
    {
        SKRect r = outline.Bounds;
        SKPoint[] all = Along(outline, r.Width / count / 3);
        return [.. Enumerable.Range(0, count).Select(i =>
        {
            float x = r.Left + r.Width * (i + 0.5f) / count;
            return all.Where(q => MathF.Abs(q.X - x) <= r.Width / count).DefaultIfEmpty(P(x, r.MidY)).MaxBy(q => q.Y * side);
        })];
    }

    /// <summary>
    /// Draws flames along the whole outline. All red flames are drawn first, then the orange ones, then the pale cores, so that no flame
    /// hides the core of another.
    /// </summary>
    private static void Fire(Paper p, SKPath outline, float s, float wind, float time)
    {
        float h = SizeOf(outline) * (0.2f + 0.8f * s);
        SKPoint middle = P(outline.Bounds.MidX, outline.Bounds.MidY);
        SKPoint[] spots = Along(outline, SizeOf(outline) * 0.62f);
        foreach (var (color, size) in new[] { (Element.Fire.Out, 1f), (Element.Fire.Mid, 0.74f), (Element.Fire.In, 0.48f) })
            for (int i = 0; i < spots.Length; i++)
            {
                float big = i % 2 == 0 ? 0.9f : 0.66f;
                float high = h * 2 * big * (0.86f + 0.14f * MathF.Sin(time * 13 + i * 2.2f));
                p.Fill(color, Thorn(
                    Mix(spots[i], middle, 0.24f) + P(0, h * 0.5f * big * (0.3f + 0.7f * size)), h * 1.2f * big * size,
                    high * (0.3f + 0.7f * size), wind * high * 0.3f, 0.14f));
            }
    }

    private static void Sparks(Paper p, SKPath outline, float s, float wind, float time)
    {
        float h = SizeOf(outline) * s;
        SKPoint[] below = Edge(outline, 1, 4);
        for (int i = 0; i < below.Length; i++)
            p.Nest(Element.Fire, size => Thorn(
                below[i] + P(0, h * 0.1f), h * 0.5f * size, h * (i % 2 == 0 ? 0.8f : 0.56f) * (0.3f + 0.7f * size), wind * h * 0.2f, 0.14f));
        for (int i = 0; i < 6; i++)
        {
            float age = (time * 0.9f + i / 6f) % 1;
            SKPoint from = P(outline.Bounds.MidX + h * (i - 2.5f) * 0.3f, outline.Bounds.Top);
            SKPoint at = from + P(wind * h * 1.4f * age, -h * (0.5f + 1.3f * age));
            p.Fill(i % 2 == 0 ? Element.Fire.Mid : Element.Fire.Out, Disc(at, h * 0.08f * (1.2f - age)));
        }
    }

    private static void Smoke(Paper p, SKPath outline, float s, float wind, float time)
    {
        SKPoint[] spots = Edge(outline, -1, 4);
        for (int i = 0; i < 2 * spots.Length; i++)
            BodyCuts.Puff(p, spots[i % spots.Length], SizeOf(outline) * s, (time * 0.7f + i * 0.29f) % 1, i, wind);
    }

    /// <summary>Draws a translucent lump of ice around the object.</summary>
    private static void Block(Paper p, SKPath outline, float s)
    {
        const int corners = 9;
        float h = SizeOf(outline) * s;
        SKPoint middle = P(outline.Bounds.MidX, outline.Bounds.MidY);
        SKPoint[] edge = Along(outline, SizeOf(outline) * 0.2f);
        SKPoint[] ice = [.. Enumerable.Range(0, corners).Select(i =>
        {
            SKPoint way = Dir(i * 360f / corners + 14);
            float far = edge.Max(q => (q.X - middle.X) * way.X + (q.Y - middle.Y) * way.Y);
            return middle + Mul(way, far * (0.5f + 0.5f * s) + h * (i % 2 == 0 ? 0.34f : 0.16f));
        })];
        SKPoint Inner(int i) => Mix(ice[i % corners], middle, 0.4f);
        var whole = Poly(0, ice);
        p.Fill(Element.Ice.Mid.WithAlpha(150), whole);
        p.Fill(
            SKColors.White.WithAlpha(150), Poly(0, ice[1], ice[2], Inner(2)), Poly(0, ice[2], ice[3], Inner(2)),
            Poly(0, ice[0], ice[8], Inner(0)));
        p.Fill(Element.Ice.Out.WithAlpha(120), Poly(0, ice[5], ice[6], Inner(5)), Poly(0, ice[7], ice[8], Inner(7)));
        p.Outline(Element.Ice.Out, 4, whole);
    }

    /// <summary>Draws snow on top of the object and icicles below it.</summary>
    private static void Crust(Paper p, SKPath outline, float s)
    {
        float h = SizeOf(outline) * s;
        SKPoint[] above = Edge(outline, -1, 7), below = Edge(outline, 1, 5);
        for (int i = 0; i < below.Length; i++)
            BodyCuts.Crystal(p, below[i] - P(0, h * 0.1f), below[i] + P(0, h * (i % 2 == 0 ? 0.5f : 0.34f)), 0.12f * h);
        var cap = Poly(0, [
            .. above.Select(q => q - P(0, h * 0.1f)),
            .. above.Select((q, i) => q + P(0, h * (i % 2 == 0 ? 0.2f : 0.5f))).Reverse()]);
        p.Outline(Element.Ice.Out, 4, cap);
        p.Fill(Element.Ice.Mid, cap);
        p.Fill(Element.Ice.In, Poly(0, [
            .. above.Select(q => q - P(0, h * 0.1f)),
            .. above.Select((q, i) => q + P(0, h * (i % 2 == 0 ? 0.04f : 0.22f))).Reverse()]));
    }

    /// <summary>Draws acid that covers the upper edge and runs down.</summary>
    private static void Slime(Paper p, SKPath outline, float s, float time)
    {
        float h = SizeOf(outline), run = 0.9f + 0.1f * MathF.Sin(time * 2);
        SKPoint[] above = Edge(outline, -1, 6);
        BodyCuts.Hang(
            p, Element.Acid, above, 0.34f * h * s, 0.9f * h * s * run, 0.4f * h * s, 1.2f * h * s, 0.56f * h * s * run, 0.84f * h * s);
        for (int i = 0; i < 2; i++)
        {
            float fall = (time * 1.1f + i * 0.5f) % 1;
            SKPoint drop = above[i == 0 ? 1 : 4] + P(0, h * (1.1f + 1.2f * fall));
            p.Nest(Element.Acid, size => Drop(drop, h * 0.11f * s * (0.3f + 0.7f * size), 0));
        }
    }

    private static void Aura(Paper p, SKPath outline)
    {
        foreach (var (color, wide) in new[] { (Element.Spark.Out, 0.4f), (Element.Spark.Mid, 0.28f), (Element.Spark.In, 0.1f) })
            p.Outline(color, wide * SizeOf(outline), outline);
    }

    /// <summary>Draws two bolts across the object. They move to other points every 0.05 seconds.</summary>
    private static void Bolts(Paper p, SKPath outline, float time)
    {
        SKPoint[] edge = Along(outline, SizeOf(outline) * 0.4f);
        int beat = (int)(time / 0.05f), half = edge.Length / 2;
        for (int i = 0; i < 2; i++)
        {
            int from = (beat * 3 + i * half / 2) % edge.Length;
            Trail.Bolt(p, edge[from], edge[(from + half) % edge.Length], 0.09f * SizeOf(outline), beat + i);
        }
    }
}
