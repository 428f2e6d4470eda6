using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws large pictures of upgradable equipment, such as bows and shields. <c>at</c> is the centre of the picture, and <c>r</c> is about
/// half its height.
/// </summary>
public static class Gear
{
    public static void Bow(Paper p, SKPoint at, float r)
    {
        p.Canvas.Save();
        p.Canvas.RotateDegrees(14, at.X, at.Y);
        SKPoint On(float x, float y) => at + P(x * r, y * r);
        SKColor dark = Style.Mix(Style.Wood, p.Ink, 0.25f);
        p.Line(On(0.3f, -0.86f), On(0.3f, 0.86f), r * 0.022f, p.World.Tone(7));
        foreach (int i in new[] { -1, 1 })
        {
            var limb = Brush(
                [
                    On(-0.36f, 0), On(-0.42f, i * 0.3f), On(-0.22f, i * 0.64f), On(0.2f, i * 0.88f), On(0.5f, i * 0.94f),
                    On(0.56f, i * 1.14f)], r * 0.2f, r * 0.21f, r * 0.19f, r * 0.14f, r * 0.09f, r * 0.02f);
            var inner = Brush(
                [On(-0.3f, 0), On(-0.35f, i * 0.3f), On(-0.15f, i * 0.62f), On(0.2f, i * 0.84f)], r * 0.02f, r * 0.07f, r * 0.06f,
                r * 0.01f);
            p.Cut(i < 0 ? Style.Wood : dark, p.World.Tone(0), P(0.8f, -0.6f), r * 0.016f, limb);
            p.Fill(Style.Mix(Style.Wood, SKColors.White, i < 0 ? 0.3f : 0.12f), inner);
            var cap = Brush([On(0.2f, i * 0.88f), On(0.34f, i * 0.92f)], r * 0.17f, r * 0.15f);
            p.Fill(Style.Gold, cap);
        }
        var grip = Brush([On(-0.41f, -0.26f), On(-0.35f, 0), On(-0.41f, 0.26f)], r * 0.23f, r * 0.27f, r * 0.23f);
        p.Fill(p.World.Tone(6.6f), grip);
        p.Canvas.Save();
        p.Canvas.ClipPath(grip, antialias: true);
        for (int i = -3; i <= 3; i++)
            p.Fill(Style.Gold, Moved(Box(-r, -r * 0.022f, 2 * r, r * 0.044f), On(-0.36f, i * 0.1f), 24));
        p.Canvas.Restore();
        p.Canvas.Restore();
    }

    public static void Shield(Paper p, SKPoint at, float r)
    {
        var rim = Icons.Outline(Icon.Shield, at, r);
        var field = Icons.Outline(Icon.Shield, at, r * 0.84f);
        p.Shadow(8, 7, rim);
        Icons.DrawFolded(p, Style.Steel, rim, at.X);
        Icons.DrawFolded(p, Style.Mix(Style.Steel, p.Ink, 0.45f), field, at.X);
        Icons.Draw(p, Icon.Head, at - P(0, r * 0.06f), r * 0.5f, p.World.Tone(0.4f));
        foreach (var (x, y) in new[] { (-0.74f, -0.72f), (0.74f, -0.72f), (-0.7f, -0.05f), (0.7f, -0.05f), (0, 0.9f), (0, -0.9f) })
            p.Fill(Style.Gold, Disc(at + P(x * r, y * r), r * 0.045f));
    }

    public static void Heart(Paper p, SKPoint at, float r)
    {
        SKPoint On(float x, float y) => at + P(x * r, y * r);
        var heart = Icons.Outline(Icon.Heart, at, r);
        SKColor red = Team.Rival.Color;
        p.Shadow(8, 7, heart);
        p.Fill(red, heart);
        p.Canvas.Save();
        p.Canvas.ClipPath(heart, antialias: true);
        p.Fill(Style.Mix(red, SKColors.White, 0.28f), Poly(0, On(-1.2f, -1), On(-0.5f, -1), On(-0.56f, -0.2f), On(-1.2f, -0.3f)));
        p.Fill(Style.Mix(red, SKColors.White, 0.12f), Poly(0, On(-0.5f, -1), On(0, -0.6f), On(0, 0.1f), On(-0.56f, -0.2f)));
        p.Fill(Style.Mix(red, p.Ink, 0.08f), Poly(0, On(0, -0.6f), On(0.5f, -1), On(0.56f, -0.2f), On(0, 0.1f)));
        p.Fill(Style.Mix(red, p.Ink, 0.2f), Poly(0, On(0.5f, -1), On(1.2f, -1), On(1.2f, -0.3f), On(0.56f, -0.2f)));
        p.Fill(Style.Mix(red, p.Ink, 0.3f), Poly(0, On(0, 0.1f), On(0.56f, -0.2f), On(1.2f, -0.3f), On(1.2f, 1), On(0, 1)));
        p.Canvas.Restore();
    }

    public static void Arrow(Paper p, SKPoint at, float r, ArrowKind kind) => p.DrawFolded(
        Poly(0, at + P(-1.5f * r, 1.5f * r), at + P(1.5f * r, -1.5f * r), at + P(1.5f * r, 1.5f * r)),
        () => Look.Arrow.Draw(p, at, r * 1.1f, 45, kind, false, Style.Wood));
}
