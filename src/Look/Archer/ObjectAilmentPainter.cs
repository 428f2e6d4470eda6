using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws effects such as fire and ice on birds, crates, shields and other objects, based on their outlines. For a rotated object, pass a
/// rotated outline and leave the canvas upright, so that flames rise and acid runs down.
/// </summary>
internal static class ObjectAilmentPainter
{
    public static void DrawBehind(Paper p, SKPath outline, Ailment ailment, float strength, float wind, float time)
    {
        switch (ailment)
        {
            case Ailment.Burning: Fire(p, outline, strength, wind, time); break;
            case Ailment.Smoking: Smoke(p, outline, strength, wind, time); break;
            case Ailment.Electrified: Aura(p, outline); break;
        }
    }

    public static void DrawInFront(Paper p, SKPath outline, Ailment ailment, float strength, float wind, float time)
    {
        switch (ailment)
        {
            case Ailment.Burning: Sparks(p, outline, strength, wind, time); break;
            case Ailment.Frozen: Block(p, outline, strength); break;
            case Ailment.Frosted: Crust(p, outline, strength); break;
            case Ailment.Acid: Slime(p, outline, strength, time); break;
            case Ailment.Electrified: case Ailment.Charged when ArcherAilmentPainter.IsCrackling(time): Bolts(p, outline, time); break;
        }
    }

    /// <summary>Returns the base size for all effects on an object: half the geometric mean of its width and height.</summary>
    private static float GetEffectSize(SKPath outline) => MathF.Sqrt(outline.Bounds.Width * outline.Bounds.Height) / 2;

    /// <summary>Returns points along the whole outline, spaced about <paramref name="step"/> apart.</summary>
    private static SKPoint[] GetPointsAlong(SKPath outline, float step)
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
    private static SKPoint[] GetEdgePoints(SKPath outline, int side, int count)
    {
        SKRect r = outline.Bounds;
        SKPoint[] all = GetPointsAlong(outline, r.Width / count / 3);
        return [.. Enumerable.Range(0, count).Select(i =>
        {
            float x = r.Left + r.Width * (i + 0.5f) / count;
            return all.Where(q => MathF.Abs(q.X - x) <= r.Width / count).DefaultIfEmpty(P(x, r.MidY)).MaxBy(q => q.Y * side);
        })];
    }

    /// <summary>
    /// Draws flames along the whole outline. All red flames are drawn first, then the orange ones, then the pale cores. This keeps every
    /// core visible.
    /// </summary>
    private static void Fire(Paper p, SKPath outline, float strength, float wind, float time)
    {
        float h = GetEffectSize(outline) * (0.2f + 0.8f * strength);
        SKPoint middle = P(outline.Bounds.MidX, outline.Bounds.MidY);
        SKPoint[] spots = GetPointsAlong(outline, GetEffectSize(outline) * 0.62f);
        foreach (var (color, size) in new[] { (Element.Fire.Outer, 1f), (Element.Fire.Middle, 0.74f), (Element.Fire.Inner, 0.48f) })
            for (int i = 0; i < spots.Length; i++)
            {
                float big = i % 2 == 0 ? 0.9f : 0.66f;
                float high = h * 2 * big * (0.86f + 0.14f * MathF.Sin(time * 13 + i * 2.2f));
                p.Fill(color, Thorn(
                    Mix(spots[i], middle, 0.24f) + P(0, h * 0.5f * big * (0.3f + 0.7f * size)), h * 1.2f * big * size,
                    high * (0.3f + 0.7f * size), wind * high * 0.3f, 0.14f));
            }
    }

    private static void Sparks(Paper p, SKPath outline, float strength, float wind, float time)
    {
        float h = GetEffectSize(outline) * strength;
        SKPoint[] below = GetEdgePoints(outline, 1, 4);
        for (int i = 0; i < below.Length; i++)
            p.DrawElement(Element.Fire, size => Thorn(
                below[i] + P(0, h * 0.1f), h * 0.5f * size, h * (i % 2 == 0 ? 0.8f : 0.56f) * (0.3f + 0.7f * size), wind * h * 0.2f, 0.14f));
        for (int i = 0; i < 6; i++)
        {
            float age = (time * 0.9f + i / 6f) % 1;
            SKPoint from = P(outline.Bounds.MidX + h * (i - 2.5f) * 0.3f, outline.Bounds.Top);
            SKPoint at = from + P(wind * h * 1.4f * age, -h * (0.5f + 1.3f * age));
            p.Fill(i % 2 == 0 ? Element.Fire.Middle : Element.Fire.Outer, Disc(at, h * 0.08f * (1.2f - age)));
        }
    }

    private static void Smoke(Paper p, SKPath outline, float strength, float wind, float time)
    {
        SKPoint[] spots = GetEdgePoints(outline, -1, 4);
        for (int i = 0; i < 2 * spots.Length; i++)
            ArcherAilmentPainter.Puff(p, spots[i % spots.Length], GetEffectSize(outline) * strength, (time * 0.7f + i * 0.29f) % 1, i, wind);
    }

