using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws flying arrows with their trails. Each kind of arrow has its own trail.</summary>
public static class Trail
{
    /// <summary>How long a trail takes to grow after the shot, and to disappear after the flight, in seconds.</summary>
    public const float Duration = 0.42f;

    /// <summary>Returns the scale of a flying arrow. This is always 1, except for arc arrows, which grow while they climb.</summary>
    public static float GetScale(ArrowKind kind, Arrow.Flight f, float t) =>
        kind == ArrowKind.Arc && f.Velocity.Y < 0 ? 1 + 0.4f * Math.Clamp(t * f.Gravity / -f.Velocity.Y, 0, 1) : 1;

    /// <summary>Draws a flying arrow and its trail.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="kind">The kind of arrow.</param>
    /// <param name="f">The arrow's path.</param>
    /// <param name="t">Time since the start of the path, in seconds.</param>
    /// <param name="halfLength">Half the length of the arrow, in canvas units.</param>
    /// <param name="pieces">The pieces of the arrow to draw, such as <see cref="Arrow.ShaftPieces"/>, or null for the whole arrow.</param>
    public static void Draw(Paper p, ArrowKind kind, Arrow.Flight f, float t, float halfLength = 46, Range? pieces = null)
    {
        SKPoint at = f.At(t);
        float heading = f.Degrees(t), grown = Math.Clamp((f.StartTime + t) / Duration, 0.02f, 1);
        float Ago(float seconds) => t - seconds * grown;    // the trail must not begin before the shot
        SKPoint[] Back(float from, float to, float side = 0) =>
            [.. Enumerable.Range(0, 6).Select(i => f.Beside(Ago(Lerp(from, to, i / 5f)), side))];
        void Strip(SKColor color, float from, float to, float side, params float[] widths)
        {
            var strip = Brush(Back(from, to, side), widths);
            p.Fill(color, strip);
        }

        switch (kind)
        {
            case ArrowKind.Fire:
                FireArrow(p, f, t, grown, pieces);
                return;
            case ArrowKind.Bomb:
                for (int i = 7; i >= 1; i--)
                {
                    var puff = Disc(f.Beside(Ago(0.05f + i * 0.045f), 7 * MathF.Sin(i * 2.3f)), 19 - i * 2);
                    p.Cut(i % 2 == 0 ? Element.Iron.Inner : Element.Iron.Middle, SKColors.White, P(0, -1), 2, puff);
                }
                break;
            case ArrowKind.Ice:                             // a strip of facets with flakes beside it
                for (int i = 0; i < 9; i++)
                {
                    float a = Ago(0.06f + i * 0.04f), w = 21 - i * 2, s = i % 2 == 0 ? 1 : -1;
                    var facet = Poly(0, f.Beside(a, s * w), f.Beside(a - 0.05f, -s * w * 0.7f), f.Beside(a - 0.075f, s * w * 0.8f));
                    p.Fill(i % 2 == 0 ? Element.Ice.Middle : Element.Ice.Inner, facet);
                    if (i % 3 == 1)
                        p.Fill(Element.Ice.Outer, Poly(0, [.. Enumerable.Range(0, 6).Select(
                            k => f.Beside(a - 0.02f, s * 30) + Mul(Dir(k * 60), 6 - i * 0.5f))]));
                }
                break;
            case ArrowKind.Tesla:
                SKPoint[] Jag(float step, float wide) => [.. Enumerable.Range(0, 8).Select(i => f.Beside(
                    Ago(0.02f + (i + (i % 2 == 0 ? 0.2f : -0.2f)) * step),
                    i is 0 or 7 ? 0 : wide * (i % 2 == 0 ? 1 : -1) * (1 - i * 0.08f)))];
                Bolt(p, Jag(0.028f, -26), 5);
                Bolt(p, Jag(0.05f, 19), 13);
                break;
            case ArrowKind.Arc:                             // waves of air
                for (int i = 0; i < 2; i++)
                {
                    float r = 46 - i * 13;
                    var wave = Disc(default, r).Less(Disc(P(-r * 0.3f, 0), r * 1.04f));
                    p.Fill(p.Ink, Moved(wave, f.At(Ago(0.06f + i * 0.062f)), -heading));
                }
                halfLength *= GetScale(kind, f, t);
                break;
            case ArrowKind.Sword:
                Strip(Element.Iron.Middle, 0.02f, 0.36f, 0, 30, 22, 1);
                Strip(SKColors.White, 0.02f, 0.3f, 4, 14, 9, 1);
                break;
            case ArrowKind.Laser:
                Strip(Element.Beam.Outer, 0.05f, 0.44f, -12, 7, 1);
                Strip(Element.Beam.Outer, 0.05f, 0.44f, 12, 7, 1);
                Strip(Element.Beam.Middle, 0.03f, 0.32f, 0, 9, 2);
                if (pieces.Equals(Arrow.SparkPiece))
                {
                    p.DrawElement(Element.Beam, size => Star(at, 6, 30 * size, 16 * size, t * 400));
                    return;
                }
                break;
            case ArrowKind.Shard:
                for (int i = 0; i < 10; i++)
                {
                    var needle = Moved(
                        Poly(0, P(-13, -3.5f), P(13, 0), P(-13, 3.5f)), f.Beside(Ago(0.07f + i * 0.035f), 26 * MathF.Sin(i * 2.4f)), i * 67);
                    p.Fill(i % 2 == 0 ? Element.Needle.Middle : p.Ink, needle);
                }
                break;
            case ArrowKind.Acid:                            // drops that fall out of the trail
                Strip(Element.Acid.Outer, 0.03f, 0.3f, 0, 18, 12, 1);
                for (int i = 0; i < 6; i++)
                {
                    SKPoint clot = f.At(Ago(0.06f + i * 0.055f)) + P(0, 10 + i * i * 2.6f);
                    p.DrawElement(Element.Acid, size => Drop(clot, (11 - i) * (0.35f + 0.65f * size), 0));
                }
                break;
            case ArrowKind.Vampire:
                Strip(Element.Blood.Outer, 0.03f, 0.4f, 0, 16, 10, 1);
                Strip(Element.Blood.Middle, 0.03f, 0.32f, 0, 8, 5, 1);
                for (int i = 0; i < 3; i++)
                {
                    SKPoint bat = f.Beside(Ago(0.13f + i * 0.1f), i % 2 == 0 ? 30 : -26);
                    float lift = 5 * MathF.Sin(t * 30 + i * 2), w = 15 - i * 2;
                    var wings = Poly(
                        0, bat + P(-w, -lift), bat + P(-w * 0.3f, -4), bat, bat + P(w * 0.3f, -4), bat + P(w, -lift), bat + P(w * 0.4f, 4),
                        bat + P(0, 8), bat + P(-w * 0.4f, 4));
                    p.Fill(Element.Blood.Outer, wings);
                }
                break;
            case ArrowKind.Dispel:                          // rings that become wider and thinner
                for (int i = 4; i >= 1; i--)
                {
                    var ring = Disc(f.At(Ago(0.02f + i * 0.075f)), 9 + i * 6);
                    p.Outline(Element.Poison.Middle, 8.5f - i * 1.4f, ring);
                    p.Outline(Element.Poison.Inner, 5 - i * 0.8f, ring);
                }
                break;
            case ArrowKind.Ghost:                           // pale copies of the arrow at earlier positions
                for (int i = 3; i >= 1; i--)
                {
                    float then = Ago(i * 0.085f);
                    p.Canvas.Save();
                    p.Canvas.Translate(f.At(then).X, f.At(then).Y);
                    p.Canvas.Scale(halfLength);
                    p.Canvas.RotateDegrees(-f.Degrees(then));
                    p.Fill(SKColors.White.WithAlpha((byte)(150 - i * 36)), Arrow.Outline(kind));
                    p.Outline(p.Ink.WithAlpha((byte)(150 - i * 40)), 0.05f, Arrow.Outline(kind));
                    p.Canvas.Restore();
                }
                break;
            default:
                Strip(p.Ink, 0.09f, 0.24f, -8, 3, 0.5f);
                Strip(p.Ink, 0.08f, 0.19f, 8, 3, 0.5f);
                break;
        }

        Arrow.Draw(p, at, halfLength, heading, kind, true, pieces: pieces, face: f.Face);
    }

