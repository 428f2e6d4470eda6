using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the free present, a reward that is available every few hours. The scene shows daylight when the present is ready, and a slow
/// sunrise until then.
/// </summary>
public static class FreePresent
{
    /// <summary>Scale at which the landscape is drawn.</summary>
    public const float Scale = 0.62f;

    /// <summary>Landscape y coordinate at the top edge of the picture.</summary>
    public const float TopY = 250;

    /// <summary>Landscape y coordinate of the ground.</summary>
    public const float GroundY = 868;

    /// <summary>Landscape y coordinate at which the sun starts to rise.</summary>
    private const float SunStartY = 1010;

    /// <summary>Landscape y coordinate of the sun when the present is ready.</summary>
    private const float SunEndY = 560;

    private const float ParcelSize = 150;

    /// <summary>Draws the present in its landscape.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="window">Outline of the picture, which clips the landscape.</param>
    /// <param name="sunProgress">How far the sun has risen, from 0 to 1. At 1 the present is ready.</param>
    /// <param name="x">Landscape x coordinate of the present. The default, <see cref="Style.W"/> / 2, is the centre of the picture.</param>
    public static void Draw(Paper p, SKPath window, float sunProgress, float x = Style.W / 2)
    {
        bool isReady = sunProgress >= 1;
        var r = window.Bounds;
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        p.Canvas.Translate(r.MidX - Style.W / 2 * Scale, r.Top - TopY * Scale);
        p.Canvas.Scale(Scale);
        using (var land = new Paper(p.Canvas, (isReady ? p.World : p.World.Dusk()) with { Lamp = P(Style.W / 2, Lerp(SunStartY, SunEndY, sunProgress)) }))
        {
            Scenery.DrawWorld(land, new(0, -0.7f));
            Scenery.DrawSheet(land, new(6, [Scenery.Hill(P(-140, 940), P(400, 900), P(960, 860), P(1500, 900), P(2060, 940))]));
            land.Grain();
            Parcel(land, P(x, GroundY), ParcelSize, isReady);
        }
        p.Canvas.Restore();
        p.HoleShadow(4, window);
    }

    /// <summary>Draws the open parcel with its lid beside it. If <paramref name="isFull"/> is true, there are coins inside.</summary>
    private static void Parcel(Paper p, SKPoint bottomCenter, float r, bool isFull)
    {
        SKColor paper = p.World.Tone(5);                    // a present has no rarity, so it takes the colour of the world
        SKColor dark = Style.Mix(paper, p.Ink, 0.2f);
        SKColor ribbon = isFull ? Style.Gold : Style.Mix(Style.GoldDark, p.World.Tone(5), 0.45f);
        (float, float)[] coins = isFull ? [(-0.1f, 1.42f), (-0.46f, 1.1f), (0.3f, 1.14f), (-0.02f, 0.98f)] : [];
        foreach (var (x, y) in coins)
        {
            var at = bottomCenter + P(x * r, -y * r);
            p.Fill(Style.Mix(Style.Gold, p.Ink, 0.45f), Icons.Outline(Icon.Coin, at + P(0, r * 0.05f), r * 0.32f));
            Icons.Draw(p, Icon.Coin, at, r * 0.32f);
        }

        var lid = bottomCenter + P(1.34f * r, -0.86f * r);
        Icons.DrawFolded(p, dark, Box(bottomCenter.X - 0.84f * r, bottomCenter.Y - r, 1.68f * r, r, 0.08f * r), bottomCenter.X);
        p.Fill(ribbon, Box(bottomCenter.X - 0.17f * r, bottomCenter.Y - r, 0.34f * r, r));
        p.Fill(paper, Moved(Box(-r, -0.2f * r, 2 * r, 0.4f * r, 0.08f * r), lid, 68));
        p.Fill(ribbon, Moved(Box(-0.17f * r, -0.2f * r, 0.34f * r, 0.4f * r), lid, 68));
    }
}
