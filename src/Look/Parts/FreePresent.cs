using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// What the sun brings every few hours: a parcel lies in full light while it can be taken. Then it is evening, and the sun rises again until the next one is there. Its paper
/// is the world's, as it has no rarity.
/// </summary>
public static class FreePresent
{
    /// <summary>Of the land, in the window.</summary>
    public const float Scale = 0.62f;

    /// <summary>Of the land: where the window begins, and the ground on which things stand.</summary>
    public const float Top = 250, Ground = 868;

    private const float Low = 1010, High = 560, Size = 150;

    /// <param name="window">Round its place a canvas of the usual size is seen, in <see cref="Scale"/>.</param>
    /// <param name="risen">How far the sun has come; at 1 the parcel is full.</param>
    /// <param name="x">Where the parcel lies on that canvas.</param>
    public static void Draw(Paper p, SKPath window, float risen, float x = Style.W / 2)
    {
        bool isReady = risen >= 1;
        var r = window.Bounds;
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        p.Canvas.Translate(r.MidX - Style.W / 2 * Scale, r.Top - Top * Scale);
        p.Canvas.Scale(Scale);
        using (var land = new Paper(p.Canvas, (isReady ? p.World : p.World.Dusk()) with { Lamp = P(Style.W / 2, Lerp(Low, High, risen)) }))
        {
            Scenery.View(land, new(0, -0.7f));
            Scenery.Lay(land, new(6, [Scenery.Hill(P(-140, 940), P(400, 900), P(960, 860), P(1500, 900), P(2060, 940))]));
            land.Grain();
            Parcel(land, P(x, Ground), Size, isReady);
        }
        p.Canvas.Restore();
        p.HoleEdge(4, window);
    }

    /// <summary>Open, its lid beside it, so that everybody sees what he gets, or that it is empty.</summary>
    private static void Parcel(Paper p, SKPoint foot, float r, bool isFull)
    {
        SKColor paper = p.World.Tone(5), dark = Style.Mix(paper, p.Ink, 0.2f), ribbon = isFull ? Style.Gold : Style.Mix(Style.GoldDark, p.World.Tone(5), 0.45f);
        (float, float)[] coins = isFull ? [(-0.1f, 1.42f), (-0.46f, 1.1f), (0.3f, 1.14f), (-0.02f, 0.98f)] : [];
        foreach (var (x, y) in coins)
        {
            var at = foot + P(x * r, -y * r);
            p.Fill(Style.Mix(Style.Gold, p.Ink, 0.45f), Icons.Outline(Icon.Coin, at + P(0, r * 0.05f), r * 0.32f));
            Icons.Draw(p, Icon.Coin, at, r * 0.32f);
        }
        var lid = foot + P(1.34f * r, -0.86f * r);
        Icons.Folded(p, dark, Box(foot.X - 0.84f * r, foot.Y - r, 1.68f * r, r, 0.08f * r), foot.X);
        p.Fill(ribbon, Box(foot.X - 0.17f * r, foot.Y - r, 0.34f * r, r));
        p.Fill(paper, Moved(Box(-r, -0.2f * r, 2 * r, 0.4f * r, 0.08f * r), lid, 68));
        p.Fill(ribbon, Moved(Box(-0.17f * r, -0.2f * r, 0.34f * r, 0.4f * r), lid, 68));
    }
}
