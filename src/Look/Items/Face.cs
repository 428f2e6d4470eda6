using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the eyes and mouths of emoji. All lengths are in head diameters. Wisplings, the game's archers, have no mouth but sometimes stick
/// out their tongue.
/// </summary>
internal static class Face
{
    public static void Eye(Paper p, string kind, int side, SKColor color)
    {
        SKPoint at = P(side == 0 ? 0.02f : 0.32f, 0.02f);
        int inward = side == 0 ? 1 : -1;
        if (kind == "wink")
            kind = side == 0 ? "open" : "happy";
        var open = Disc(at, 0.09f, 0.165f);
        SKPath Lid(float outer, float inner) => open.Less(Poly(
            0, at + P(-0.2f * inward, -0.3f), at + P(0.2f * inward, -0.3f), at + P(0.2f * inward, inner), at + P(-0.2f * inward, outer)));
        SKPath shape = kind switch
        {
            "happy" => Brush([at + P(-0.11f, 0.06f), at + P(0, -0.09f), at + P(0.11f, 0.06f)], 0.06f, 0.08f, 0.06f),
            "shut" => Brush([at + P(-0.11f, 0), at + P(0, 0.06f), at + P(0.11f, 0)], 0.05f, 0.07f, 0.05f),
            "cross" => Join(
                Brush([at + P(-0.1f, -0.1f), at + P(0.1f, 0.1f)], 0.07f, 0.07f),
                Brush([at + P(0.1f, -0.1f), at + P(-0.1f, 0.1f)], 0.07f, 0.07f)),
            "angry" => Lid(-0.14f, 0.02f),
            "sad" => Lid(0.04f, -0.12f),
            "wide" => Disc(at, 0.12f, 0.2f),
            "tiny" => Disc(at, 0.05f),
            "heart" => Icons.Outline(Icon.Heart, at, 0.15f),
            _ => open,
        };
        p.Fill(kind == "heart" ? Palette.Colors["wine"] : color, shape);
    }

    public static void Mouth(Paper p, string kind)
    {
        SKPoint at = P(0.17f, 0.28f);
        SKColor tongue = Palette.Colors["rose"];
        switch (kind)
        {
            case "tongue":
                p.Fill(tongue, Brush([at + P(0, -0.04f), at + P(0.02f, 0.06f), at + P(0.03f, 0.16f)], 0.14f, 0.17f, 0.15f));
                break;
            case "smile":
                p.Fill(p.Ink, Brush([at + P(-0.16f, -0.04f), at + P(0, 0.05f), at + P(0.16f, -0.04f)], 0.04f, 0.07f, 0.04f));
                break;
            case "sad":
                p.Fill(p.Ink, Brush([at + P(-0.13f, 0.06f), at + P(0, -0.02f), at + P(0.13f, 0.06f)], 0.04f, 0.07f, 0.04f));
                break;
            case "o":
                p.Fill(p.Ink, Disc(at + P(0, 0.02f), 0.07f, 0.1f));
                break;
            case "laugh":
                SKPath open = Disc(at + P(0, -0.06f), 0.2f, 0.22f).Intersect(Box(-1, at.Y - 0.05f, 2, 1));
                p.Fill(p.Ink, open);
                p.Fill(tongue, Disc(at + P(0, 0.16f), 0.12f, 0.09f).Intersect(open));
                break;
            case "teeth":
                SKPath grin = Brush([at + P(-0.2f, -0.05f), at + P(0, 0.05f), at + P(0.2f, -0.05f)], 0.05f, 0.16f, 0.05f);
                SKPath[] teeth = [.. Enumerable.Range(0, 5).Select(i => Thorn(at + P(-0.14f + i * 0.07f, -0.02f), 0.06f, -0.07f, 0))];
                p.Fill(p.Ink, grin);
                p.Fill(p.World.Tone(0), Join(teeth).Intersect(grin));
                break;
        }
    }
}
