using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws birds and fish, facing left. <c>size</c> is about half the animal's length, in canvas units.</summary>
public static class Birds
{
    /// <summary>
    /// Returns the outline of a wing. <paramref name="beat"/> is 1 when the wing is fully raised, and negative when it points down.
    /// </summary>
    public static SKPath Wing(SKPoint root, float w, float h, float beat)
    {
        SKPoint On(float x, float y) => root + P(x * w, -y * h * beat);
        using var b = new SKPathBuilder();
        b.MoveTo(On(-0.42f, 0));
        b.QuadTo(On(-0.36f, 0.74f), On(0.5f, 1.1f));
        foreach (var (x, y, deep) in new[] { (0.78f, 0.84f, 0.86f), (0.94f, 0.56f, 0.58f), (0.94f, 0.26f, 0.3f) })
        {
            b.QuadTo(On(x - 0.32f, deep + 0.06f), On(x - 0.34f, deep));
            b.LineTo(On(x, y));
        }
        b.QuadTo(On(0.7f, 0.04f), On(0.3f, -0.1f));
        b.QuadTo(On(-0.06f, -0.2f), On(-0.42f, 0));
        b.Close();
        return b.Done();
    }

    private static void Wing(Paper p, SKPoint root, float w, float h, float beat, bool far = false)
    {
        var wing = Wing(root, w, h, beat);
        p.Outline(p.World.Tone(far ? 3.4f : 1.8f), 4, wing);
        p.Fill(p.Ink, wing);
    }

    /// <summary>Returns the outline of a bird's tail, with three feathers pointing right.</summary>
    private static SKPath Tail(SKPoint root, float size) => Poly(
        size * 0.04f, root + P(0, -0.16f * size), root + P(0.62f * size, -0.3f * size), root + P(0.5f * size, -0.08f * size),
        root + P(0.74f * size, 0.02f * size), root + P(0.48f * size, 0.12f * size), root + P(0.5f * size, 0.3f * size),
        root + P(0, 0.16f * size));

    private static void Eye(Paper p, SKPoint at, float r)
    {
        p.Fill(p.World.Tone(0), Disc(at, r));
        p.Fill(p.Ink, Disc(at - P(r * 0.3f, 0), r * 0.46f));
    }

    /// <summary>Scale factor for the eyes of a bird that has been hit.</summary>
    private const float StartledEyeScale = 1.7f;

    /// <summary>Draws a stone-dropping bird, with or without a stone in its claws.</summary>
    public static void Dropper(Paper p, SKPoint at, float size, float time, bool hasStone = true, bool isHit = false)
    {
        SKPoint On(float x, float y) => at + P(x * size, y * size);
        SKPoint light = p.Light(at);
        float beat = 0.25f + 0.75f * MathF.Sin(time * 12.6f);
        Wing(p, On(-0.1f, -0.1f), 0.8f * size, 0.9f * size, beat * 0.9f, true);
        p.Cut(
            p.Ink, p.World.Tone(1.5f), light, 2, Tail(On(0.62f, 0), 0.9f * size),
            Brush(
                [On(0.76f, 0), On(0.4f, 0.06f), On(-0.2f, 0.02f), On(-0.62f, -0.14f)], 0.24f * size, 0.42f * size, 0.52f * size,
                0.36f * size), Disc(On(-0.62f, -0.2f), 0.26f * size));
        Wing(p, On(0.08f, 0.02f), 0.86f * size, 1.1f * size, beat);
        var beak = Poly(0, On(-0.82f, -0.32f), On(-1.2f, -0.1f), On(-0.8f, -0.08f));
        p.Outline(p.Ink, 4, beak);
        p.Fill(Element.Fire.Middle, beak);
        Eye(p, On(-0.68f, -0.26f), 0.1f * size * (isHit ? StartledEyeScale : 1));
        p.Line(On(-0.02f, 0.2f), On(-0.02f, 0.46f), 0.06f * size, p.Ink);
        p.Line(On(0.22f, 0.2f), On(0.2f, 0.46f), 0.06f * size, p.Ink);
        if (hasStone)
            Stone(p, On(0.1f, 0.68f), 0.3f * size);
    }

    public static void Stone(Paper p, SKPoint at, float r)
    {
        var stone = Poly(
            r * 0.24f, at + P(-r, -r * 0.3f), at + P(-r * 0.4f, -r), at + P(r * 0.6f, -r * 0.9f), at + P(r, 0), at + P(r * 0.5f, r * 0.8f),
            at + P(-r * 0.6f, r * 0.8f));
        p.Outline(p.Ink, 5, stone);
        Icons.DrawFolded(p, Element.Iron.Middle, stone, at.X);
    }

