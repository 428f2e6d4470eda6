using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Values that show through holes: bars, switches, choices.</summary>
public static partial class CardParts
{
    /// <summary>How much of a whole a number is, from 0 to 1; nothing of nothing is 0.</summary>
    public static float Share(float now, float whole) => whole > 0 ? Math.Clamp(now / whole, 0, 1) : 0;

    /// <summary>A strip of coloured paper pulled through a slot.</summary>
    public static void Bar(Paper p, float x, float y, float w, float h, float part, SKColor color, bool fromRight = false)
    {
        p.Hole(p.World.Tone(7), 4, Box(x, y, w, h, h / 2));
        if (part > 0)
            Strip(p, x, y, w, h, part, color, fromRight);
    }

    /// <summary>The strip alone, to lay an older value over a newer one.</summary>
    public static void Strip(Paper p, float x, float y, float w, float h, float part, SKColor color, bool fromRight = false)
    {
        float length = MathF.Max(h - 6, (w - 6) * Math.Min(1, part));
        SKPath strip = Box(fromRight ? x + w - 3 - length : x + 3, y + 3, length, h - 6, h / 2 - 3);
        p.Fill(Style.Mix(color, SKColors.White, 0.45f), strip);
        p.Canvas.Save();
        p.Canvas.ClipPath(strip, antialias: true);
        p.Canvas.Translate(0, 2);
        p.Fill(color, strip);
        p.Canvas.Restore();
    }

    /// <summary>A bar with "now / goal" on it.</summary>
    public static void Count(Paper p, float x, float y, float w, float h, int now, int goal, SKColor color)
    {
        float part = Share(now, goal);
        Bar(p, x, y, w, h, part, color);
        Number(p, SKRect.Create(x, y, w, h), $"{Letters.Number(now)} / {Letters.Number(goal)}", part);
    }

    /// <summary>What stands on a bar: in ink on the strip, or in pale on the floor, wherever there is more room.</summary>
    public static void Number(Paper p, SKRect bar, string text, float part)
    {
        float end = part == 0 ? 0 : MathF.Max(bar.Height, bar.Width * Math.Min(1, part));
        bool on = end > bar.Width / 2;
        float size = Letters.Fit(text, bar.Height > 41 ? 28 : 23, (on ? end : bar.Width - end) - bar.Height * 0.5f);
        p.Text(text, bar.Left + (on ? end / 2 : (end + bar.Width) / 2), bar.MidY + size * 0.36f, size, on ? p.Ink : p.World.Tone(0), SKTextAlign.Center);
    }
}