    /// <summary>Draws what remains of a trail after the flight, as it catches up with the arrow and disappears.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="kind">The kind of arrow.</param>
    /// <param name="f">The arrow's path.</param>
    /// <param name="endTime">Time between the start of the path and the end of the flight, in seconds.</param>
    /// <param name="timeSinceEnd">Time since the end of the flight, in seconds.</param>
    public static void DrawRest(Paper p, ArrowKind kind, Arrow.Flight f, float endTime, float timeSinceEnd)
    {
        SKPoint at = f.At(endTime);
        SKPoint ahead = f.Heading(endTime);
        SKPoint side = Mul(P(-ahead.Y, ahead.X), 900);
        SKPoint behind = Mul(ahead, -900);
        p.Canvas.Save();
        p.Canvas.ClipPath(Poly(0, at + side, at + side + behind, at - side + behind, at - side), antialias: true);
        Draw(p, kind, f, endTime + timeSinceEnd, pieces: Arrow.NoPieces);
        p.Canvas.Restore();
    }

    /// <summary>Draws lightning through the given points. It becomes thinner towards the last point.</summary>
    public static void Bolt(Paper p, SKPoint[] pts, float width)
    {
        SKPoint d = pts[^1] - pts[0], n = Mul(P(-d.Y, d.X), 0.5f / MathF.Max(1, d.Length));
        SKPath Cut(float w) => Poly(0, [
            .. pts.Select((q, i) => q + Mul(n, w * (1 - i * 0.8f / pts.Length))),
            .. pts.Select((q, i) => q - Mul(n, w * (1 - i * 0.8f / pts.Length))).Reverse()]);
        var whole = Cut(width * 1.5f);
        var core = Cut(width * 0.5f);
        p.Outline(p.Ink, 4.5f, whole);
        p.Fill(Element.Spark.Middle, whole);
        p.Fill(Element.Spark.Inner, core);
    }

