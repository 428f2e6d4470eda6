using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the open quiver, in which the arrows' sheaths are spread out like a fan. Draw the strap first, then each <see cref="Sheath"/>, and
/// finally the leather case.
/// </summary>
public static class OpenQuiver
{
    /// <summary>Distance from the <see cref="Hinge"/> to the inner edge of the golden rim, in canvas units.</summary>
    public const float InnerRimRadius = 316;

    /// <summary>Distance from the <see cref="Hinge"/> to the outer edge of the golden rim, in canvas units.</summary>
    public const float OuterRimRadius = 372;

    /// <summary>Angle between the centre line and each side of the fan, in degrees.</summary>
    private const float HalfAngle = 42;

    /// <summary>Pivot of the fan, around which the sheaths rotate.</summary>
    public static readonly SKPoint Hinge = P(730, 884);

    /// <summary>Draws the fan-shaped leather case with its golden rim.</summary>
    public static void Leather(Paper p)
    {
        var leather = Poly(
            44,
            [
                .. Enumerable.Range(0, 25).Select(i => At(HalfAngle * (i / 12f - 1), InnerRimRadius + 20)),
                Hinge + P(84, -116), Hinge + P(70, 28), Hinge + P(-70, 28), Hinge + P(-84, -116)]);
        p.Shadow(10, 7, leather);
        Icons.DrawFolded(p, Style.Wood, leather, Hinge.X);
        p.Canvas.Save();
        p.Canvas.ClipPath(leather, antialias: true);
        Icons.DrawFolded(p, GetDarkColor(p), Sector(254, 278, HalfAngle + 6, 0), Hinge.X);
        Icons.DrawFolded(p, GetDarkColor(p), Box(Hinge.X - 200, Hinge.Y - 56, 400, 22), Hinge.X);
        p.Canvas.Restore();

        var rim = Sector(InnerRimRadius, OuterRimRadius, HalfAngle + 2.6f, 16);
        p.Shadow(8, 7, rim);
        Icons.DrawFolded(p, Style.Gold, rim, Hinge.X);
        Icons.Draw(p, Icon.Head, Hinge - P(0, 162), 50, p.World.Tone(1));
    }

    /// <summary>Draws the shoulder strap.</summary>
    public static void Strap(Paper p)
    {
        var strap = Brush(
            [Hinge + P(-236, -262), Hinge + P(-322, -140), Hinge + P(-332, 0), Hinge + P(-262, 92), Hinge + P(-150, 70), Hinge + P(-50, -20)],
            22, 24, 24, 22);
        p.Shadow(10, 7, strap);
        p.Cut(GetDarkColor(p), Style.Wood, P(0.4f, -0.9f), 3, strap);
        p.Canvas.Save();
        p.Canvas.Translate(Hinge.X - 330, Hinge.Y - 70);
        p.Canvas.RotateDegrees(4);
        p.Fill(Style.Gold, Box(-24, -20, 48, 40, 8).Less(Box(-14, -10, 28, 20, 4)));
        p.Canvas.Restore();
    }

    private static SKColor GetDarkColor(Paper p) => Style.Mix(Style.Wood, p.Ink, 0.4f);

    private static SKPoint At(float degrees, float distance) => Hinge + Mul(Dir(90 - degrees), distance);

    private static SKPath Sector(float from, float to, float side, float round) => Poly(
        round,
        [
            .. Enumerable.Range(0, 25).Select(i => At(side * (i / 12f - 1), to)),
            .. Enumerable.Range(0, 25).Select(i => At(side * (1 - i / 12f), from))]);
}
