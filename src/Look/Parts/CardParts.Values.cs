using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

// Progress bars.
public static partial class CardParts
{
    /// <summary>Returns a value as a fraction of a total, clamped between 0 and 1. Returns 0 if the total is 0.</summary>
    public static float GetFraction(float value, float total) => total > 0 ? Math.Clamp(value / total, 0, 1) : 0;

    /// <summary>Draws a progress bar. <paramref name="fraction"/> runs from 0 (empty) to 1 (full).</summary>
    public static void Bar(Paper p, float x, float y, float w, float h, float fraction, SKColor color, bool fromRight = false)
    {
        p.Hole(p.World.Tone(7), 4, Box(x, y, w, h, h / 2));
        if (fraction > 0)
            Strip(p, x, y, w, h, fraction, color, fromRight);
    }

    /// <summary>Draws only the filled strip of a progress bar. Use this to show an older value on top of a newer one.</summary>
    public static void Strip(Paper p, float x, float y, float w, float h, float fraction, SKColor color, bool fromRight = false)
    {
        float length = MathF.Max(h - 6, (w - 6) * Math.Min(1, fraction));
        SKPath strip = Box(fromRight ? x + w - 3 - length : x + 3, y + 3, length, h - 6, h / 2 - 3);
        p.Fill(Style.Mix(color, SKColors.White, 0.45f), strip);
        p.Canvas.Save();
        p.Canvas.ClipPath(strip, antialias: true);
        p.Canvas.Translate(0, 2);
        p.Fill(color, strip);
        p.Canvas.Restore();
    }

    /// <summary>Draws a progress bar labelled with the current value and the goal, such as "12 / 50".</summary>
    public static void CountBar(Paper p, float x, float y, float w, float h, int now, int goal, SKColor color)
    {
        float fraction = GetFraction(now, goal);
        Bar(p, x, y, w, h, fraction, color);
        BarText(p, SKRect.Create(x, y, w, h), $"{Letters.FormatNumber(now)} / {Letters.FormatNumber(goal)}", fraction);
    }

    /// <summary>Draws text on the filled or the empty part of a progress bar, whichever is longer.</summary>
    public static void BarText(Paper p, SKRect bar, string text, float fraction)
    {
        float filledWidth = fraction == 0 ? 0 : MathF.Max(bar.Height, bar.Width * Math.Min(1, fraction));
        bool isOnStrip = filledWidth > bar.Width / 2;
        var (left, right) = isOnStrip ? (0, filledWidth) : (filledWidth, bar.Width);
        float size = Letters.FitSize(text, bar.Height > 41 ? 28 : 23, right - left - bar.Height * 0.5f);
        p.Text(
            text, bar.Left + (left + right) / 2, bar.MidY + size * 0.36f, size,
            isOnStrip ? p.Ink : p.World.Tone(0), SKTextAlign.Center);
    }
}
