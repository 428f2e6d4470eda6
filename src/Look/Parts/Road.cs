using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws a road that shows the player's progress, with rewards beside it. The completed part is a golden line, and dots mark the rest.
/// </summary>
public static class Road
{
    /// <summary>
    /// Draws the completed part of the road as a golden line. The last point of <paramref name="line"/> is the player's position.
    /// </summary>
    public static void CompletedPath(Paper p, SKPoint[] line)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(line, close: false);
        var path = builder.Done();
        p.Outline(p.Ink, 20, path);
        p.Outline(Style.Gold, 12, path);
        Dot(p, line[^1], 13, 5, Style.Gold);
    }

    /// <summary>Draws a dot on the road. <paramref name="edge"/> is the width of the dark border, which is added to the radius.</summary>
    public static void Dot(Paper p, SKPoint at, float radius, float edge, SKColor? color = null)
    {
        p.Fill(p.Ink, Disc(at, radius + edge));
        p.Fill(color ?? p.World.Tone(0), Disc(at, radius));
    }

    /// <summary>Draws a reward card on a signpost. The card's top left corner is at the origin.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="prize">The reward.</param>
    /// <param name="postBottom">Position of the bottom of the post.</param>
    /// <param name="width">Width of the card.</param>
    /// <param name="height">Height of the card.</param>
    /// <param name="isNearest">Whether this is the next reward, which is highlighted.</param>
    /// <param name="scale">Scale of the reward's picture.</param>
    public static void Signpost(Paper p, Prize prize, SKPoint postBottom, float width, float height, bool isNearest, float scale = 1)
    {
        const float edge = 11;
        float view = height - 76;
        var pole = Box(postBottom.X - 6, postBottom.Y - 110, 12, 112, 5);
        var window = Box(edge, edge, width - 2 * edge, view, 12);
        var at = P(postBottom.X, edge + view / 2);
        p.Cut(p.World.Tone(7.4f), p.World.Tone(3), P(-1, 0), 2, pole);
        var (stripColor, stripHeight) = isNearest ? (Style.Gold, 12) : (Rarity.Colors[prize.Rank], 7);
        CardParts.Card(p, Box(0, 0, width, height, Style.CornerRadius), stripColor, stripHeight);
        if (prize.View is { } place) place(p, window);
        else
        {
            Halo.Draw(p, window, at, width * 0.32f, prize.Rank);
            prize.Draw(p, at, width * 0.33f * scale);
        }
        CardParts.Name(p, prize.Label, postBottom.X, height - 22, width - 20, isNearest ? 40 : 28, p.Ink);
    }
}
