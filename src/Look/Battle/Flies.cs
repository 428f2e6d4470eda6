using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws flies with dark bodies, white wings and pale bands. <c>size</c> is about half the length of a fly, in canvas units.
/// </summary>
public static class Flies
{
    private static void Wings(Paper p, SKPoint at, float size, float time, params (float Turn, float Length)[] wings)
    {
        for (int i = 0; i < wings.Length; i++)
        {
            var (turn, length) = wings[i];
            var wing = Moved(
                Brush(
                    [P(0, 0), P(length * size * 0.5f, -0.08f * size), P(length * size, -0.1f * size)], 0.1f * size, 0.42f * size,
                    0.3f * size), at, turn + 14 * MathF.Sin(time * 40 + i * 2));
            p.Outline(p.Ink, 4, wing);
            p.Fill(SKColors.White, wing);
        }
    }

    /// <summary>Draws an eye, or a cross if the fly is dead. <paramref name="lid"/> goes from 0 (open) to 1 (closed).</summary>
    private static void Eye(Paper p, SKPoint at, float r, SKPoint look, bool isDead = false, float lid = 0)
    {
        p.Canvas.Save();
        p.Canvas.ClipRect(new(at.X - 2 * r, at.Y - r * (1.26f - 2.52f * lid), at.X + 2 * r, at.Y + 2 * r), antialias: true);
        p.Fill(p.World.Tone(0), Disc(at, r, r * 1.26f));
        if (!isDead)
            p.Fill(p.Ink, Disc(at + P(look.X * r * 0.46f, look.Y * r * 0.62f), r * 0.38f, r * 0.48f));
        p.Canvas.Restore();
        if (!isDead)
            return;
        foreach (int s in new[] { -1, 1 })
            p.Line(at - P(r * 0.5f, r * 0.6f * s), at + P(r * 0.5f, r * 0.6f * s), r * 0.34f, p.Ink);
    }

    private static void Bands(Paper p, SKPath body, params SKPath[] bands)
    {
        p.Canvas.Save();
        p.Canvas.ClipPath(body, antialias: true);
        p.Fill(p.World.Tone(2), bands);
        p.Canvas.Restore();
    }

