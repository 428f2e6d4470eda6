using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What lies over pages.</summary>
public static partial class CardParts
{
    /// <summary>Turns any picture into two tones of a world.</summary>
    public static SKColorFilter Haze(PaperWorld world)
    {
        SKColor dark = world.Tone(7.5f), light = world.Tone(5.2f);
        float[] Row(byte from, byte to) => [0.3f * (to - from) / 255, 0.59f * (to - from) / 255, 0.11f * (to - from) / 255, 0, from / 255f];
        return SKColorFilter.CreateColorMatrix([
            .. Row(dark.Red, light.Red), .. Row(dark.Green, light.Green), .. Row(dark.Blue, light.Blue), 0, 0, 0, 1, 0]);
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
