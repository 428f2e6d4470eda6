using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Panels, buttons and slots: a card with one strip of colour below it, and holes where a value shows through.</summary>
public static partial class CardParts
{
    /// <summary>Card that is switched off.</summary>
    public static SKColor Faint(Paper p) => Style.Mix(p.World.Tone(0), p.Ink, 0.16f);

    /// <summary>The more strip shows, the higher the card lies; at 0 it lies flat and has no shadow.</summary>
    public static void Card(Paper p, SKPath shape, SKColor strip, float show = Style.Strip, SKColor? face = null)
    {
        if (show > 0)
        {
            p.Shadow(8, 8, shape);
            p.Canvas.Save();
            p.Canvas.Translate(0, show);
            p.Fill(strip, shape);
            p.Canvas.Restore();
        }
        p.Fill(face ?? p.World.Tone(0), shape);
    }

    /// <summary>How much of its strip a button shows: pressed, the card goes down on it.</summary>
    public static float Show(ControlState state) => state switch { ControlState.Rest => Style.Strip, ControlState.Hover => 9, _ => 0 };

    /// <summary>The colour of a button's face. Under the pointer gold stays gold: paler, the next step would look switched off.</summary>
    public static SKColor ButtonFace(Paper p, ControlState state, bool gold)
    {
        SKColor face = gold ? Style.Gold : p.World.Tone(0);
        return state switch
        {
            ControlState.Off => Faint(p),
            ControlState.Hover => Style.Mix(face, SKColors.White, gold ? 0.04f : 0.35f),
            ControlState.Pressed => Style.Mix(face, p.Ink, 0.08f),
            _ => face,
        };
    }

    /// <summary>A frame of card round a hole. The strip has the colour of the rarity, and one to four dots say the same.</summary>
    public static void Slot(Paper p, float x, float y, float size, int rarity, bool chosen = false, bool isOff = false)
    {
        if (chosen)
            y -= 16;
        Card(p, Box(x, y, size, size, 18), Rarity.Colors[rarity], isOff ? 0 : chosen ? 10 : 7, isOff ? Faint(p) : null);
        p.Hole(p.World.Tone(6.6f), 4, Box(x + 7, y + 7, size - 14, size - 14, 12));
        Dots(p, x + 17, y + 17, 3, rarity);
    }

    /// <summary>One to four dots, from the first on.</summary>
    public static void Dots(Paper p, float x, float y, float r, int rarity)
    {
        for (int i = 0; i <= rarity; i++)
            p.Fill(Rarity.Worlds[rarity].Tone(4), Disc(P(x + i * 3 * r, y), r));
    }

    /// <summary>A number that hangs on a corner, by its middle.</summary>
    /// <param name="room">For a longer text the badge grows upwards, by a line or two.</param>
    public static void Badge(Paper p, SKPoint at, string text, float size = 28, float room = float.MaxValue)
    {
        var lines = Letters.Width(text, size) <= room ? [text] : Letters.Wrap(text, size, room, heavy: true);
        float step = size * 1.1f, more = (lines.Count - 1) * step, wide = Math.Max(size * 1.5f, lines.Max(line => Letters.Width(line, size)) + size * 0.8f);
        p.Fill(p.Ink, Box(at.X - wide / 2, at.Y - size * 0.75f - more, wide, size * 1.5f + more, size * 0.5f));
        for (int i = 0; i < lines.Count; i++)
            p.Text(lines[i], at.X, at.Y + size * 0.36f - more + i * step, size, p.World.Tone(0), SKTextAlign.Center);
    }

    /// <summary>Done, or owned: a tick on a disc of ink.</summary>
    public static void Tick(Paper p, SKPoint at, float r) => Sign(p, at, r, Icon.Check, p.World.Tone(0));

    /// <summary>An icon on a disc of ink.</summary>
    public static void Sign(Paper p, SKPoint at, float r, Icon icon, SKColor color)
    {
        p.Fill(p.Ink, Disc(at, r));
        Icons.Flat(p, icon, at, r * 0.56f, color);
    }
}
