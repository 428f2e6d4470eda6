using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws gifts. Rarer gifts are taller, and the wrapping paper has the colour of the gift's rarity.</summary>
public static class Gift
{
    /// <summary>Value of the <c>open</c> parameter of <see cref="Draw"/> at which the lid has flown out of sight.</summary>
    public const float LidGone = 10;

    /// <summary>Returns the height of a gift without its lid, as a multiple of half the lid's width.</summary>
    public static float GetBodyHeight(int rarity) => 0.9f + 0.12f * rarity;

    /// <summary>Returns the silhouette of a gift, which is shown in empty gift slots.</summary>
    public static SKPath Outline(SKPoint at, float r) => Join(
        Box(at.X - 0.84f * r, at.Y, 1.68f * r, r, 0.1f * r), Box(at.X - r, at.Y - 0.3f * r, 2 * r, 0.36f * r, 0.1f * r),
        Disc(at + P(-0.36f * r, -0.5f * r), 0.3f * r, 0.2f * r), Disc(at + P(0.36f * r, -0.5f * r), 0.3f * r, 0.2f * r));

    /// <summary>Draws a gift.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the gift. The bottom edge is <paramref name="r"/> below this point.</param>
    /// <param name="r">Half the width of the lid.</param>
    /// <param name="rarity">From 0 (normal) to 3 (legendary).</param>
    /// <param name="open">
    /// How far the gift is open. 0 is closed, at 1 the lid is raised, and up to <see cref="LidGone"/> it flies away.
    /// </param>
    /// <param name="isRoyal">Whether this is a royal gift, which has a crown instead of a bow.</param>
    public static void Draw(Paper p, SKPoint at, float r, int rarity, float open = 0, bool isRoyal = false)
    {
        SKColor paper = isRoyal ? Icons.Color(Icon.Royal) : Rarity.Worlds[rarity].Tone(4);
        SKColor band = rarity == 3 && !isRoyal ? Rarity.Worlds[2].Tone(4) : Style.Gold;
        float top = at.Y + r * (1 - GetBodyHeight(rarity));
        SKPath body = Part(-0.84f, top, 1.68f, at.Y + r - top, 0.1f);
        SKPath lid = Part(-1, top - r * 0.34f, 2, r * 0.42f, 0.1f);
        Icons.DrawFolded(p, Style.Mix(paper, p.Ink, 0.14f), body, at.X);
        if (open > 0)
        {
            p.Canvas.Save();
            p.Canvas.ClipPath(body, antialias: true);
            p.Fill(Element.Fire.Inner, Part(-0.84f, top, 1.68f, r * 0.16f, 0));
            p.Canvas.Restore();
        }
        p.Fill(band, Part(-0.17f, top, 0.34f, at.Y + r - top, 0));

        if (open >= LidGone)
            return;

        p.Canvas.Save();
        p.Canvas.Translate(0, -open * r * 0.5f);
        p.Canvas.RotateDegrees(-14 * open, at.X - r, top);
        Icons.DrawFolded(p, paper, lid, at.X);
        p.Fill(band, Part(-0.17f, top - r * 0.34f, 0.34f, r * 0.42f, 0));
        SKPoint knot = P(at.X, top - r * 0.36f);
        if (isRoyal)
            Crown(p, knot + P(0, r * 0.04f), r, band);
        else
            Bow(p, knot, r, band);
        p.Canvas.Restore();

        SKPath Part(float x, float y, float w, float h, float round) => Box(at.X + x * r, y, w * r, h, round * r);
    }

    private static void Bow(Paper p, SKPoint knot, float r, SKColor band)
    {
        foreach (int side in new[] { -1, 1 })
        {
            var loop = Moved(Drop(default, r * 0.2f, 0), knot + P(side * r * 0.42f, -r * 0.18f), side * -112);
            p.Fill(Style.Mix(band, p.Ink, side > 0 ? 0.18f : 0), loop);
        }
        p.Fill(band, Disc(knot - P(0, r * 0.04f), r * 0.15f));
    }

    private static void Crown(Paper p, SKPoint foot, float r, SKColor gold)
    {
        SKPoint On(float x, float y) => foot + P(x * r, -y * r);
        var crown = Poly(
            0.03f * r, On(-0.42f, 0), On(-0.56f, 0.46f), On(-0.26f, 0.3f), On(0, 0.66f), On(0.26f, 0.3f), On(0.56f, 0.46f), On(0.42f, 0));
        Icons.DrawFolded(p, gold, crown, foot.X);
    }
}
