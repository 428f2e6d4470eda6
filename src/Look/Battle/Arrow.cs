using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Renders arrows on the bow, in flight and as icons. Each kind has a distinct outline that is still recognisable at a height of 40 pixels.
/// </summary>
public static class Arrow
{
    private static readonly Part[][] kinds = PathArena.Keep(
        () => Enum.GetValues<ArrowKind>().Select(k => (Part[])[.. Shaft(k), .. Head(k)]).ToArray());

    /// <summary>
    /// Index range of the pieces that form the shaft and its feathers. Not valid for ghost arrows, whose shaft has an additional piece.
    /// </summary>
    public static readonly Range ShaftPieces = ..2;

    /// <summary>
    /// Index range of the pieces that form the arrowhead. Not valid for ghost arrows, whose shaft has an additional piece.
    /// </summary>
    public static readonly Range HeadPieces = 2..;

    /// <summary>Index range of the spark in a laser arrow's head, which is a single piece.</summary>
    public static readonly Range SparkPiece = ^1..;

    /// <summary>Index range of all pieces of a laser arrow except its spark.</summary>
    public static readonly Range ShellPieces = ..^1;

    /// <summary>Empty index range, used to draw an arrow's trail without the arrow.</summary>
    public static readonly Range NoPieces = ..0;

    private static readonly SKPath[] outlines = PathArena.Keep(
        () => kinds.Select(parts => Unite([.. parts.Select(part => part.Shape)])).ToArray());

    /// <summary>Renders an arrow.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the arrow.</param>
    /// <param name="halfLength">Half the length of the arrow, in canvas units.</param>
    /// <param name="degrees">Direction of the arrow, in degrees: 0 points right and 90 points up.</param>
    /// <param name="kind">The type of arrow.</param>
    /// <param name="hasEdge">Whether to add a dark outline. Arrows in a battle need one to stand out against any background.</param>
    /// <param name="defaultColor">
    /// Colour of the shaft and of all other pieces without a colour of their own. The default is the lightest tone of
    /// <see cref="Paper.World"/>.
    /// </param>
    /// <param name="pieces">Range of pieces to draw, such as <see cref="ShaftPieces"/>. The default is the whole arrow.</param>
    /// <param name="fill">How much of an arc arrow's crescent-shaped head is filled with gold, from 0 to 1.</param>
    /// <param name="face">1 if the arrow's archer faces right, -1 if left. Keeps the arrow the right way up in both cases.</param>
    public static void Draw(
        Paper p, SKPoint at, float halfLength, float degrees, ArrowKind kind, bool hasEdge, SKColor? defaultColor = null, Range? pieces = null,
        float fill = 0, int face = 1)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.RotateDegrees(-degrees);
        p.Canvas.Scale(halfLength, halfLength * face);
        var parts = kinds[(int)kind].AsSpan()[pieces ?? Range.All];
        if (hasEdge)
            foreach (Part s in parts)
                p.Outline(p.Ink, 0.13f, s.Shape);