    /// <summary>Draws an explosive bird, which is as round as a bomb and has a burning fuse.</summary>
    public static void Exploder(Paper p, SKPoint at, float size, float time, bool isHit = false)
    {
        SKPoint On(float x, float y) => at + P(x * size, y * size);
        SKPoint light = p.Light(at);
        float beat = 0.2f + 0.8f * MathF.Sin(time * 15);
        var body = Disc(at, 0.74f * size, 0.7f * size);
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2, body, Tail(On(0.6f, 0), 0.84f * size));
        p.Fill(
            Element.Fire.Outer, Disc(On(-0.1f, 0.16f), 0.56f * size, 0.46f * size).Less(Disc(On(0.12f, -0.3f), 0.74f * size, 0.6f * size)));
        Wing(p, On(0.26f, -0.06f), 0.56f * size, 0.8f * size, beat);
        var beak = Poly(0, On(-0.66f, -0.22f), On(-1.04f, 0), On(-0.68f, 0.08f));
        p.Outline(p.Ink, 4, beak);
        p.Fill(Element.Fire.Middle, beak);
        Eye(p, On(-0.4f, -0.2f), 0.15f * size * (isHit ? StartledEyeScale : 1));
        if (!isHit) p.Line(On(-0.62f, -0.46f), On(-0.28f, -0.3f), 0.08f * size, p.Ink); // an angry eyebrow
        var fuse = Brush([On(0, -0.66f), On(0.06f, -0.92f), On(0.26f, -1)], 0.1f * size, 0.08f * size, 0.07f * size);
        p.Fill(p.Ink, fuse);
        float r = size * (0.2f + 0.05f * MathF.Sin(time * 30));
        p.DrawElement(Element.Fire, s => Star(On(0.3f, -1.02f), 6, r * s * 1.2f, r * s * 0.6f, time * 300));
    }

    /// <summary>Draws a pelican, optionally with a fish in its bill.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="at">Centre of the body.</param>
    /// <param name="size">About half the length of the pelican, in canvas units.</param>
    /// <param name="time">Time for the wingbeat, in seconds.</param>
    /// <param name="hasFish">Whether the pelican has a fish in its bill.</param>
    /// <param name="fold">How far the wings are folded back for a dive, from 0 to 1.</param>
    public static void Pelican(Paper p, SKPoint at, float size, float time, bool hasFish, float fold = 0)
    {
        SKPoint On(float x, float y) => at + P(x * size, y * size);
        SKPoint light = p.Light(at);
        float beat = Lerp(0.4f + 0.6f * MathF.Sin(time * 7), 0.3f, fold);
        Wing(p, On(0.06f, -0.04f), size, 0.96f * size, beat * 0.86f, true);
        if (hasFish)
            Fish(p, On(-1.04f, -0.34f), 0.4f * size, -98);
        var pouch = Poly(0, [.. Smooth([On(-0.6f, -0.22f), On(-0.74f, 0.24f), On(-1.06f, 0.36f), On(-1.4f, 0.1f), On(-1.74f, -0.12f)], 8)]);
        p.Outline(p.Ink, 5, pouch);
        Icons.DrawFolded(p, Element.Fire.Middle, pouch, On(-1.04f, 0).X);
        var bill = Brush([On(-0.56f, -0.3f), On(-1.1f, -0.24f), On(-1.78f, -0.12f)], 0.16f * size, 0.11f * size, 0.05f * size);
        p.Outline(p.Ink, 5, bill);
        p.Fill(Element.Fire.Inner, bill);
        p.Cut(
            p.Ink, p.World.Tone(1.5f), light, 2, Tail(On(0.8f, 0.04f), 0.7f * size),
            Brush(
                [On(0.9f, 0.04f), On(0.5f, 0.16f), On(0, 0.14f), On(-0.26f, -0.06f), On(-0.46f, -0.3f)], 0.16f * size, 0.54f * size,
                0.66f * size, 0.34f * size, 0.3f * size), Disc(On(-0.5f, -0.34f), 0.23f * size),
            Poly(0, On(-0.42f, -0.52f), On(-0.06f, -0.68f), On(-0.3f, -0.4f)));
        Wing(p, On(0.22f, 0.06f), 1.1f * size, 1.16f * size, beat);
        Eye(p, On(-0.56f, -0.38f), 0.085f * size);
    }

    /// <summary>Draws a fish, rotated anticlockwise by the given angle. At 0 degrees, it faces left.</summary>
    public static void Fish(Paper p, SKPoint at, float size, float degrees)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(-degrees);
        p.Canvas.Scale(size);
        var body = Join(
            Poly(0, [
                .. Smooth([P(-1, 0), P(-0.5f, -0.4f), P(0.2f, -0.34f), P(0.66f, -0.06f)], 8),
                .. Smooth([P(0.66f, 0.06f), P(0.2f, 0.34f), P(-0.5f, 0.4f), P(-1, 0)], 8)]),
            Poly(0, P(0.56f, 0), P(1.1f, -0.42f), P(0.92f, 0), P(1.1f, 0.42f)));
        p.Outline(p.Ink, 0.2f, body);
        p.Fill(Style.Steel, body);
        p.Fill(
            Element.Iron.Outer, Poly(0, P(-0.3f, -0.42f), P(0.14f, -0.66f), P(0.24f, -0.32f)),
            Disc(P(-0.2f, -0.1f), 0.5f, 0.36f).Less(Disc(P(-0.2f, 0.1f), 0.6f, 0.36f)));
        p.Fill(p.Ink, Disc(P(-0.62f, -0.08f), 0.1f));
        p.Canvas.Restore();
    }
}
