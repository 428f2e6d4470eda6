using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What lies at the top of pages and over them.</summary>
public static partial class Parts
{
    /// <summary>The way back, the name of the page, and what the player owns.</summary>
    public static void TopBar(Paper p, string title, params (Icon Icon, int Amount)[] purse)
    {
        Button(p, Style.Side, Style.Top, Icon.Back);
        p.Text(title, Style.Side + 100, Style.Top + 50, 40, p.World.Tone(0));
        Purse(p, purse);
    }

    /// <summary>
    /// What the player owns, from the right. Each is a button: more of it. Over a popup only what it costs is drawn again.
    /// </summary>
    public static void Purse(Paper p, (Icon Icon, int Amount)[] purse, Icon? only = null, float right = Style.W - Style.Side)
    {
        foreach (var (icon, amount) in purse.Reverse())
        {
            string text = Letters.Number(amount);
            float wide = 66 + Letters.Width(text, 28) + 64;
            if (only is null || only == icon)
            {
                Card(p, Box(right - wide, Style.Top + 4, wide, 60, Style.Round), p.World.Tone(3.4f));
                Icons.Draw(p, icon, P(right - wide + 34, Style.Top + 34), 20);
                p.Text(text, right - wide + 62, Style.Top + 44, 28, p.Ink);
                Icons.Flat(p, Icon.Plus, P(right - 30, Style.Top + 34), 13, p.Ink);
            }
            right -= wide + 18;
        }
    }

    /// <summary>The page below a popup: blurred, in two of its tones. Make this picture once, when the popup opens.</summary>
    public static void Behind(Paper p, Action<Paper> page)
    {
        using SKImage picture = Paper.Keep(p.World, page);
        using var tones = Haze(p.World);
        using var blur = SKImageFilter.CreateBlur(16, 16, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { ImageFilter = blur, ColorFilter = tones };
        p.Canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default, paint);
    }

    /// <summary>Turns any picture into two tones of a world.</summary>
    public static SKColorFilter Haze(PaperWorld world)
    {
        SKColor dark = world.Tone(7.5f), light = world.Tone(5.2f);
        float[] Row(byte from, byte to) => [0.3f * (to - from) / 255, 0.59f * (to - from) / 255, 0.11f * (to - from) / 255, 0, from / 255f];
        return SKColorFilter.CreateColorMatrix([
            .. Row(dark.Red, light.Red), .. Row(dark.Green, light.Green), .. Row(dark.Blue, light.Blue), 0, 0, 0, 1, 0]);
    }

    /// <summary>
    /// One card in the middle, the way out over its upper right corner. What is inside starts 40 from the left and 104 from the top.
    /// </summary>
    public static SKRect Popup(Paper p, float w, float h, string title, SKColor? strip = null, bool close = true)
    {
        SKRect r = SKRect.Create((Style.W - w) / 2, (Style.H - h) / 2, w, h);
        SKPath card = Box(r.Left, r.Top, w, h, 28);
        p.Shadow(14, 8, card);
        Card(p, card, strip ?? p.World.Tone(3.4f), 10);
        p.Text(title, r.Left + 40, r.Top + 70, 40, p.Ink, room: w - 140);
        if (close)
            Button(p, r.Right - 48, r.Top - 24, Icon.Cross);
        return r;
    }

    /// <summary>A note whose tail, a thorn, points down at <paramref name="at"/>.</summary>
    public static void Tip(Paper p, SKPoint at, string title, string text)
    {
        float w = MathF.Max(Letters.Width(title, 28), Letters.Width(text, 23, false)) + 56,
            x = Math.Clamp(at.X - w / 2, Style.Side, Style.W - Style.Side - w);
        TipCard(p, SKRect.Create(x, at.Y - 152, w, 112), at);
        p.Text(title, x + 28, at.Y - 104, 28, p.Ink);
        p.Text(text, x + 28, at.Y - 66, 23, p.Ink, heavy: false);
    }

    /// <summary>The card of a note. Its tail grows from the side that faces <paramref name="at"/>, and leans a little.</summary>
    public static void TipCard(Paper p, SKRect card, SKPoint at)
    {
        const float inside = 10;
        bool isAbove = at.Y < card.Top, isBelow = at.Y > card.Bottom;
        float wide = isAbove || isBelow ? 48 : MathF.Min(48, card.Height - 1.6f * Style.Round), corner = Style.Round + wide / 2;
        SKPoint foot = isAbove || isBelow
            ? P(Within(at.X - 12, card.Left, card.Right), isAbove ? card.Top + inside : card.Bottom - inside)
            : P(at.X < card.Left ? card.Left + inside : card.Right - inside, Within(at.Y - 12, card.Top, card.Bottom));
        float turn = isAbove ? 0 : isBelow ? 180 : at.X < card.Left ? -90 : 90;
        SKPoint way = SKMatrix.CreateRotationDegrees(-turn).MapPoint(at - foot);
        SKPath tail = Moved(Thorn(default, wide, -way.Y, way.X), foot, turn);
        Card(p, Box(card.Left, card.Top, card.Width, card.Height, Style.Round).With(tail), p.World.Tone(3.4f));

        float Within(float wanted, float from, float to) => to - from < 2 * corner ? (from + to) / 2 : Math.Clamp(wanted, from + corner, to - corner);
    }
}
