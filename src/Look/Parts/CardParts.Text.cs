using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Icons and texts in one line, names under pictures.</summary>
public static partial class CardParts
{
    private const float Gap = 0.28f;                        // between an icon and a text, in sizes of the text

    /// <summary>An icon and a text or number. Returns the width.</summary>
    public static float Tagged(
        Paper p, Icon icon, string text, float x, float y, float size, SKColor color, SKTextAlign align = SKTextAlign.Left,
        bool flat = false, float room = float.MaxValue)
    {
        List<(Icon?, string)> parts = [(icon, ""), (null, text)];
        if (room < float.MaxValue)
            size = Letters.Fit(size, room, s => Width(s, parts));
        Row(p, x, y, size, color, align, flat, parts);
        return Width(size, parts);
    }

    /// <summary>Signs, and all icons if <paramref name="flat"/>, have the colour of the text.</summary>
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
            else if (flat || Icons.IsSign(icon))
                Icons.Flat(p, icon, at, r * 0.9f, color);
            else
                Icons.Draw(p, icon, at, r);
            x += Width(size, [part]) + Gap * size;
        }
    }

    private static float Width(float size, List<(Icon? Icon, string Text)> parts) =>
        parts.Sum(x => x.Icon is null ? Letters.Width(x.Text, size) : size) + (parts.Count - 1) * Gap * size;

    /// <summary>A name below a picture, centred: smaller if it is long, on two lines if it is very long. Returns where its last line stands.</summary>
    public static float Name(Paper p, string text, float x, float y, float room, float size, SKColor color)
    {
        float fit = Letters.Fit(text, size, room);
        var lines = fit < 23 ? Letters.Wrap(text, 23, room, heavy: true) : [text];
        if (lines.Count == 1 || CutsWord(text, lines))
        {
            p.Text(text, x, MathF.Round(y - (size - fit) * 0.36f), fit, color, SKTextAlign.Center);
            return y;
        }
        for (int i = 0; i < lines.Count; i++)
            p.Text(lines[i], x, y - 19 + i * 25, 23, color, SKTextAlign.Center, room: room);
        return y - 19 + (lines.Count - 1) * 25;
    }

    /// <summary>A word was longer than the room. Languages that write without blanks break anywhere.</summary>
    private static bool CutsWord(string text, List<string> lines)
    {
        const char firstIdeograph = '\u2e80';
        int end = 0;
        foreach (string line in lines)
        {
            end = text.IndexOf(line, end, StringComparison.Ordinal) + line.Length;
            if (end < text.Length && text[end] < firstIdeograph && char.IsLetter(text[end]) && char.IsLetter(text[end - 1])) return true;
        }
        return false;
    }
}
