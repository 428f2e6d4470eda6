using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheet of the chests and gifts.</summary>
internal static class ChestSheet
{
    public static readonly IReadOnlyList<Entry> Entries = [new("chest-kinds", PaperWorld.Castle, Draw)];

    /// <summary>Draws a column for each rarity: a large closed chest, then small chests and gifts that are closed, ajar and open.</summary>
    private static void Draw(Paper p)
    {
        const float width = 444, gap = 24, windowHeight = 560, chestBottom = 470;
        p.Canvas.Clear(p.World.Tone(7.4f));
        p.Grain();

        for (int i = 0; i < 4; i++)
        {
            float x = Style.SideMargin + i * (width + gap), centerX = x + width / 2;
            var windowShape = Box(x, 40, width, windowHeight, 26);
            Halo.Draw(p, windowShape, P(centerX, 300), 140, i);

            p.Canvas.Save();
            p.Canvas.ClipPath(windowShape, antialias: true);
            p.Cut(Rarity.Worlds[i].Tone(7), Rarity.Worlds[i].Tone(1), P(0, -1), 4, Box(x, chestBottom - 40, width, 200));
            Chest.Draw(p, P(centerX, chestBottom), 130 + i * 4, i);
            p.Canvas.Restore();
            CardParts.Dots(p, centerX - i * 13.5f, 640, 9, i);

            float[] open = [0, 0.3f, 1];
            for (int s = 0; s < open.Length; s++)
            {
                SKPoint at = P(x + 74 + s * 148, 800);
                Chest.Draw(p, at, 46, i, open[s], s > 0);
                Gift.Draw(p, at + P(0, 180), 46, i, open[s], isRoyal: i == 3 && s == 2);
            }
        }
    }
}