    /// <summary>Draws a small fly, the kind that arrows skewer and carry along.</summary>
    public static void Small(Paper p, SKPoint at, float size, float time, SKPoint look, bool isDead = false, float lid = 0)
    {
        SKPoint On(float x, float y) => at + P(x * size, y * size);
        SKPoint light = p.Light(at);
        if (isDead)
            time = 0;
        Wings(p, On(0.1f, -0.2f), size, time, (-66, 0.98f), (-26, 0.86f));
        for (int i = 0; i < 3; i++)
        {
            var leg = Brush(
                [On(-0.16f + i * 0.2f, 0.3f), On(-0.2f + i * 0.22f, 0.52f), On(-0.08f + i * 0.24f, 0.66f)], 0.07f * size, 0.05f * size);
            p.Fill(p.Ink, leg);
        }
        var body = Drop(On(0.14f, 0.02f), 0.42f * size, -0.2f, 96);
        var head = Disc(On(-0.4f, -0.04f), 0.36f * size);
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2, body, head);
        Bands(p, body, Box(On(0.22f, 0).X, at.Y - size, 0.1f * size, 2 * size), Box(On(0.46f, 0).X, at.Y - size, 0.1f * size, 2 * size));
        Eye(p, On(-0.6f, -0.1f), 0.15f * size, look, isDead, lid);
        Eye(p, On(-0.28f, -0.1f), 0.15f * size, look, isDead, lid);
    }

    /// <summary>Draws a fat fly with half-closed eyes, the kind that stops arrows.</summary>
    /// <param name="p">The paper to draw on. Its canvas must already be rotated with the fly.</param>
    /// <param name="at">Centre of the fly.</param>
    /// <param name="size">Half the length of the fly, in canvas units.</param>
    /// <param name="time">Animation time of the wings, in seconds.</param>
    /// <param name="look">Direction in which the eyes look, from -1 to 1 on each axis. y points down.</param>
    /// <param name="isHurt">Whether the fly has been hit and wears a plaster.</param>
    /// <param name="rightLook">Direction in which the right eye looks, or null if it is the same for both eyes.</param>
    /// <param name="isDead">Whether the fly is dead and has crosses for eyes.</param>
    public static void Fat(Paper p, SKPoint at, float size, float time, SKPoint look, bool isHurt = false, SKPoint? rightLook = null, bool isDead = false)
    {
        SKPoint On(float x, float y) => at + P(x * size, y * size);
        SKPoint light = p.Light(at);
        Wings(p, On(0.3f, -0.82f), size * 0.8f, time, (-84, 0.8f), (-30, 0.8f));
        foreach (float x in new[] { -0.4f, -0.1f, 0.2f, 0.5f })
        {
            var leg = Brush([On(x, 0.82f), On(x - 0.06f, 1.06f), On(x + 0.08f, 1.18f)], 0.11f * size, 0.07f * size);
            p.Fill(p.Ink, leg);
        }
        var body = Disc(at, size, 0.95f * size);
        var tail = Poly(0.04f * size, On(0.8f, 0), On(1.26f, 0.3f), On(0.8f, 0.5f));
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2.5f, tail, body);
        Bands(
            p, body, Disc(On(-0.42f, 0.1f), 0.98f * size).Less(Disc(On(-0.56f, 0.1f), 0.97f * size)),
            Disc(On(-0.1f, 0.1f), 0.98f * size).Less(Disc(On(-0.24f, 0.1f), 0.97f * size)));
        var trunk = Brush([On(-0.86f, 0.1f), On(-1.12f, 0.24f), On(-1.1f, 0.46f)], 0.16f * size, 0.11f * size, 0.18f * size);
        p.Fill(p.Ink, trunk);
        foreach (var (x, r, seen) in new[] { (-0.82f, 0.25f, look), (-0.28f, 0.29f, rightLook ?? look) })
        {
            var rim = Disc(On(x, -0.36f), (r + 0.07f) * size, (r * 1.26f + 0.07f) * size);
            p.Cut(p.Ink, p.World.Tone(1.5f), light, 2, rim);
            Eye(p, On(x, -0.36f), r * size, seen, isDead, isDead ? 0 : 0.42f);
        }
        if (!isHurt)
            return;
        foreach (int s in new[] { -1, 1 })                  // a plaster
        {
            var strip = Moved(Box(-0.26f * size, -0.08f * size, 0.52f * size, 0.16f * size, 0.07f * size), On(-0.24f, 0.46f), s * 40);
            p.Fill(p.World.Tone(0), strip);
        }
    }

    /// <summary>Draws a swarm of flies circling around a point.</summary>
    public static void Swarm(Paper p, SKPoint at, float radius, float time)
    {
        var random = new Random(12);
        for (int i = 0; i < 38; i++)
        {
            float far = radius * MathF.Pow(random.NextSingle(), 0.7f);
            float turn = random.Next(360) + time * (i % 2 == 0 ? 130 : -100);
            float r = 4.6f + random.NextSingle() * 3;
            SKPoint fly = at + Mul(Dir(turn), far) + P(5 * MathF.Sin(time * 9 + i), 5 * MathF.Cos(time * 11 + i * 2));
            SKPoint wing = fly + P(r * 0.3f, -r * 1.1f);
            var body = Drop(fly, r, 0, 70 + random.Next(50));
            var pane = Disc(wing, r * 0.5f, r);
            var edge = Disc(wing, r * 0.5f + 1.6f, r + 1.6f);
            p.Fill(p.Ink, edge);
            p.Fill(SKColors.White, pane);
            p.Fill(p.Ink, body);
        }
    }
}
