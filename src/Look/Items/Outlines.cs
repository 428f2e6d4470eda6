using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// The outlines that the table's words stand for, in heads, on their own place. Numbers left out have the defaults given here.
/// </summary>
internal static class Outlines
{
    private const float Skull = 0.5f;

    public static SKPath Of(Cut c)
    {
        var n = c.Numbers;
        float N(int i, float otherwise) => i < n.Count ? n[i] : otherwise;
        SKPoint[] points = [.. c.Points];
        switch (c.Word)
        {
            // anything
            case "disc":
                return Disc(default, N(0, 0.1f), N(1, N(0, 0.1f)));
            case "ring":
                {
                    float w = N(2, 0.07f) / 2, x = N(0, 0.2f), y = N(1, x);
                    return Disc(default, x + w, y + w).Less(Disc(default, x - w, y - w));
                }
            case "box":
                return Box(-N(0, 0.2f) / 2, -N(1, N(0, 0.2f)) / 2, N(0, 0.2f), N(1, N(0, 0.2f)), N(2, 0));
            case "poly":
                return Poly(N(0, 0), points);
            case "line":
                return Brush(points, n.Count switch { 0 => [0.1f, 0.1f], 1 => [n[0], n[0]], _ => [.. n] });
            case "ribbon":
                return Ribbon(points, N(0, 0.12f), N(1, 0.26f), N(2, 0));
            case "leaf":
                return Leaf(N(0, 0.2f), N(1, 0.5f), N(2, 0));
            case "arch":
                return Arch(0, 0, N(0, 0.3f), N(1, 0.4f));
            case "petals":
                return Join([.. Enumerable.Range(0, (int)N(0, 5)).Select(i => Moved(
                    Disc(P(0, -N(1, 0.2f) * 0.58f), N(2, 0.16f) / 2, N(1, 0.2f) * 0.42f), default, i * 360 / N(0, 5)))]);
            case "thorn":
                return Thorn(default, N(0, 0.2f), N(1, 0.4f), N(2, 0), N(3, 0));
            case "drop":
                return Drop(default, N(0, 0.2f), N(1, 0));
            case "star":
                return Star(default, 5, N(0, 0.15f), N(0, 0.15f) * N(1, 0.5f), radius: N(2, 0));
            case "heart":
                return Icons.Outline(Icon.Heart, default, N(0, 0.15f));

            // made for the head
            case "hood":
                return Disc(default, N(0, 0.6f)).Less(Disc(P(0.16f, 0.03f), N(1, 0.33f), N(2, 0.3f)));
            case "eyes":
                return Join(Disc(P(0.06f, 0), N(0, 0.11f), N(1, 0.19f)), Disc(P(0.32f, 0), N(0, 0.11f), N(1, 0.19f)));
            case "dome":
                return Dome(N(0, 0.7f), N(1, 0.22f), N(2, 0.56f), N(3, 0.62f));
            case "tube":
                return Tube(N(0, 0.84f), N(1, 0.8f), N(2, 0.5f), N(3, 0.04f));
            case "brim":
                {
                    float w = N(0, 1.4f) / 2, t = N(1, 0.13f), up = N(2, 0.04f);
                    return Brush(
                        [P(-w, -up), P(-w * 0.5f, 0.02f), P(0, 0.035f), P(w * 0.5f, 0.02f), P(w, -up)], t * 0.6f, t, t, t, t * 0.6f);
                }
            case "peak":
                return Peak(N(0, 0.62f), N(1, 0.1f), N(2, 0.05f));
            case "wing":
                return Wing((int)N(0, 3));
            case "wrap":
                return Disc(default, Skull + 0.03f).Within(Sash(N(0, 0.25f), N(1, 0.16f)));
            case "jaw":
                return Disc(default, Skull + 0.03f).Within(Sash(N(0, -0.2f) - 0.5f, 1, 0.14f));
            case "band":
                return Sash(N(0, 0.3f), N(1, 0.12f));
            case "string":
                return new();
            default:
                throw new FormatException($"Nobody knows how to cut \"{c.Word}\".");
        }
    }

    /// <summary>Pointed at both ends, the tip moved sideways: leaves, feathers, flames.</summary>
    private static SKPath Leaf(float w, float h, float lean)
    {
        using var b = new SKPathBuilder();
        b.MoveTo(0, 0);
        b.CubicTo(-w * 0.7f, -h * 0.28f, -w * 0.62f + lean * 0.4f, -h * 0.7f, lean, -h);
        b.CubicTo(w * 0.62f + lean * 0.4f, -h * 0.7f, w * 0.7f, -h * 0.28f, 0, 0);
        b.Close();
        return b.Done();
    }

    /// <summary>A strip that sags like everything that goes round a head.</summary>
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

    /// <summary>What shades the eyes, from the rim of a cap forwards.</summary>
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

    /// <summary>A bat's or a dragon's wing, one head wide, with this many hollows in its lower edge.</summary>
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

    /// <summary>A shell on the skull, from its rim at <paramref name="low"/> up to <paramref name="top"/>.</summary>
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

    /// <summary>The crown of a hat: width below and above, height; both ends bulge a little.</summary>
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
