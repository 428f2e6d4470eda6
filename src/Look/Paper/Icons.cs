using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws icons that look like folded paper: a silhouette in one colour, with a darker right half. When adding an icon, avoid contour lines,
/// text, and details thinner than a tenth of its height.
/// </summary>
public static class Icons
{
    /// <summary>Draws an icon as folded paper.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="icon">The icon to draw.</param>
    /// <param name="at">Centre of the icon.</param>
    /// <param name="r">Half the height of the icon.</param>
    /// <param name="color">Colour of the icon, or null for its default colour.</param>
    public static void Draw(Paper p, Icon icon, SKPoint at, float r, SKColor? color = null)
    {
        DrawFolded(p, color ?? Color(icon), Outline(icon, at, r), at.X);
    }

    /// <summary>
    /// Draws an icon in a single colour, without the darker right half. Use this for symbols and for icons less than 24 canvas units high.
    /// </summary>
    /// <inheritdoc cref="Draw"/>
    public static void DrawFlat(Paper p, Icon icon, SKPoint at, float r, SKColor color) => p.Fill(color, Outline(icon, at, r));

    /// <summary>Whether an icon is a flat symbol, rather than an object with a colour of its own.</summary>
    public static bool IsSymbol(Icon icon) => icon >= Icon.Clock;

    /// <summary>Fills a shape as if it were folded along a vertical line. The part to the right of the fold is darker.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="color">Colour of the part to the left of the fold.</param>
    /// <param name="shape">The shape to fill.</param>
    /// <param name="fold">Horizontal position of the fold.</param>
    public static void DrawFolded(Paper p, SKColor color, SKPath shape, float fold)
    {
        p.Fill(color, shape);
        p.Canvas.Save();
        p.Canvas.ClipRect(new(fold, shape.Bounds.Top, shape.Bounds.Right, shape.Bounds.Bottom), antialias: true);
        p.Fill(Style.Mix(color, p.Ink, 0.2f), shape);
        p.Canvas.Restore();
    }

    /// <summary>Returns the default colour of an icon.</summary>
    public static SKColor Color(Icon icon) => icon switch
    {
        Icon.Heart => Team.Rival.Color,
        Icon.Shield or Icon.Lock or Icon.Upgrade or Icon.Strength or Icon.Fist or Icon.Head => Style.Steel,
        Icon.Gem or Icon.Video or Icon.Present => Style.Frost,
        Icon.Chest or Icon.Hat or Icon.Quiver or Icon.Bow => Style.Rgb(0xD68A55),
        Icon.Dust => Style.Dust,
        Icon.Royal => Style.Rgb(0xC08BF0),
        Icon.Token or Icon.Offer => Element.Fire.Middle,
        Icon.Flag => Team.You.Color,
        Icon.Shop or Icon.Calendar => Style.Rgb(0xFFF3E4),
        _ => Style.Gold,
    };

    /// <summary>Outlines of all icons, centred on the origin and 2 units high.</summary>
    private static readonly SKPath[] unitOutlines = PathArena.Keep(() => Enum.GetValues<Icon>().Select(CreateOutline).ToArray());

    /// <summary>Returns the outline of an icon.</summary>
    /// <param name="icon">The icon.</param>
    /// <param name="at">Centre of the icon.</param>
    /// <param name="r">Half the height of the icon.</param>
    public static SKPath Outline(Icon icon, SKPoint at, float r) =>
        Moved(unitOutlines[(int)icon], SKMatrix.CreateScaleTranslation(r, r, at.X, at.Y));

    private static SKPath Turn(SKPath shape, float degrees) => Moved(shape, default, degrees);
    private static SKPath Stroke(float width, params SKPoint[] line) => Brush(line, width, width);
    private static SKPath Ring(SKPoint at, float outer, float inner) => Disc(at, outer).Less(Disc(at, inner));

