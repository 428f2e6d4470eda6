using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Arrows: the same drawing on the bow, in the air and as an icon. Every kind has an outline of its own, which still tells at 40 pixels.
/// </summary>
public static class Arrow
{
    private static readonly Part[][] kinds = PathArena.Keep(
        () => Enum.GetValues<ArrowKind>().Select(k => (Part[])[.. Shaft(k), .. Head(k)]).ToArray());

    /// <summary>Pieces of an arrow: its shaft, its head, what lies in that, all but this; and none.</summary>
    public static readonly Range Stick = ..2, Tip = 2.., Spark = ^1.., Shell = ..^1, None = ..0;

    private static readonly SKPath[] outlines = PathArena.Keep(
        () => kinds.Select(parts => Unite([.. parts.Select(part => part.Shape)])).ToArray());

    /// <summary>
    /// An arrow by its middle, <paramref name="half"/> of its length and its heading. In the world it has an ink edge, so that it shows on
    /// any paper.
    /// </summary>
    /// <param name="fill">How much of an arc arrow's moon is golden, 0 to 1.</param>
    public static void Draw(
        Paper p, SKPoint at, float half, float degrees, ArrowKind kind, bool edge, SKColor? wood = null, Range? pieces = null, float fill = 0)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(half);
        p.Canvas.RotateDegrees(-degrees);
        var parts = kinds[(int)kind].AsSpan()[pieces ?? Range.All];
        if (edge)
            foreach (Part s in parts)
                p.Outline(p.Ink, 0.13f, s.Shape);
        foreach (Part s in parts)
            p.Fill(s.Color ?? wood ?? p.World.Tone(0), s.Shape);
        if (fill > 0)
        {
            p.Canvas.ClipRect(SKRect.Create(-0.3f, -0.7f, 1.4f * fill, 1.4f), antialias: true);
            p.Fill(Style.Gold, parts[^2].Shape);
        }
        p.Canvas.Restore();
    }

    /// <summary>The whole arrow as one outline.</summary>
    public static SKPath Outline(ArrowKind kind) => outlines[(int)kind];

    private static Part[] Shaft(ArrowKind kind)
    {
        float end = kind switch { ArrowKind.Dispel or ArrowKind.Cluster => 0.2f, ArrowKind.Laser => 0.3f, _ => 0.65f };
        SKPath stick = Box(-0.95f, -0.055f, 0.95f + end, 0.11f, 0.05f),
            feathers = Poly(0.03f, P(-1, -0.26f), P(-0.66f, -0.26f), P(-0.46f, 0), P(-0.66f, 0.26f), P(-1, 0.26f), P(-0.8f, 0));
        return kind switch
        {
            ArrowKind.Sword => [new(Box(-0.86f, -0.07f, 0.8f, 0.14f, 0.06f)), new(Disc(P(-0.9f, 0), 0.14f), Element.Iron.Mid)],
            ArrowKind.Ghost => [new(Box(-0.5f, -0.055f, 0.2f, 0.11f, 0.05f)), new(Box(-0.16f, -0.055f, 0.2f, 0.11f, 0.05f)), new(feathers)],
            ArrowKind.Arc => [new(Box(-0.95f, -0.09f, 1.5f, 0.18f, 0.05f)), new(feathers)],
            _ => [new(stick), new(feathers)],
        };
    }

    private static Part[] Head(ArrowKind kind)
    {
        switch (kind)
        {
            case ArrowKind.Fire:
                Part Flame(SKColor color, float size) => new(
                    Join(
                        Brush([P(1.14f, 0), P(0.66f, 0), P(0.66f - 0.9f * size, 0.02f)], 0.02f, 0.62f * size, 0.02f),
                        Brush([P(0.98f, -0.04f), P(0.62f, -0.2f * size), P(0.66f - 0.72f * size, -0.5f * size)], 0.04f, 0.4f * size, 0.02f),
                        Brush([P(0.98f, 0.04f), P(0.62f, 0.2f * size), P(0.66f - 0.62f * size, 0.48f * size)], 0.04f, 0.4f * size, 0.02f)),
                    color);
                return [Flame(Element.Fire.Out, 1), Flame(Element.Fire.Mid, 0.66f), Flame(Element.Fire.In, 0.34f)];
            case ArrowKind.Cluster:
                return [.. new[] { -1, 1, 0 }.SelectMany(s => new[] {
                    new Part(Brush([P(0, 0), P(0.3f, s * 0.2f), P(s == 0 ? 0.84f : 0.72f, s * 0.42f)], 0.1f, 0.1f)),
                    new Part(Moved(
                        Poly(0.02f, P(0.52f, 0), P(0, -0.21f), P(0.13f, 0), P(0, 0.21f)), P(0.56f + (s == 0 ? 0.1f : 0), s * 0.36f),
                        s * 20)) })];
            case ArrowKind.Bomb:
                return [
                    new(Brush([P(0.8f, -0.3f), P(0.94f, -0.5f), P(1.06f, -0.5f)], 0.12f, 0.1f, 0.08f)),
                    new(Disc(P(0.62f, 0), 0.43f), Element.Iron.Mid), new(Disc(P(0.49f, -0.17f), 0.1f), Element.Iron.In),
                    new(Disc(P(1.09f, -0.5f), 0.13f), Element.Fire.Out)];
            case ArrowKind.Ice:
                return [
                    new(Poly(0, P(1.18f, 0), P(0.62f, -0.42f), P(0.08f, 0), P(0.62f, 0.42f)), Element.Ice.Mid),
                    new(Poly(0, P(1.18f, 0), P(0.62f, -0.42f), P(0.54f, 0)), Element.Ice.In)];
            case ArrowKind.Tesla:
                return [new(
                    Poly(0, P(1.2f, -0.04f), P(0.5f, -0.44f), P(0.62f, -0.1f), P(0.02f, -0.26f), P(0.62f, 0.42f), P(0.56f, 0.1f)),
                    Element.Spark.Mid)];
            case ArrowKind.Arc:
                SKPath moon = Disc(P(0.42f, 0), 0.62f);
                return [
                    new(moon.Less(Disc(P(-0.06f, 0), 0.66f)), Element.Iron.Mid),
                    new(moon.Less(Disc(P(0.32f, 0), 0.62f)), Element.Iron.In)];
            case ArrowKind.Sword:
                return [
                    new(Poly(0.02f, P(1.25f, 0), P(0.98f, -0.17f), P(0, -0.17f), P(0, 0.17f), P(0.98f, 0.17f)), Style.Steel),
                    new(Poly(0, P(1.25f, 0), P(0.98f, -0.17f), P(0, -0.17f), P(0, 0)), SKColors.White),
                    new(Box(-0.14f, -0.42f, 0.16f, 0.84f, 0.06f), Element.Iron.Mid)];
            case ArrowKind.Laser:
                return [
                    new(Join(
                        Brush([P(0.2f, 0), P(0.24f, -0.34f), P(0.62f, -0.36f), P(1.14f, -0.3f)], 0.16f, 0.2f, 0.06f),
                        Brush([P(0.2f, 0), P(0.24f, 0.34f), P(0.62f, 0.36f), P(1.14f, 0.3f)], 0.16f, 0.2f, 0.06f))),
                    new(Disc(P(0.74f, 0), 0.17f), Element.Beam.Mid)];
            case ArrowKind.Shard:
                return [new(Star(P(0.6f, 0), 9, 0.58f, 0.3f, 0), Element.Needle.In), new(Disc(P(0.6f, 0), 0.2f), Element.Needle.Mid)];
            case ArrowKind.Acid:
                SKPath clot = Join(
                    Disc(P(0.7f, 0.02f), 0.32f), Disc(P(0.36f, -0.27f), 0.24f), Disc(P(0.34f, 0.26f), 0.2f), Disc(P(0.4f, 0), 0.24f));
                return [
                    new(clot, Element.Acid.Mid),
                    new(Disc(P(1.06f, -0.34f), 0.1f), Element.Acid.Mid),
                    new(Disc(P(1, 0.4f), 0.08f), Element.Acid.Mid),
                    new(Disc(P(0.78f, -0.1f), 0.1f), Element.Acid.In)];
            case ArrowKind.Vampire:
                return [new(Bat(), Element.Blood.Mid), new(Disc(P(0.92f, -0.07f), 0.045f)), new(Disc(P(0.92f, 0.07f), 0.045f))];
            case ArrowKind.Dispel:
                return [new(Disc(P(0.64f, 0), 0.5f).Less(Disc(P(0.64f, 0), 0.3f)), Element.Poison.In)];
            case ArrowKind.Ghost:
                SKPath sheet = Poly(
                    0, P(0.7f, -0.4f), P(0.04f, -0.46f), P(0.2f, -0.24f), P(-0.02f, 0), P(0.2f, 0.24f), P(0.04f, 0.46f), P(0.7f, 0.4f));
                SKPath[] eyes = [Disc(P(0.78f, -0.14f), 0.1f, 0.07f), Disc(P(0.78f, 0.14f), 0.1f, 0.07f)];
                return [new(Disc(P(0.7f, 0), 0.4f).With(sheet).Less(eyes), SKColors.White.WithAlpha(190))];
            default:
                return [new(Poly(0.02f, P(1.12f, 0), P(0.42f, -0.31f), P(0.58f, 0), P(0.42f, 0.31f)))];
        }
    }

    /// <summary>Seen from above, flying to the right.</summary>
    private static SKPath Bat()
    {
        SKPath Half(int s)
        {
            using var b = new SKPathBuilder();
            b.MoveTo(0.02f, 0);
            b.QuadTo(0.4f, s * 0.2f, 0.1f, s * 0.4f);
            b.QuadTo(0.44f, s * 0.46f, 0.22f, s * 0.72f);
            b.QuadTo(0.78f, s * 0.68f, 0.86f, s * 0.46f);
            b.QuadTo(0.96f, s * 0.3f, 0.88f, s * 0.15f);
            b.LineTo(1.14f, s * 0.17f);
            b.LineTo(1.08f, 0);
            b.Close();
            return b.Done();
        }
        return Half(1).With(Half(-1));
    }

    /// <summary>A throw: where it is after t seconds.</summary>
    public sealed record Flight(SKPoint From, SKPoint Speed, float Pull, float Wind)
    {
        /// <summary>Its flight before something has turned it, and how many seconds that took.</summary>
        public (Flight Way, float Time)? Former { get; init; }

        /// <summary>Seconds since the shot when this flight began.</summary>
        public float Flown => Former is { } former ? former.Way.Flown + former.Time : 0;

        public SKPoint At(float t) => t < 0 && Former is { } former ? former.Way.At(former.Time + t) : From + P(Speed.X * t + Wind * t * t / 2, Speed.Y * t + Pull * t * t / 2);

        /// <summary>Its direction, 1 long.</summary>
        public SKPoint Heading(float t)
        {
            SKPoint d = At(t + 0.01f) - At(t - 0.01f);
            return Mul(d, 1 / MathF.Max(d.Length, 0.001f));
        }

        /// <summary>Its direction in degrees, as <see cref="Arrow.Draw"/> wants it.</summary>
        public float Degrees(float t)
        {
            SKPoint d = Heading(t);
            return -MathF.Atan2(d.Y, d.X) * 180 / MathF.PI;
        }

        /// <summary>So far to the right of its way.</summary>
        public SKPoint Beside(float t, float side)
        {
            SKPoint d = Heading(t);
            return At(t) + P(-d.Y * side, d.X * side);
        }
    }

    /// <summary>Where the drawn arrow would fly: pale dots with an ink edge, 16 units down to 7.</summary>
    public static void Dots(Paper p, Flight f, float from, int count)
    {
        for (int i = 0; i < count; i++)
        {
            SKPoint at = f.At(from + i * 0.055f);
            Dot(p, at, Lerp(10.5f, 6, i / (count - 1f)), p.World.Tone(0), p.Ink);
        }
    }

    /// <summary>One of them, <paramref name="r"/> with its edge.</summary>
    public static void Dot(Paper p, SKPoint at, float r, SKColor face, SKColor edge)
    {
        var whole = Disc(at, r);
        var inside = Disc(at, r - 2.5f);
        p.Fill(edge, whole);
        p.Fill(face, inside);
    }

    /// <summary>A cut piece; without a colour it has the arrow's wood.</summary>
    private readonly record struct Part(SKPath Shape, SKColor? Color = null);
}