    /// <summary>Draws lightning between two points. Change <paramref name="seed"/> every 0.05 seconds to make it flicker.</summary>
    public static void Bolt(Paper p, SKPoint a, SKPoint b, float width, int seed)
    {
        var random = new Random(seed);
        SKPoint d = b - a, n = Mul(P(-d.Y, d.X), 1 / MathF.Max(1, d.Length));
        int steps = Math.Clamp((int)(d.Length / 38), 3, 12);
        var points = new SKPoint[steps + 1];
        (points[0], points[steps]) = (a, b);
        for (int i = 1; i < steps; i++)
        {
            int side = i % 2 == 0 ? 1 : -1;
            points[i] = a + Mul(d, (i + side * 0.12f) / steps) + Mul(n, (10 + random.Next(16)) * side);
        }
        Bolt(p, points, width);
    }

    /// <summary>Draws a flying fire arrow. Its trail consists of three nested flames, with sparks at the end.</summary>
    private static void FireArrow(Paper p, Arrow.Flight f, float t, float grown, Range? pieces)
    {
        SKPoint tip = f.At(t);
        p.Glow(tip, 200, Element.Fire.Middle, 0.4f);
        SKPoint On(float back, float side) => f.Beside(back > 0 ? t - back * grown : t - back, side);
        foreach (var (color, lead, length, wide, tongues) in new[] {
            (Element.Fire.Outer, 0.085f, 0.40f, 34f, 7), (Element.Fire.Middle, 0.07f, 0.29f, 24f, 5), (Element.Fire.Inner, 0.055f, 0.19f, 15f, 3) })
        {
            using var b = new SKPathBuilder();
            b.MoveTo(On(-lead, 0));
            for (int side = 1; side >= -1; side -= 2)
                for (int i = 0; i < tongues; i++)
                {
                    int k = side > 0 ? i : tongues - 1 - i;
                    float step = (length + lead) / tongues, at = k * step - lead, next = at + step,
                        reach = next + 0.035f + 0.02f * ((k * 7 + side) % 3);
                    float w = side * wide * (1 - k / (float)tongues),
                        inner = side * wide * (1 - (k - 1f) / tongues) * (k > 0 ? 0.5f : 0.2f);
                    if (side > 0)
                    {
                        b.QuadTo(On(at, w * 1.3f), On(reach, w));
                        b.QuadTo(On(next + 0.01f, w * 0.72f), On(next, w * 0.5f));
                    }
                    else
                    {
                        b.QuadTo(On(next + 0.01f, w * 0.72f), On(reach, w));
                        b.QuadTo(On(at, w * 1.3f), On(at, inner));
                    }
                }
            b.Close();
            var flame = b.Done();
            p.Fill(color, flame);
        }
        for (int i = 0; i < 6; i++)
        {
            var spark = Disc(On(0.44f + i * 0.045f, 16 * MathF.Sin(i * 2.4f)), 7 - i);
            p.Fill(i % 3 == 1 ? Element.Fire.Middle : Element.Fire.Outer, spark);
        }
        Arrow.Draw(p, tip, 46, f.Degrees(t), ArrowKind.Plain, false, p.Ink, pieces);
    }
}