    /// <summary>Creates the outline of an icon, centred on the origin and 2 units high.</summary>
    private static SKPath CreateOutline(Icon icon)
    {
        using var b = new SKPathBuilder();
        switch (icon)
        {
            case Icon.Heart:
                b.MoveTo(0, 0.95f);
                b.CubicTo(-1.85f, -0.15f, -0.9f, -1.5f, 0, -0.48f);
                b.CubicTo(0.9f, -1.5f, 1.85f, -0.15f, 0, 0.95f);
                return b.Done();
            case Icon.Shield:
                b.MoveTo(-0.82f, -0.78f);
                b.QuadTo(0, -1.1f, 0.82f, -0.78f);
                b.CubicTo(0.9f, 0.3f, 0.4f, 0.8f, 0, 1);
                b.CubicTo(-0.4f, 0.8f, -0.9f, 0.3f, -0.82f, -0.78f);
                return b.Done();
            case Icon.Star:
                return Star(P(0, 0.06f), 5, 1.05f, 0.52f, radius: 0.12f);
            case Icon.Coin:
                return Disc(default, 0.94f).Less(Poly(0, P(0, -0.46f), P(0.32f, 0), P(0, 0.46f), P(-0.32f, 0)));
            case Icon.Gem:
                return Poly(0.08f, P(-0.56f, -0.8f), P(0.56f, -0.8f), P(0.98f, -0.22f), P(0, 0.95f), P(-0.98f, -0.22f));
            case Icon.Key:
                return Unite(
                    Ring(P(0, -0.45f), 0.52f, 0.2f), Box(-0.13f, -0.02f, 0.26f, 1), Box(0.08f, 0.4f, 0.34f, 0.18f),
                    Box(0.08f, 0.72f, 0.44f, 0.2f));
            case Icon.Chest:
                return ChestShape(0);
            case Icon.Lock:
                return Unite(
                    Arch(0, 0, 1.16f, 0.95f).Less(Arch(0, 0.01f, 0.62f, 0.7f)),
                    Box(-0.8f, -0.12f, 1.6f, 1.06f, 0.16f).Less(Disc(P(0, 0.4f), 0.17f)));

            case Icon.Dust:                                 // a heap with scraps falling onto it
                b.MoveTo(-1.04f, 0.9f);
                b.CubicTo(-0.7f, 0.86f, -0.66f, 0.24f, -0.28f, 0.22f);
                b.CubicTo(0.1f, 0.2f, 0.1f, 0.44f, 0.34f, 0.46f);
                b.CubicTo(0.66f, 0.48f, 0.7f, 0.86f, 1.04f, 0.9f);
                b.Close();
                return Unite(b.Done(), Scrap(P(0.1f, -0.56f), 0.42f), Scrap(P(-0.56f, -0.14f), 0.28f), Scrap(P(0.66f, 0.02f), 0.28f));
            case Icon.Token:
                return Poly(0.14f, [.. Enumerable.Range(0, 6).Select(i => Mul(Dir(30 + i * 60), 1))]).Less(
                    Thorn(P(-0.04f, 0.5f), 0.66f, 1.02f, 0.2f, 0.1f));
            case Icon.Strength:
                return Unite(
                    Brush([P(-0.95f, 0.5f), P(-0.2f, 0.62f), P(0.55f, 0.5f)], 0.44f, 0.66f, 0.5f),
                    Brush([P(0.55f, 0.5f), P(0.52f, -0.1f), P(0.3f, -0.6f)], 0.5f, 0.5f, 0.36f), Disc(P(-0.22f, 0.26f), 0.42f),
                    Disc(P(0.22f, -0.66f), 0.32f));
            case Icon.Rating:
                return Unite(
                    Box(-0.98f, -0.8f, 1.96f, 0.9f, 0.42f).Less(Box(-0.76f, -0.58f, 1.52f, 0.46f, 0.2f)),
                    Disc(P(0, -0.95f), 0.62f, 1.3f).Less(Box(-1, -3, 2, 2.05f)), Box(-0.12f, 0.2f, 0.24f, 0.5f),
                    Poly(0.06f, P(-0.3f, 0.6f), P(0.3f, 0.6f), P(0.5f, 0.95f), P(-0.5f, 0.95f)));
            case Icon.Clock:
                return Disc(default, 0.95f).Less(Stroke(0.2f, P(0, 0), P(0, -0.56f)), Stroke(0.2f, P(0, 0), P(0.38f, 0.2f)));

            case Icon.Offer:
                return Turn(Poly(0.14f, P(0, -1.04f), P(0.66f, -0.5f), P(0.66f, 0.95f), P(-0.66f, 0.95f), P(-0.66f, -0.5f)), 24).Less(
                    Disc(Turned(P(0, -0.56f), 24), 0.16f), Turn(Star(P(0, 0.24f), 5, 0.42f, 0.21f), 24));
            case Icon.Royal:
                return Unite(ChestShape(0.3f), Poly(
                    0.04f, P(-0.6f, -0.52f), P(-0.68f, -1.05f), P(-0.3f, -0.8f), P(0, -1.15f), P(0.3f, -0.8f), P(0.68f, -1.05f),
                    P(0.6f, -0.52f)));
            case Icon.Shop:
                SKPath awning = Unite([
                    Poly(0.08f, P(-0.8f, -0.92f), P(0.8f, -0.92f), P(1, -0.2f), P(-1, -0.2f)),
                    .. Enumerable.Range(0, 3).Select(i => Disc(P(-0.667f + i * 0.667f, -0.22f), 0.333f, 0.3f))]);
                return Unite(
                    awning, Box(-0.78f, 0.22f, 1.56f, 0.72f, 0.06f).Less(Box(-0.2f, 0.42f, 0.6f, 0.6f)), Box(-0.78f, -0.2f, 0.2f, 0.8f),
                    Box(0.58f, -0.2f, 0.2f, 0.8f));
            case Icon.Video:
                return Box(-1, -0.78f, 2, 1.56f, 0.28f).Less(Poly(0.08f, P(-0.26f, -0.42f), P(0.46f, 0), P(-0.26f, 0.42f)));
            case Icon.Calendar:
                return Unite(
                    Box(-0.86f, -0.72f, 1.72f, 1.66f, 0.2f).Less(
                        Box(-0.86f, -0.36f, 1.72f, 0.12f),
                        Unite(Stroke(0.2f, P(-0.34f, 0.28f), P(-0.06f, 0.54f)), Stroke(0.2f, P(-0.06f, 0.54f), P(0.4f, 0.06f)))),
                    Box(-0.54f, -0.98f, 0.24f, 0.44f, 0.1f), Box(0.3f, -0.98f, 0.24f, 0.44f, 0.1f));
            case Icon.Upgrade:
                return Unite(
                    Poly(
                        0.1f, P(0, -1), P(0.92f, -0.08f), P(0.4f, -0.08f), P(0.4f, 0.4f), P(-0.4f, 0.4f), P(-0.4f, -0.08f),
                        P(-0.92f, -0.08f)), Box(-0.4f, 0.58f, 0.8f, 0.32f, 0.08f));
            case Icon.Hat:
                return Unite(Thorn(P(0, 0.56f), 1.24f, 1.5f, -0.5f), Brush([P(-1, 0.5f), P(0, 0.76f), P(1, 0.5f)], 0.22f, 0.32f, 0.22f));
            case Icon.Quiver:
                return Turn(
                    Unite(
                        Poly(0.14f, P(-0.5f, -0.1f), P(0.5f, -0.1f), P(0.37f, 1.02f), P(-0.37f, 1.02f)),
                        Box(-0.62f, -0.22f, 1.24f, 0.3f, 0.1f), Fletch(-0.29f), Fletch(0.29f)), 22);

            case Icon.Head:
                return Drop(P(-0.06f, 0.34f), 0.66f, -0.2f).Less(Disc(P(0.06f, 0.34f), 0.11f, 0.22f), Disc(P(0.38f, 0.34f), 0.11f, 0.22f));
            case Icon.Bow:
                return Unite(
                    Brush(
                        [P(0.5f, -1), P(0.3f, -0.8f), P(-0.34f, -0.42f), P(-0.5f, 0), P(-0.34f, 0.42f), P(0.3f, 0.8f), P(0.5f, 1)], 0.14f,
                        0.26f, 0.34f, 0.26f, 0.14f), Box(0.3f, -0.84f, 0.11f, 1.68f));
            case Icon.Fist:
                return Unite(
                    Box(-0.66f, 0, 1.32f, 0.96f, 0.24f), Box(-0.86f, -0.5f, 1.72f, 0.9f, 0.3f), Box(-0.86f, -0.86f, 0.4f, 0.9f, 0.18f),
                    Box(-0.42f, -0.94f, 0.4f, 0.9f, 0.18f), Box(0.02f, -0.94f, 0.4f, 0.9f, 0.18f),
                    Box(0.46f, -0.86f, 0.4f, 0.9f, 0.18f)).Less(
                    Box(-0.46f, -1, 0.06f, 0.9f), Box(-0.03f, -1, 0.06f, 0.9f), Box(0.4f, -1, 0.06f, 0.9f), Box(-0.9f, -0.14f, 1.2f, 0.1f),
                    Box(0.22f, -0.14f, 0.1f, 0.34f, 0.05f));
            case Icon.Flag:
                return Unite(Box(-0.76f, -1, 0.18f, 2, 0.09f), Poly(
                    0.06f, P(-0.5f, -0.86f), P(0.2f, -0.72f), P(0.88f, -0.86f), P(0.88f, 0.14f), P(0.2f, 0.28f), P(-0.5f, 0.14f)));
            case Icon.Ticket:
                return Box(-1, -0.62f, 2, 1.24f, 0.16f).Less(Disc(P(-1, 0), 0.26f), Disc(P(1, 0), 0.26f));

            case Icon.Present:                              // a box with a lid and a bow on top
                return Unite([
                    Box(-0.82f, 0.06f, 1.64f, 0.9f, 0.1f).Less(Box(-0.13f, 0, 0.26f, 1)), Box(-0.98f, -0.42f, 1.96f, 0.36f, 0.08f),
                    .. new[] { -1, 1 }.Select(side => Moved(Drop(default, 0.22f, 0), P(side * 0.44f, -0.7f), side * -112))]);

            case Icon.Skip:
                return Unite([.. new[] { -0.42f, 0.42f }.SelectMany(x => new[] {
                    Stroke(0.3f, P(x - 0.3f, -0.66f), P(x + 0.3f, 0)), Stroke(0.3f, P(x + 0.3f, 0), P(x - 0.3f, 0.66f)) })]);
            case Icon.Swap:
                SKPath half = Unite(
                    Brush([.. Enumerable.Range(0, 7).Select(i => Mul(Dir(170 - i * 19), 0.7f))], 0.3f, 0.3f),
                    Poly(0, P(0.2f, -0.42f), P(1.04f, -0.42f), P(0.66f, 0.16f)));
                return Unite(half, Turn(half, 180));
            case Icon.Info:
                return Unite(Disc(P(0, -0.7f), 0.22f), Box(-0.18f, -0.28f, 0.36f, 1.2f, 0.16f));
            case Icon.Gear:
                return Unite([
                    Disc(default, 0.7f),
                    .. Enumerable.Range(0, 8).Select(i => Turn(
                        Poly(0.06f, P(-0.22f, -0.98f), P(0.22f, -0.98f), P(0.3f, -0.5f), P(-0.3f, -0.5f)), i * 45))]).Less(
                    Disc(default, 0.32f));
            case Icon.Back:
                return Unite(Stroke(0.34f, P(0.34f, -0.74f), P(-0.4f, 0)), Stroke(0.34f, P(-0.4f, 0), P(0.34f, 0.74f)));
            case Icon.Next:
                return Turn(CreateOutline(Icon.Back), 180);
            case Icon.Again:
                return Unite(
                    Ring(default, 0.9f, 0.52f).Less(Poly(0, P(0, 0), P(0.5f, -1.4f), P(1.4f, -0.3f))),
                    Poly(0.06f, P(0.1f, -1.14f), P(0.82f, -0.62f), P(0.02f, -0.2f)));
            case Icon.Plus:
                return Unite(Box(-0.2f, -0.8f, 0.4f, 1.6f, 0.12f), Box(-0.8f, -0.2f, 1.6f, 0.4f, 0.12f));
            case Icon.Cross:
                return Turn(CreateOutline(Icon.Plus), 45);
            case Icon.Infinity:
                b.MoveTo(0, 0);
                b.CubicTo(0.3f, -0.56f, 0.82f, -0.64f, 0.82f, 0);
                b.CubicTo(0.82f, 0.64f, 0.3f, 0.56f, 0, 0);
                b.CubicTo(-0.3f, -0.56f, -0.82f, -0.64f, -0.82f, 0);
                b.CubicTo(-0.82f, 0.64f, -0.3f, 0.56f, 0, 0);
                b.Close();
                return Rim(b.Done(), 0.18f);
            case Icon.Check:
                return Unite(Stroke(0.42f, P(-0.68f, 0.08f), P(-0.18f, 0.56f)), Stroke(0.42f, P(-0.18f, 0.56f), P(0.7f, -0.5f)));
            case Icon.Play:
                return Poly(0.2f, P(-0.62f, -0.92f), P(0.94f, 0), P(-0.62f, 0.92f));

            case Icon.Music:
                return Unite(
                    Disc(P(-0.52f, 0.62f), 0.36f, 0.3f), Disc(P(0.54f, 0.44f), 0.36f, 0.3f), Box(-0.38f, -0.72f, 0.22f, 1.36f),
                    Box(0.68f, -0.9f, 0.22f, 1.36f), Poly(0.04f, P(-0.38f, -0.72f), P(0.9f, -0.98f), P(0.9f, -0.54f), P(-0.38f, -0.28f)));
            case Icon.Sound:
                return Unite(
                    Poly(0.08f, P(-0.95f, -0.34f), P(-0.55f, -0.34f), P(0, -0.85f), P(0, 0.85f), P(-0.55f, 0.34f), P(-0.95f, 0.34f)),
                    Wave(0.44f), Wave(0.86f));
            case Icon.Globe:
                return Disc(default, 0.95f).Less(Disc(default, 0.5f, 1.2f).Less(Disc(default, 0.34f, 0.95f)), Box(-1, -0.08f, 2, 0.16f));
            case Icon.Frames:
                return Unite(
                    Disc(P(0, 0.2f), 0.98f).Less(Disc(P(0, 0.2f), 0.62f), Box(-1, 0.5f, 2, 1)),
                    Turn(Brush([P(0, 0.3f), P(0, -0.52f)], 0.34f, 0.08f), 38));
            case Icon.Bell:
                return Unite(
                    Poly(0.1f, P(-0.9f, 0.56f), P(-0.6f, 0.1f), P(0.6f, 0.1f), P(0.9f, 0.56f)), Arch(0, 0.4f, 1.2f, 1.2f),
                    Disc(P(0, -0.84f), 0.16f), Disc(P(0, 0.66f), 0.3f).Less(Box(-1, 0, 2, 0.66f)));
            case Icon.Device:
                return Unite(
                    Box(-1, -0.78f, 2, 1.3f, 0.16f).Less(Box(-0.8f, -0.58f, 1.6f, 0.9f, 0.06f)), Box(-0.44f, 0.66f, 0.88f, 0.22f, 0.1f));
            case Icon.Folder:
                return Unite(
                    Box(-0.96f, -0.76f, 0.86f, 0.6f, 0.14f),
                    Box(-0.96f, -0.44f, 1.92f, 1.2f, 0.14f).Less(Box(-0.7f, -0.24f, 1.4f, 0.14f, 0.07f)));
            case Icon.Letter:
                return Box(-0.98f, -0.7f, 1.96f, 1.4f, 0.16f).Less(
                    Stroke(0.16f, P(-0.98f, -0.56f), P(0, 0.16f)), Stroke(0.16f, P(0, 0.16f), P(0.98f, -0.56f)));
            case Icon.Online:
                return Unite(Disc(P(0, 0.62f), 0.22f), Wave(0.62f, -90, P(0, 0.62f)), Wave(1.12f, -90, P(0, 0.62f)));
            case Icon.Basket:
                return Unite(
                    Poly(0.14f, P(-0.66f, -0.4f), P(0.66f, -0.4f), P(0.5f, 0.98f), P(-0.5f, 0.98f)).Less(
                        Box(-0.32f, -0.12f, 0.16f, 0.78f, 0.08f), Box(0.16f, -0.12f, 0.16f, 0.78f, 0.08f)),
                    Box(-0.86f, -0.74f, 1.72f, 0.22f, 0.1f), Box(-0.3f, -0.98f, 0.6f, 0.3f, 0.1f));
            case Icon.Magnifier:
                return Unite(Ring(P(-0.2f, -0.2f), 0.76f, 0.46f), Stroke(0.36f, P(0.38f, 0.38f), P(0.8f, 0.8f)));
            default:
                return Unite(Ring(default, 0.98f, 0.68f), Disc(default, 0.36f));
        }
    }

