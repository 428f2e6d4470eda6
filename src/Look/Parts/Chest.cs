using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws reward chests. The lid's decoration depends on the rarity: none, a shell, horns or a crown of rays.</summary>
public static class Chest
{
    /// <summary>Height of a chest without its lid, as a multiple of half its width.</summary>
    public const float BodyHeight = 0.8f;

    /// <summary>Height of the lid for each rarity, as a multiple of half the chest's width.</summary>
    private static readonly float[] lidHeights = [0.3f, 0.5f, 0.54f, 0.6f];

    /// <summary>
    /// Returns the height of a closed chest including its lid, as a multiple of half its width. Items can stand on the lid.
    /// </summary>
    public static float GetLidTop(int rarity) => BodyHeight + lidHeights[rarity];

    /// <summary>Draws a chest that is closed, opening or open.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="bottomCenter">Centre of the bottom edge.</param>
    /// <param name="r">Half the width of the chest.</param>
    /// <param name="rarity">From 0 (normal) to 3 (legendary).</param>
    /// <param name="open">
    /// How far the chest is open, from 0 to 1. Below 0.5, the lid rises and light comes out. From 0.5 on, the chest is wide open.
    /// </param>
    /// <param name="isAwake">Whether the face on the lock has its eyes open. An empty chest sleeps.</param>
    public static void Draw(Paper p, SKPoint bottomCenter, float r, int rarity, float open = 0, bool isAwake = true)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        p.Canvas.Save();
        p.Canvas.Translate(bottomCenter.X, bottomCenter.Y);
        p.Canvas.Scale(r);
        if (open < 0.5f)
        {
            if (open > 0)
                p.Fill(w.Tone(0), Box(-0.94f, -BodyHeight - open * 0.6f, 1.88f, 0.2f + open * 0.6f, 0.04f));
            Body(p, w, rarity, open > 0);
            p.Canvas.Translate(0, -BodyHeight - open * 0.6f);
            p.Canvas.RotateDegrees(open * 8);
            Lid(p, w, rarity);
            Lock(p, w, isAwake);
        }
        else
        {
            p.Canvas.Save();
            p.Canvas.Translate(0, -BodyHeight - 0.2f);
            Lid(p, w, rarity, true);
            p.Canvas.Restore();
            p.Fill(w.Tone(0), Poly(0.05f, P(-0.88f, -BodyHeight - 0.2f), P(0.88f, -BodyHeight - 0.2f), P(1, -BodyHeight + 0.04f), P(-1, -BodyHeight + 0.04f)));
            Body(p, w, rarity, true);
        }
        p.Canvas.Restore();
    }

    private static void Body(Paper p, PaperWorld w, int rarity, bool isLit)
    {
        var body = Poly(0.06f, P(-1, -BodyHeight), P(1, -BodyHeight), P(0.9f, 0), P(-0.9f, 0));
        Folded(p, w, 4.6f, body);
        p.Canvas.Save();
        p.Canvas.ClipPath(body, antialias: true);
        foreach (float y in new[] { -0.52f, -0.25f })
            p.Fill(w.Tone(5.4f), Box(-1, y, 2, 0.03f));
        p.Canvas.Restore();
        foreach (float x in Straps(rarity))
            Folded(p, w, 2.6f, Poly(0.02f, P(x - 0.09f, -BodyHeight), P(x + 0.09f, -BodyHeight), P(x * 0.91f + 0.09f, 0), P(x * 0.91f - 0.09f, 0)));
        if (rarity == 3)
            Folded(p, w, 2.6f, Box(-1, -0.12f, 2, 0.12f, 0.04f));
        Folded(p, w, isLit ? 1 : 2.6f, Box(-1.04f, -BodyHeight - 0.02f, 2.08f, 0.14f, 0.03f));
    }

    private static float[] Straps(int rarity) => rarity == 0 ? [-0.5f, 0.5f] : [-0.66f, 0.66f];

    /// <summary>Draws the lid above y = 0, showing either its outside or its brightly lit inside.</summary>
    private static void Lid(Paper p, PaperWorld w, int rarity, bool fromInside = false)
    {
        float h = lidHeights[rarity] * (fromInside ? 1.35f : 1);
        foreach (var part in GetDecorations(rarity, h))
            Folded(p, w, 3, part);
        var dome = Arc(1.02f, h);
        Folded(p, w, 4.2f, dome);
        if (fromInside)
        {
            var hollow = Arc(0.88f, h - 0.13f);
            p.Fill(w.Tone(1.6f), hollow);
            return;
        }
        p.Canvas.Save();
        p.Canvas.ClipPath(dome, antialias: true);
        foreach (float x in Straps(rarity))
            Folded(p, w, 2.4f, Box(x - 0.09f, -h, 0.18f, h));
        p.Canvas.Restore();
        Folded(p, w, 2.4f, Box(-1.05f, -0.13f, 2.1f, 0.14f, 0.03f));
    }

    /// <summary>Draws the lock, which looks like an archer's head. Its eyes are closed unless the chest is awake.</summary>
    private static void Lock(Paper p, PaperWorld w, bool isAwake)
    {
        var plate = Drop(P(0, 0.06f), 0.2f, 0.2f);
        Folded(p, w, 1, plate);
        foreach (float x in new[] { 0.02f, 0.11f })
            p.Fill(w.Tone(7), isAwake ? Disc(P(x, 0.06f), 0.032f, 0.064f) : Box(x - 0.034f, 0.07f, 0.068f, 0.026f, 0.013f));
    }

    private static SKPath Arc(float half, float h)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(-half, 0);
        b.CubicTo(-half, -h * 0.9f, -half * 0.62f, -h, 0, -h);
        b.CubicTo(half * 0.62f, -h, half, -h * 0.9f, half, 0);
        b.Close();
        return b.Done();
    }

    /// <summary>Returns the outlines of the lid's decorations: a shell, horns or rays, depending on the rarity.</summary>
    private static IEnumerable<SKPath> GetDecorations(int rarity, float h)
    {
        SKPath Shell(int side, float x, float y, float r) => Disc(P(side * x, -h * y), r);
        SKPath Horn(int side, SKPoint foot, SKPoint bend, SKPoint tip, float thick) =>
            Brush([P(side * foot.X, -h * foot.Y), P(side * bend.X, -h * bend.Y), P(side * tip.X, -h * tip.Y)], thick, thick * 0.7f, 0.01f);
        SKPath Ray(int side, int i)
        {
            SKPath thorn = Thorn(default, 0.3f, i % 2 == 0 ? 0.62f : 0.46f, 0);
            return Moved(thorn, P(side * i * 0.29f, -h * (0.92f - 0.07f * i * i)), side * i * 21);
        }

        return rarity switch
        {
            1 => [.. Pair(s => Shell(s, 0, 1.02f, 0.3f)), .. Pair(s => Shell(s, 0.42f, 0.9f, 0.25f)), .. Pair(s => Shell(s, 0.78f, 0.6f, 0.2f))],
            2 =>
            [
                .. Pair(s => Horn(s, P(0.9f, 0.1f), P(1.3f, 0.6f), P(1.06f, 1.25f), 0.36f)),
                .. Pair(s => Horn(s, P(0.46f, 0.9f), P(0.62f, 1.2f), P(0.46f, 1.6f), 0.18f)),
            ],
            3 => Enumerable.Range(0, 4).SelectMany(i => Pair(s => Ray(s, i))),
            _ => [],
        };
    }

    private static IEnumerable<SKPath> Pair(Func<int, SKPath> part) => [part(-1), part(1)];

    /// <summary>Fills a shape as if it were folded along the chest's centre line, with a slightly darker right half.</summary>
    private static void Folded(Paper p, PaperWorld w, float tone, SKPath shape)
    {
        p.Fill(w.Tone(tone), shape);
        if (shape.Bounds.Right < 0)
            return;
        p.Canvas.Save();
        p.Canvas.ClipRect(new(0, -9, 9, 9), antialias: true);
        p.Fill(w.Tone(tone + 0.5f), shape);
        p.Canvas.Restore();
    }
}
