using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Draws the common parts of the reference sheets: a title, and panels with a name and a caption.</summary>
internal static class Board
{
    /// <summary>Clears the sheet and draws its title, with a caption beside it.</summary>
    public static void DrawTitle(Paper p, string title, string caption)
    {
        p.Canvas.Clear(p.World.Tone(6.8f));
        p.Grain();
        float titleWidth = p.Text(title, 60, 88, 66, p.World.Tone(0));
        p.Text(caption, 60 + titleWidth + 30, 86, 28, p.World.Tone(1), heavy: false, maxWidth: Style.W - 150 - titleWidth);
    }

    /// <summary>
    /// Draws a panel with a name and a caption. The output of <paramref name="draw"/> is clipped to the panel. If
    /// <paramref name="groundHeight"/> is above 0, a strip of ground of that height covers the bottom.
    /// </summary>
    public static void DrawPanel(Paper p, float x, float y, float w, float h, string name, string caption, Action<Paper> draw, float groundHeight = 0)
    {
        SKPath panel = Box(x, y, w, h, Style.CornerRadius);
        p.Fill(p.World.Tone(1.3f), panel);
        p.Canvas.Save();
        p.Canvas.ClipPath(panel, antialias: true);
        if (groundHeight > 0)
            p.Cut(p.World.Tone(7), p.World.Tone(1), P(0, -1), 4, Box(x - 10, y + h - groundHeight, w + 20, groundHeight + 10));
        draw(p);
        p.Canvas.Restore();
        p.Text(name, x + 22, y + 42, 28, p.Ink, maxWidth: w - 30);
        p.Text(caption, x + 22, y + 72, 20, p.Ink, heavy: false, maxWidth: w - 30);
    }
}