    /// <summary>Creates an arc that represents a wave in the sound and online icons.</summary>
    /// <param name="r">Radius of the arc.</param>
    /// <param name="turn">Direction in which the wave spreads, in degrees clockwise from the right.</param>
    /// <param name="at">Centre of the arc.</param>
    private static SKPath Wave(float r, float turn = 0, SKPoint at = default)
    {
        using var b = new SKPathBuilder();
        b.AddArc(new(-r, -r, r, r), turn - 42, 84);
        return Moved(Rim(b.Done(), 0.11f, roundEnds: true), at + (turn == 0 ? P(0.08f, 0) : default), 0);
    }

    private static SKPoint Turned(SKPoint p, float degrees) => SKMatrix.CreateRotationDegrees(degrees).MapPoint(p);
    private static SKPath Scrap(SKPoint at, float r) => Poly(0, at + P(0, -r), at + P(r * 0.7f, 0), at + P(0, r), at + P(-r * 0.7f, 0));
    private static SKPath Fletch(float x) => Poly(
        0.03f, P(x - 0.21f, -0.98f), P(x, -0.8f), P(x + 0.21f, -0.98f), P(x + 0.21f, -0.42f), P(x + 0.08f, -0.22f), P(x - 0.08f, -0.22f),
        P(x - 0.21f, -0.42f));
    private static SKPath ChestShape(float down) => Moved(
        Unite(Poly(0.5f, P(-0.95f, -0.1f), P(-0.95f, -0.75f), P(0.95f, -0.75f), P(0.95f, -0.1f)), Box(-0.95f, -0.2f, 1.9f, 1, 0.1f)).Less(
            Box(-1, -0.16f, 2, 0.12f), Disc(P(0, 0.2f), 0.17f)), P(0, down), 0);
}
