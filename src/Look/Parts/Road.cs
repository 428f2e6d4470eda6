using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A way with prizes along it: what was walked is a ribbon of light, what lies ahead a dotted line, as when the player aims.</summary>
public static class Road
{
    /// <param name="line">From its beginning to where the player is.</param>
    public static void Walked(Paper p, SKPoint[] line)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(line, close: false);
        var path = builder.Done();
        p.Outline(p.Ink, 20, path);
        p.Outline(Style.Gold, 12, path);
        Stone(p, line[^1], 13, 5, Style.Gold);
    }

    public static void Stone(Paper p, SKPoint at, float radius, float edge, SKColor? color = null)
    {
        p.Fill(p.Ink, Disc(at, radius + edge));
        p.Fill(color ?? p.World.Tone(0), Disc(at, radius));
    }

    /// <summary>A prize on a pole. Its card is from 0, 0 on.</summary>
    /// <param name="foot">Of the pole.</param>
    /// <param name="scale">Of the picture.</param>
    public static void Sign(Paper p, Prize prize, SKPoint foot, float width, float height, bool isNearest, float scale = 1)
    {
        const float edge = 11;
        float view = height - 76;
        var pole = Box(foot.X - 6, foot.Y - 110, 12, 112, 5);
        var window = Box(edge, edge, width - 2 * edge, view, 12);
        var at = P(foot.X, edge + view / 2);
        p.Cut(p.World.Tone(7.4f), p.World.Tone(3), P(-1, 0), 2, pole);
        CardParts.Card(p, Box(0, 0, width, height, Style.Round), isNearest ? Style.Gold : Rarity.Colors[prize.Rank], isNearest ? 12 : 7);
        if (prize.View is { } place) place(p, window);
        else
        {
            Halo.Draw(p, window, at, width * 0.32f, prize.Rank);
            prize.Draw(p, at, width * 0.33f * scale);
        }
        CardParts.Name(p, prize.Label, foot.X, height - 22, width - 20, isNearest ? 40 : 28, p.Ink);
    }
}
