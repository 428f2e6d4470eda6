using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Creates the outlines that the item table refers to by name. All lengths are in head diameters. Parameters omitted in the table have the
/// default values given here.
/// </summary>
internal static class Outlines
{
    /// <summary>Radius of an archer's head, in head diameters.</summary>
    private const float HeadRadius = 0.5f;

    private static readonly Dictionary<string, Func<Number, Cut, SKPath>> builders = new()
    {
        // For all items.
        ["disc"] = (n, _) => Disc(default, n(0, 0.1f), n(1, n(0, 0.1f))),
        ["ring"] = (n, _) => Ring(n(0, 0.2f), n(1, n(0, 0.2f)), n(2, 0.07f)),
        ["box"] = (n, _) => Box(-n(0, 0.2f) / 2, -n(1, n(0, 0.2f)) / 2, n(0, 0.2f), n(1, n(0, 0.2f)), n(2, 0)),
        ["poly"] = (n, cut) => Poly(n(0, 0), [.. cut.Points]),
        ["line"] = (n, cut) => Brush([.. cut.Points], cut.Numbers.Count > 1 ? [.. cut.Numbers] : [n(0, 0.1f), n(0, 0.1f)]),
        ["ribbon"] = (n, cut) => Ribbon([.. cut.Points], n(0, 0.12f), n(1, 0.26f), n(2, 0)),
        ["leaf"] = (n, _) => Leaf(n(0, 0.2f), n(1, 0.5f), n(2, 0)),
        ["arch"] = (n, _) => Arch(0, 0, n(0, 0.3f), n(1, 0.4f)),
        ["petals"] = (n, _) => Petals((int)n(0, 5), n(1, 0.2f), n(2, 0.16f)),
        ["thorn"] = (n, _) => Thorn(default, n(0, 0.2f), n(1, 0.4f), n(2, 0), n(3, 0)),
        ["drop"] = (n, _) => Drop(default, n(0, 0.2f), n(1, 0)),
        ["star"] = (n, _) => Star(default, 5, n(0, 0.15f), n(0, 0.15f) * n(1, 0.5f), radius: n(2, 0)),
        ["heart"] = (n, _) => Icons.Outline(Icon.Heart, default, n(0, 0.15f)),

        // For items worn on the head.
        ["hood"] = (n, _) => Disc(default, n(0, 0.6f)).Less(Disc(P(0.16f, 0.03f), n(1, 0.33f), n(2, 0.3f))),
        ["eyes"] = (n, _) => Join(Disc(P(0.06f, 0), n(0, 0.11f), n(1, 0.19f)), Disc(P(0.32f, 0), n(0, 0.11f), n(1, 0.19f))),
        ["dome"] = (n, _) => Dome(n(0, 0.7f), n(1, 0.22f), n(2, 0.56f), n(3, 0.62f)),
        ["tube"] = (n, _) => Tube(n(0, 0.84f), n(1, 0.8f), n(2, 0.5f), n(3, 0.04f)),
        ["brim"] = (n, _) => Brim(n(0, 1.4f) / 2, n(1, 0.13f), n(2, 0.04f)),
        ["peak"] = (n, _) => Peak(n(0, 0.62f), n(1, 0.1f), n(2, 0.05f)),
        ["wing"] = (n, _) => Wing((int)n(0, 3)),
        ["wrap"] = (n, _) => Disc(default, HeadRadius + 0.03f).Intersect(Sash(n(0, 0.25f), n(1, 0.16f))),
        ["jaw"] = (n, _) => Disc(default, HeadRadius + 0.03f).Intersect(Sash(n(0, -0.2f) - 0.5f, 1, 0.14f)),
        ["band"] = (n, _) => Sash(n(0, 0.3f), n(1, 0.12f)),

        // Draws nothing. Its numbers describe how a bow bends.
        ["string"] = (_, _) => new(),
    };

    /// <summary>Returns a numeric parameter of an outline, or a default value if the item table omits it.</summary>
    /// <param name="place">Index of the parameter.</param>
    /// <param name="otherwise">The default value.</param>
    private delegate float Number(int place, float otherwise);

    public static bool Contains(string word) => builders.ContainsKey(word);

    /// <summary>Creates a shape's outline before it is scaled, rotated or moved.</summary>
    public static SKPath Create(Cut cut) =>
        builders[cut.OutlineName]((index, defaultValue) => index < cut.Numbers.Count ? cut.Numbers[index] : defaultValue, cut);

    private static SKPath Ring(float x, float y, float width) =>
        Disc(default, x + width / 2, y + width / 2).Less(Disc(default, x - width / 2, y - width / 2));

    private static SKPath Petals(int count, float reach, float width)
    {
        SKPath petal = Disc(P(0, -reach * 0.58f), width / 2, reach * 0.42f);
        return Join([.. Enumerable.Range(0, count).Select(i => Moved(petal, default, i * 360f / count))]);
    }