    /// <summary>Draws a translucent block of ice around the object.</summary>
    private static void Block(Paper p, SKPath outline, float strength)
    {
        const int corners = 9;
        float h = GetEffectSize(outline) * strength;
        SKPoint middle = P(outline.Bounds.MidX, outline.Bounds.MidY);
        SKPoint[] edge = GetPointsAlong(outline, GetEffectSize(outline) * 0.2f);
        SKPoint[] ice = [.. Enumerable.Range(0, corners).Select(i =>
        {
            SKPoint direction = Dir(i * 360f / corners + 14);
            float far = edge.Max(q => (q.X - middle.X) * direction.X + (q.Y - middle.Y) * direction.Y);
            return middle + Mul(direction, far * (0.5f + 0.5f * strength) + h * (i % 2 == 0 ? 0.34f : 0.16f));
        })];
        SKPoint Inner(int i) => Mix(ice[i % corners], middle, 0.4f);
        var whole = Poly(0, ice);
        p.Fill(Element.Ice.Middle.WithAlpha(150), whole);
        p.Fill(
            SKColors.White.WithAlpha(150), Poly(0, ice[1], ice[2], Inner(2)), Poly(0, ice[2], ice[3], Inner(2)),
            Poly(0, ice[0], ice[8], Inner(0)));
        p.Fill(Element.Ice.Outer.WithAlpha(120), Poly(0, ice[5], ice[6], Inner(5)), Poly(0, ice[7], ice[8], Inner(7)));
        p.Outline(Element.Ice.Outer, 4, whole);
    }

    /// <summary>Draws snow on top of the object and icicles below it.</summary>
    private static void Crust(Paper p, SKPath outline, float strength)
    {
        float h = GetEffectSize(outline) * strength;
        SKPoint[] above = GetEdgePoints(outline, -1, 7), below = GetEdgePoints(outline, 1, 5);
        for (int i = 0; i < below.Length; i++)
            ArcherAilmentPainter.Crystal(p, below[i] - P(0, h * 0.1f), below[i] + P(0, h * (i % 2 == 0 ? 0.5f : 0.34f)), 0.12f * h);
        var cap = Poly(0, [
            .. above.Select(q => q - P(0, h * 0.1f)),
            .. above.Select((q, i) => q + P(0, h * (i % 2 == 0 ? 0.2f : 0.5f))).Reverse()]);
        p.Outline(Element.Ice.Outer, 4, cap);
        p.Fill(Element.Ice.Middle, cap);
        p.Fill(Element.Ice.Inner, Poly(0, [
            .. above.Select(q => q - P(0, h * 0.1f)),
            .. above.Select((q, i) => q + P(0, h * (i % 2 == 0 ? 0.04f : 0.22f))).Reverse()]));
    }

    /// <summary>Draws acid that covers the upper edge of the object and drips down.</summary>
    private static void Slime(Paper p, SKPath outline, float strength, float time)
    {
        float h = GetEffectSize(outline), run = 0.9f + 0.1f * MathF.Sin(time * 2);
        SKPoint[] above = GetEdgePoints(outline, -1, 6);
        ArcherAilmentPainter.DrawStrands(
            p, Element.Acid, above,
            0.34f * h * strength, 0.9f * h * strength * run,
            0.4f * h * strength, 1.2f * h * strength,
            0.56f * h * strength * run, 0.84f * h * strength);
        for (int i = 0; i < 2; i++)
        {
            float fall = (time * 1.1f + i * 0.5f) % 1;
            SKPoint drop = above[i == 0 ? 1 : 4] + P(0, h * (1.1f + 1.2f * fall));
            p.DrawElement(Element.Acid, size => Drop(drop, h * 0.11f * strength * (0.3f + 0.7f * size), 0));
        }
    }

    private static void Aura(Paper p, SKPath outline)
    {
        foreach (var (color, wide) in new[] { (Element.Spark.Outer, 0.4f), (Element.Spark.Middle, 0.28f), (Element.Spark.Inner, 0.1f) })
            p.Outline(color, wide * GetEffectSize(outline), outline);
    }

    /// <summary>Draws two lightning bolts across the object. They jump to new positions every 0.05 seconds.</summary>
    private static void Bolts(Paper p, SKPath outline, float time)
    {
        SKPoint[] edge = GetPointsAlong(outline, GetEffectSize(outline) * 0.4f);
        int beat = (int)(time / 0.05f), half = edge.Length / 2;
        for (int i = 0; i < 2; i++)
        {
            int from = (beat * 3 + i * half / 2) % edge.Length;
            Trail.Bolt(p, edge[from], edge[(from + half) % edge.Length], 0.09f * GetEffectSize(outline), beat + i);
        }
    }
}