        foreach (Part s in parts)
            p.Fill(s.Color ?? defaultColor ?? p.World.Tone(0), s.Shape);
        if (fill > 0)
        {
            SKPath crescent = parts[^2].Shape;
            SKRect box = crescent.Bounds;
            p.Canvas.ClipRect(SKRect.Create(box.Left, box.Top, box.Width * fill, box.Height), antialias: true);
            p.Fill(Style.Gold, crescent);
        }
        p.Canvas.Restore();
    }

    /// <summary>Returns the outline of a whole arrow, pointing right and centred on the origin. It is about 2 units long.</summary>
    public static SKPath Outline(ArrowKind kind) => outlines[(int)kind];

    private static Part[] Shaft(ArrowKind kind)
    {
        float end = kind switch { ArrowKind.Dispel or ArrowKind.Cluster => 0.2f, ArrowKind.Laser => 0.3f, _ => 0.65f };
        SKPath stick = Box(-0.95f, -0.055f, 0.95f + end, 0.11f, 0.05f),
            feathers = Poly(0.03f, P(-1, -0.26f), P(-0.66f, -0.26f), P(-0.46f, 0), P(-0.66f, 0.26f), P(-1, 0.26f), P(-0.8f, 0));
        return kind switch
        {
            ArrowKind.Sword => [new(Box(-0.86f, -0.07f, 0.8f, 0.14f, 0.06f)), new(Disc(P(-0.9f, 0), 0.14f), Element.Iron.Middle)],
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
                return [Flame(Element.Fire.Outer, 1), Flame(Element.Fire.Middle, 0.66f), Flame(Element.Fire.Inner, 0.34f)];
            case ArrowKind.Cluster:
                return [.. new[] { -1, 1, 0 }.SelectMany(s => new[] {
                    new Part(Brush([P(0, 0), P(0.3f, s * 0.2f), P(s == 0 ? 0.84f : 0.72f, s * 0.42f)], 0.1f, 0.1f)),
                    new Part(Moved(
                        Poly(0.02f, P(0.52f, 0), P(0, -0.21f), P(0.13f, 0), P(0, 0.21f)), P(0.56f + (s == 0 ? 0.1f : 0), s * 0.36f),
                        s * 20)) })];
            case ArrowKind.Bomb:
                return [
                    new(Brush([P(0.8f, -0.3f), P(0.94f, -0.5f), P(1.06f, -0.5f)], 0.12f, 0.1f, 0.08f)),
                    new(Disc(P(0.62f, 0), 0.43f), Element.Iron.Middle), new(Disc(P(0.49f, -0.17f), 0.1f), Element.Iron.Inner),
                    new(Disc(P(1.09f, -0.5f), 0.13f), Element.Fire.Outer)];
            case ArrowKind.Ice:
                return [
                    new(Poly(0, P(1.18f, 0), P(0.62f, -0.42f), P(0.08f, 0), P(0.62f, 0.42f)), Element.Ice.Middle),
                    new(Poly(0, P(1.18f, 0), P(0.62f, -0.42f), P(0.54f, 0)), Element.Ice.Inner)];
            case ArrowKind.Tesla:
                return [new(
                    Poly(0, P(1.2f, -0.04f), P(0.5f, -0.44f), P(0.62f, -0.1f), P(0.02f, -0.26f), P(0.62f, 0.42f), P(0.56f, 0.1f)),
                    Element.Spark.Middle)];
            case ArrowKind.Arc:
                SKPath moon = Disc(P(0.42f, 0), 0.62f);
                return [
                    new(moon.Less(Disc(P(-0.06f, 0), 0.66f)), Element.Iron.Middle),
                    new(moon.Less(Disc(P(0.32f, 0), 0.62f)), Element.Iron.Inner)];
            case ArrowKind.Sword:
                return [
                    new(Poly(0.02f, P(1.25f, 0), P(0.98f, -0.17f), P(0, -0.17f), P(0, 0.17f), P(0.98f, 0.17f)), Style.Steel),
                    new(Poly(0, P(1.25f, 0), P(0.98f, -0.17f), P(0, -0.17f), P(0, 0)), SKColors.White),
                    new(Box(-0.14f, -0.42f, 0.16f, 0.84f, 0.06f), Element.Iron.Middle)];
            case ArrowKind.Laser:
                return [
                    new(Join(
                        Brush([P(0.2f, 0), P(0.24f, -0.34f), P(0.62f, -0.36f), P(1.14f, -0.3f)], 0.16f, 0.2f, 0.06f),
                        Brush([P(0.2f, 0), P(0.24f, 0.34f), P(0.62f, 0.36f), P(1.14f, 0.3f)], 0.16f, 0.2f, 0.06f))),
                    new(Disc(P(0.74f, 0), 0.17f), Element.Beam.Middle)];
            case ArrowKind.Shard:
                return [new(Star(P(0.6f, 0), 9, 0.58f, 0.3f, 0), Element.Needle.Inner), new(Disc(P(0.6f, 0), 0.2f), Element.Needle.Middle)];
            case ArrowKind.Acid:
                SKPath clot = Join(
                    Disc(P(0.7f, 0.02f), 0.32f), Disc(P(0.36f, -0.27f), 0.24f), Disc(P(0.34f, 0.26f), 0.2f), Disc(P(0.4f, 0), 0.24f));
                return [
                    new(clot, Element.Acid.Middle),
                    new(Disc(P(1.06f, -0.34f), 0.1f), Element.Acid.Middle),
                    new(Disc(P(1, 0.4f), 0.08f), Element.Acid.Middle),
                    new(Disc(P(0.78f, -0.1f), 0.1f), Element.Acid.Inner)];
            case ArrowKind.Vampire:
                return [new(Bat(), Element.Blood.Middle), new(Disc(P(0.92f, -0.07f), 0.045f)), new(Disc(P(0.92f, 0.07f), 0.045f))];
            case ArrowKind.Dispel:
                return [new(Disc(P(0.64f, 0), 0.5f).Less(Disc(P(0.64f, 0), 0.3f)), Element.Poison.Inner)];
            case ArrowKind.Ghost:
                SKPath sheet = Poly(
                    0, P(0.7f, -0.4f), P(0.04f, -0.46f), P(0.2f, -0.24f), P(-0.02f, 0), P(0.2f, 0.24f), P(0.04f, 0.46f), P(0.7f, 0.4f));
                SKPath[] eyes = [Disc(P(0.78f, -0.14f), 0.1f, 0.07f), Disc(P(0.78f, 0.14f), 0.1f, 0.07f)];
                return [new(Disc(P(0.7f, 0), 0.4f).With(sheet).Less(eyes), SKColors.White.WithAlpha(190))];
            default:
                return [new(Poly(0.02f, P(1.12f, 0), P(0.42f, -0.31f), P(0.58f, 0), P(0.42f, 0.31f)))];
        }
    }

    /// <summary>Returns the outline of the bat on a vampire arrow, seen from above and flying to the right.</summary>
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

    /// <summary>Flight path of an arrow under constant gravity and wind, in canvas units and seconds. y points down.</summary>
    /// <param name="From">Start position.</param>
    /// <param name="Velocity">Initial velocity.</param>
    /// <param name="Gravity">Downward acceleration.</param>
    /// <param name="Wind">Horizontal acceleration caused by the wind. Positive values are to the right.</param>
    public sealed record Flight(SKPoint From, SKPoint Velocity, float Gravity, float Wind)
    {
        /// <summary>
        /// Flight path before the arrow's most recent change of direction, and how long the arrow flew along it, in seconds. Null if the
        /// arrow hasn't changed direction.
        /// </summary>
        public (Flight Way, float Time)? Previous { get; init; }

        /// <summary>1 if the arrow's archer faces right, -1 if left.</summary>
        public int Face { get; init; } = 1;

        /// <summary>Time between the shot and the start of this path, in seconds.</summary>
        public float StartTime => Previous is { } former ? former.Way.StartTime + former.Time : 0;

        /// <summary>
        /// Returns the arrow's position <paramref name="t"/> seconds after the start of this path. Negative times refer to the previous
        /// path.
        /// </summary>
        public SKPoint At(float t) => t < 0 && Previous is { } former
            ? former.Way.At(former.Time + t)
            : From + P(Velocity.X * t + Wind * t * t / 2, Velocity.Y * t + Gravity * t * t / 2);

        /// <summary>Returns the direction of flight at the given time, as a unit vector.</summary>
        public SKPoint Heading(float t)
        {
            SKPoint d = At(t + 0.01f) - At(t - 0.01f);
            return Mul(d, 1 / MathF.Max(d.Length, 0.001f));
        }

        /// <summary>Returns the direction of flight at the given time, in degrees: 0 points right and 90 points up.</summary>
        public float Degrees(float t)
        {
            SKPoint d = Heading(t);
            return -MathF.Atan2(d.Y, d.X) * 180 / MathF.PI;
        }

        /// <summary>
        /// Returns a point at the given distance from the flight path. Positive offsets are to the right of the direction of flight.
        /// </summary>
        public SKPoint Beside(float t, float offset)
        {
            SKPoint d = Heading(t);
            return At(t) + P(-d.Y * offset, d.X * offset);
        }
    }

    /// <summary>
    /// Draws an arrow's predicted flight path as a row of dots that get smaller towards the end. The first dot shows where the arrow will
    /// be <paramref name="startTime"/> seconds after the start of the path.
    /// </summary>
    public static void Dots(Paper p, Flight f, float startTime, int count)
    {
        for (int i = 0; i < count; i++)
        {
            SKPoint at = f.At(startTime + i * 0.055f);
            Dot(p, at, Lerp(10.5f, 6, i / (count - 1f)), p.World.Tone(0), p.Ink);
        }
    }

    /// <summary>Draws a single dot of an arrow's predicted flight path. The radius <paramref name="r"/> includes the edge.</summary>
    public static void Dot(Paper p, SKPoint at, float r, SKColor face, SKColor edge)
    {
        var whole = Disc(at, r);
        var inside = Disc(at, r - 2.5f);
        p.Fill(edge, whole);
        p.Fill(face, inside);
    }

    /// <summary>A piece of an arrow. Pieces without a colour are drawn in the arrow's default colour.</summary>
    private readonly record struct Part(SKPath Shape, SKColor? Color = null);
}
