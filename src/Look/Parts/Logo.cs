using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the game's name, with an archer's head as the letter O.</summary>
public static class Logo
{
    private const string TextBeforeHead = "KELTH", TextAfterHead = "RN";

    /// <summary>Draws the game's name, centred at <paramref name="x"/> with its baseline at <paramref name="y"/>.</summary>
    public static void Draw(Paper p, float x, float y, float size)
    {
        float widthBeforeHead = Letters.Width(TextBeforeHead, size);
        float headWidth = size * 0.76f;
        float left = x - (widthBeforeHead + headWidth + Letters.Width(TextAfterHead, size)) / 2;
        SKColor pale = p.World.Tone(0);
        p.Text(TextBeforeHead, left, y, size, pale);
        p.Text(TextAfterHead, left + widthBeforeHead + headWidth, y, size, pale);
        Head(p, P(left + widthBeforeHead + headWidth / 2, y - size * 0.355f), size);
    }

    /// <summary>Creates the application icon, which shows only the archer's head.</summary>
    public static SKImage CreateIcon(PaperWorld world, int size) => Paper.Render(world, p =>
    {
        p.Fill(world.Tone(6), Box(0, 0, size, size, size * 0.22f));
        Head(p, P(size * 0.47f, size * 0.58f), size * 0.8f);
    }, size, size);

    private static void Head(Paper p, SKPoint middle, float size)
    {
        p.Fill(p.World.Tone(0), Drop(middle, size * 0.36f, -0.5f));
        foreach (float eye in new[] { 0.04f, 0.22f })
            p.Fill(p.World.Tone(7.2f), Disc(middle + P(eye * size, 0), size * 0.058f, size * 0.115f));
    }
}
