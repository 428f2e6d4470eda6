using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The light round a thing: as many sheets as its rarity has dots, each cut in the way of that rarity.</summary>
public static class Halo
{
    /// <summary>How near to its middle an opening comes, in parts of its size.</summary>
    internal const float Narrowest = 0.94f;

    private const float AlmostFilled = 0.84f;

    /// <summary>Round for normal, waves for rare, thorns for epic, rays for legendary. Turn is in steps of the pattern.</summary>
    public static SKPath Opening(SKPoint at, float rx, float ry, int rarity, float turn = 0)
    {
        if (rarity == 0)
            return Disc(at, rx, ry);
        int n = rarity switch { 1 => 12, 2 => 13, _ => 16 };
        float step = MathF.Tau / n, from = turn * step - MathF.PI / 2 - step / 2;
        SKPoint On(float k, float far) => at + P(MathF.Cos(from + k * step) * rx * far, MathF.Sin(from + k * step) * ry * far);
        using var b = new SKPathBuilder();
        b.MoveTo(On(0, Narrowest));
        for (int i = 0; i < n; i++)
            switch (rarity)
            {
                case 1:
                    b.QuadTo(On(i + 0.5f, 1.2f), On(i + 1, Narrowest));
                    break;
                case 2:
                    b.QuadTo(On(i + 0.3f, 1.02f), On(i + 0.2f, 1.36f));
                    b.QuadTo(On(i + 0.86f, 1.26f), On(i + 1, Narrowest));
                    break;
                default:
                    b.LineTo(On(i + 0.5f, i % 2 == 0 ? 1.42f : 1.2f));
                    b.LineTo(On(i + 1, Narrowest));
                    break;
            }
        b.Close();
        return b.Done();
    }

    /// <summary>The small one, for a window in a card: flat, so cheap. <paramref name="r"/> is the radius of the innermost light.</summary>
    public static void Draw(Paper p, SKPath window, SKPoint at, float r, int rarity)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        SKRect room = window.Bounds;
        float corner = P(MathF.Max(at.X - room.Left, room.Right - at.X), MathF.Max(at.Y - room.Top, room.Bottom - at.Y)).Length;
        // Where the outermost light almost fills the window, what it leaves of the ground would look like dirt.
        bool isFilled = rarity > 0 && Size(rarity) > corner * AlmostFilled;
        p.Fill(isFilled ? Tone(rarity) : w.Tone(6.2f), window);
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        for (int i = isFilled ? rarity - 1 : rarity; i >= 0; i--)
            p.Fill(Tone(i), Opening(at, Size(i), Size(i), rarity, i * 0.5f));
        p.Canvas.Restore();
        p.HoleEdge(4, window);

        float Size(int i) => r * (1 + 0.58f * i);
        SKColor Tone(int i) => w.Tone(0.3f + i * 1.15f);
    }
}
