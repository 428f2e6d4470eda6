using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The lowest row of the camp and of other pages: places for gifts, cut into the dark paper, and room for the next step.</summary>
public static class MenuParts
{
    /// <summary>Top and height of the lowest row of the screen: gifts on the left, the next step on the right.</summary>
    public const float Row = 906, Size = 132;

    /// <summary>The middle of the place for gift number <paramref name="i"/>.</summary>
    public static float GiftAt(int i) => 36 + Size / 2 + i * (Size + 12);

    /// <summary>A place for a gift.</summary>
    /// <param name="text">Below the gift: the time it takes, or that it can be opened.</param>
    /// <param name="part">How far it has been opened.</param>
    public static void GiftSlot(Paper p, float x, float y, float size, GiftState state, int rarity, string text, float part = 0, ControlState control = ControlState.Rest)
    {
        const float show = 8;
        SKPoint at = P(x + size / 2, y + size / 2);
        var hole = Box(x, y, size, size, Style.Round);
        if (state == GiftState.Ready)
        {
            float shown = control == ControlState.Rest ? show : CardParts.Show(control);
            p.Canvas.Save();
            p.Canvas.Translate(0, show - shown);
            CardParts.Card(p, hole, Style.Gold, shown, CardParts.ButtonFace(p, control, gold: false));
            Gift.Draw(p, at - P(0, 10), size * 0.3f, rarity, 0.6f);
            p.Text(text, at.X, y + size - 12, 23, p.Ink, SKTextAlign.Center, room: size - 16);
            p.Canvas.Restore();
            return;
        }
        float floor = control switch { ControlState.Hover => 7, ControlState.Pressed => 7.9f, _ => 7.6f };
        p.Hole(p.World.Tone(floor), 4, hole);
        if (state == GiftState.Empty)
        {
            p.Fill(p.World.Tone(floor - 0.6f), Gift.Outline(at + P(0, 4), size * 0.27f));
            return;
        }
        if (state == GiftState.Opening)          // the floor rises until the gift is open
        {
            p.Canvas.Save();
            p.Canvas.ClipPath(hole, antialias: true);
            p.Fill(p.World.Tone(5), Box(x, y + size * (1 - part), size, size * part));
            p.Canvas.Restore();
            p.HoleEdge(4, hole);
        }
        Gift.Draw(p, P(at.X, y + 54), size * 0.26f, rarity);
        bool locked = state == GiftState.Locked;
        float wide = p.Text(
            text, at.X + (locked ? 13 : 0), y + size - 16, 22, p.World.Tone(locked ? 2 : 0), SKTextAlign.Center, room: size - 16);
        if (locked)
            p.Fill(p.World.Tone(2), Icons.Outline(Icon.Lock, P(at.X - wide / 2 - 4, y + size - 24), 11));
    }
}
