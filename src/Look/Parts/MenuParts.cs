using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws gift slots, and defines the position of the bottom row on the main menu and other pages.</summary>
public static class MenuParts
{
    /// <summary>y coordinate of the bottom row's upper edge.</summary>
    public const float Row = 906;

    /// <summary>Height of the bottom row. A gift slot in this row has the same width.</summary>
    public const float Size = 132;

    /// <summary>Returns the x coordinate of the centre of a gift slot. The first slot has the index 0.</summary>
    public static float GiftAt(int i) => 36 + Size / 2 + i * (Size + 12);

    /// <summary>Draws a gift slot.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="x">x coordinate of the left edge.</param>
    /// <param name="y">y coordinate of the upper edge.</param>
    /// <param name="size">Width and height of the slot.</param>
    /// <param name="state">Whether the slot contains a gift, and whether the gift can be opened.</param>
    /// <param name="rarity">Rarity of the gift, from 0 (normal) to 3 (legendary).</param>
    /// <param name="text">Text below the gift: how long it takes to open, or that it is ready.</param>
    /// <param name="part">Progress of the opening, from 0 to 1.</param>
    /// <param name="control">State of the slot's button.</param>
    public static void GiftSlot(
        Paper p, float x, float y, float size, GiftState state, int rarity, string text, float part = 0, ControlState control = ControlState.Rest)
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

        if (state == GiftState.Opening)          // the slot fills with light from below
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