    private static SKPath Brim(float half, float thick, float up) => Brush(
        [P(-half, -up), P(-half * 0.5f, 0.02f), P(0, 0.035f), P(half * 0.5f, 0.02f), P(half, -up)],
        thick * 0.6f, thick, thick, thick, thick * 0.6f);

    /// <summary>Creates a shape that is pointed at both ends, such as a leaf, a feather or a flame.</summary>
    /// <param name="w">Width.</param>
    /// <param name="h">Height.</param>
    /// <param name="lean">How far the upper tip is shifted sideways.</param>
    private static SKPath Leaf(float w, float h, float lean)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(0, 0);
        b.CubicTo(-w * 0.7f, -h * 0.28f, -w * 0.62f + lean * 0.4f, -h * 0.7f, lean, -h);
        b.CubicTo(w * 0.62f + lean * 0.4f, -h * 0.7f, w * 0.7f, -h * 0.28f, 0, 0);
        b.Close();
        return b.Done();
    }

    /// <summary>Creates a horizontal strip that sags in the middle, like a band round a head.</summary>
    /// <param name="y">Height of the strip's centre line above the centre of the head.</param>
    /// <param name="h">Height of the strip itself.</param>
    /// <param name="sag">Curvature. Higher values make the strip sag further.</param>
    private static SKPath Sash(float y, float h, float sag = 0.24f)
    {
        float up = sag * 0.42f, down = sag * 0.58f;
        using var b = new SKPathBuilder();
        b.MoveTo(-1, -y - h / 2 - up);
        b.QuadTo(0, -y - h / 2 + down, 1, -y - h / 2 - up);
        b.LineTo(1, -y + h / 2 - up);
        b.QuadTo(0, -y + h / 2 + down, -1, -y + h / 2 - up);
        b.Close();
        return b.Done();
    }

    /// <summary>Creates the peak of a cap, which extends forwards from the rim.</summary>
    /// <param name="l">Length.</param>
    /// <param name="t">Thickness.</param>
    /// <param name="drop">How far the front edge hangs below the rim.</param>
    private static SKPath Peak(float l, float t, float drop)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(-0.3f, 0.03f);
        b.CubicTo(-0.1f, -t * 0.9f, l * 0.5f, -t, l * 0.86f, drop - t * 0.55f);
        b.QuadTo(l * 1.06f, drop, l * 0.92f, drop + t * 0.42f);
        b.CubicTo(l * 0.5f, 0, 0.1f, 0.06f, -0.3f, 0.03f);
        b.Close();
        return b.Done();
    }

    /// <summary>Creates the wing of a bat or a dragon, one head wide.</summary>
    /// <param name="hollows">Number of hollows in the lower edge.</param>
    private static SKPath Wing(int hollows)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(0, 0);
        b.QuadTo(0.1f, -0.42f, 0.36f, -0.5f);
        b.QuadTo(0.7f, -0.5f, 1, -0.3f);
        for (int i = 1; i <= hollows; i++)
        {
            float x = 1 - i / (float)hollows, y = Lerp(0.08f, -0.3f, x) * (x > 0 ? 1 : 0);
            b.QuadTo(Lerp(1 - (i - 1f) / hollows, x, 0.5f), y - 0.24f, x, y);
        }
        b.Close();
        return b.Done();
    }

    /// <summary>Creates a dome that sits on the head, such as a woolly hat.</summary>
    /// <param name="top">Height of the top above the centre of the head.</param>
    /// <param name="low">Height of the rim above the centre of the head.</param>
    /// <param name="half">Half the width.</param>
    /// <param name="round">Roundness. Higher values make the dome fuller.</param>
    private static SKPath Dome(float top, float low, float half, float round)
    {
        float k = (top - low) * round;
        using var b = new SKPathBuilder();
        b.MoveTo(-half, -low);
        b.CubicTo(-half, -low - k, -half * round, -top, 0, -top);
        b.CubicTo(half * round, -top, half, -low - k, half, -low);
        b.QuadTo(0, -low + 0.1f, -half, -low);
        b.Close();
        return b.Done();
    }

    /// <summary>Creates the crown of a hat, which is the part above the brim.</summary>
    /// <param name="below">Width at the bottom.</param>
    /// <param name="above">Width at the top.</param>
    /// <param name="h">Height.</param>
    /// <param name="bulge">How far the top curves upwards.</param>
    private static SKPath Tube(float below, float above, float h, float bulge)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(-below / 2, 0);
        b.QuadTo(Lerp(-below, -above, 0.5f) / 2 + 0.02f, -h / 2, -above / 2, -h);
        b.QuadTo(0, -h - bulge * 2, above / 2, -h);
        b.QuadTo(Lerp(below, above, 0.5f) / 2 - 0.02f, -h / 2, below / 2, 0);
        b.QuadTo(0, 0.08f, -below / 2, 0);
        b.Close();
        return b.Done();
    }
}
