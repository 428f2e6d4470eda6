using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

// Icons and text on one line, and names below images.
public static partial class CardParts
{
    /// <summary>Distance between an icon and its text, as a fraction of the font size.</summary>
    private const float IconGap = 0.28f;

    /// <summary>
    /// Draws an icon followed by text, and returns their total width. Both shrink if necessary to fit into <paramref name="maxWidth"/>.
    /// </summary>
    public static float IconAndText(
        Paper p, Icon icon, string text, float x, float y, float size, SKColor color, SKTextAlign align = SKTextAlign.Left,
        bool flat = false, float maxWidth = float.MaxValue)
    {
        List<(Icon?, string)> parts = [(icon, ""), (null, text)];
        if (maxWidth < float.MaxValue)
            size = Letters.FitSize(size, maxWidth, s => Width(s, parts));
        Row(p, x, y, size, color, align, flat, parts);
        return Width(size, parts);
    }

    /// <summary>
    /// Draws icons and text in a row. Symbols always have the text colour. Other icons only have it if <paramref name="flat"/> is true.
    /// </summary>
    private static void Row(
        Paper p, float x, float y, float size, SKColor color, SKTextAlign align, bool flat, List<(Icon? Icon, string Text)> parts)
    {
        x -= Width(size, parts) * (int)align / 2;
        foreach (var part in parts)
        {
            float r = size * 0.5f;
            SKPoint at = P(x + r, y - size * 0.355f);
            if (part.Icon is not { } icon)
                p.Text(part.Text, x, y, size, color);
            else if (flat || Icons.IsSymbol(icon))
                Icons.DrawFlat(p, icon, at, r * 0.9f, color);
            else
                Icons.Draw(p, icon, at, r);
            x += Width(size, [part]) + IconGap * size;
        }
    }

    private static float Width(float size, List<(Icon? Icon, string Text)> parts) =>
        parts.Sum(x => x.Icon is null ? Letters.Width(x.Text, size) : size) + (parts.Count - 1) * IconGap * size;

    /// <summary>Draws a centred name below an image, and wraps it if it is very long. Returns the baseline of the bottom line.</summary>
    public static float Name(Paper p, string text, float x, float y, float maxWidth, float size, SKColor color)
    {
        const int smallSize = 23;
        const int lineHeight = 25;
        const int firstLineRise = 19;                       // makes room for the second line

        float fit = Letters.FitSize(text, size, maxWidth);
        var lines = fit < smallSize ? Letters.Wrap(text, smallSize, maxWidth, heavy: true) : [text];
        if (lines.Count == 1 || SplitsWord(text, lines))
        {
            p.Text(text, x, MathF.Round(y - (size - fit) * 0.36f), fit, color, SKTextAlign.Center);
            return y;
        }

        for (int i = 0; i < lines.Count; i++)
            p.Text(lines[i], x, y - firstLineRise + i * lineHeight, smallSize, color, SKTextAlign.Center, maxWidth: maxWidth);
        return y - firstLineRise + (lines.Count - 1) * lineHeight;
    }

    /// <summary>Returns whether a line break splits a word. Ignores East Asian text, which may be broken anywhere.</summary>
    private static bool SplitsWord(string text, List<string> lines)
    {
        const char firstIdeograph = '\u2e80';
        int end = 0;
        foreach (string line in lines)
        {
            end = text.IndexOf(line, end, StringComparison.Ordinal) + line.Length;
            if (end < text.Length && text[end] < firstIdeograph && char.IsLetter(text[end]) && char.IsLetter(text[end - 1]))
                return true;
        }
        return false;
    }
}
