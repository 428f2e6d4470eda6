using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

// Effects and cards that are shown on top of a page.
public static partial class CardParts
{
    /// <summary>
    /// Creates a colour filter that turns an image into a duotone in the colours of a world. Used for the page behind a popup.
    /// </summary>
    public static SKColorFilter CreateDuotoneFilter(PaperWorld world)
    {
        SKColor dark = world.Tone(7.5f), light = world.Tone(5.2f);
        float[] Row(byte from, byte to) => [0.3f * (to - from) / 255, 0.59f * (to - from) / 255, 0.11f * (to - from) / 255, 0, from / 255f];
        return SKColorFilter.CreateColorMatrix([
            .. Row(dark.Red, light.Red), .. Row(dark.Green, light.Green), .. Row(dark.Blue, light.Blue), 0, 0, 0, 1, 0]);
    }

    /// <summary>Draws the background of a tooltip or speech bubble, with a tail pointing at <paramref name="target"/>.</summary>
    public static void TipCard(Paper p, SKRect card, SKPoint target)
    {
        const float overlap = 10;                           // how far the tail extends into the card
        bool isAbove = target.Y < card.Top, isBelow = target.Y > card.Bottom;
        float wide = isAbove || isBelow ? 48 : MathF.Min(48, card.Height - 1.6f * Style.CornerRadius);
        float corner = Style.CornerRadius + wide / 2;

        // The tail is shaped as if it pointed up, and then rotated.
        var (foot, turn) = FindTail();
        SKPoint toTip = SKMatrix.CreateRotationDegrees(-turn).MapPoint(target - foot);
        SKPath tail = Moved(Thorn(default, wide, -toTip.Y, toTip.X), foot, turn);
        Card(p, Box(card.Left, card.Top, card.Width, card.Height, Style.CornerRadius).With(tail), p.World.Tone(3.4f));

        (SKPoint Foot, float Turn) FindTail()
        {
            if (isAbove || isBelow)
            {
                float x = AvoidCorners(target.X - 12, card.Left, card.Right);
                return isAbove ? (P(x, card.Top + overlap), 0) : (P(x, card.Bottom - overlap), 180);
            }

            float y = AvoidCorners(target.Y - 12, card.Top, card.Bottom);
            return target.X < card.Left ? (P(card.Left + overlap, y), -90) : (P(card.Right - overlap, y), 90);
        }

        float AvoidCorners(float position, float from, float to) =>
            to - from < 2 * corner ? (from + to) / 2 : Math.Clamp(position, from + corner, to - corner);
    }
}
