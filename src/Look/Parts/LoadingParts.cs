using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the loading screen: an archer, the game's name and a progress bar shaped like an arrow.</summary>
public static class LoadingParts
{
    private const int SheetCount = 7;
    private static readonly SKPoint Lamp = P(960, 356), Feet = P(940, 556);

    private static float GetHalfWidth(int sheet) => 262 + sheet * 66;
    private static float GetHalfHeight(int sheet) => 250 + sheet * 44;

    /// <summary>Draws the static parts of the loading screen. This is slow, so cache the result as an image.</summary>
    public static void Background(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(0.7f));
        p.Fill(p.World.Tone(0), Disc(Lamp, 190));
        for (int i = 0; i < SheetCount; i++)
        {
            if (i == 3)
                Scenery.DrawSheet(p, new(5, [Scenery.Hill(P(300, 640), P(700, 580), Feet, P(1200, 584), P(1600, 640))]));

            p.Canvas.Save();
            if (i + 1 < SheetCount)
            {
                // The next sheet covers the rest.
                float wide = GetHalfWidth(i + 1), high = GetHalfHeight(i + 1);
                p.Canvas.ClipRect(SKRect.Create(Lamp.X - wide, Lamp.Y - high, 2 * wide, 2 * high));
            }
            Camp.DrawRoundOpening(p, 1 + i * 1.02f, Lamp, GetHalfWidth(i), GetHalfHeight(i), i);
            p.Canvas.Restore();
        }

        p.Grain();
        Wispling.Aiming(30, Team.You).Draw(p, Feet, 94);
        Logo.Draw(p, Style.W / 2, 790, 170);
    }

    /// <summary>Draws the empty track of the progress bar. <paramref name="y"/> is its vertical centre.</summary>
    public static void Slot(Paper p, float x, float y, float w) => p.Hole(p.World.Tone(7.8f), 4, Box(x, y - 12, w, 24, 12));

    /// <summary>Draws the filled part of the progress bar as an arrow. <paramref name="progress"/> runs from 0 to 1.</summary>
    public static void Arrow(Paper p, float x, float y, float w, float progress)
    {
        float end = x + MathF.Max(70, w * progress);
        SKPath shaft = Box(x + 8, y - 4, end - x - 20, 8);
        SKPath head = Poly(2, P(end + 22, y), P(end - 18, y - 20), P(end - 8, y), P(end - 18, y + 20));
        SKPath feathers = Poly(2, P(x - 8, y - 17), P(x + 26, y - 17), P(x + 42, y), P(x + 26, y + 17), P(x - 8, y + 17), P(x + 8, y));
        p.Fill(p.World.Tone(0), shaft, head, feathers);
    }
}
