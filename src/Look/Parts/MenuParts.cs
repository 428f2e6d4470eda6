using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws gift slots, and defines the layout of the bottom row on the home page and other pages.</summary>
public static class MenuParts
{
    /// <summary>y coordinate of the bottom row's top edge, in canvas units.</summary>
    public const float RowTop = 906;

    /// <summary>Height of the bottom row, which is also the width of its gift slots, in canvas units.</summary>
    public const float RowHeight = 132;

    /// <summary>Returns the x coordinate of a gift slot's centre. <paramref name="index"/> starts at 0.</summary>
    public static float GetGiftX(int index) => 36 + RowHeight / 2 + index * (RowHeight + 12);

    /// <summary>Draws a gift slot.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="x">x coordinate of the left edge.</param>
    /// <param name="y">y coordinate of the top edge.</param>
    /// <param name="size">Width and height of the slot.</param>
    /// <param name="state">State of the slot and its gift.</param>
    /// <param name="rarity">Rarity of the gift, from 0 (normal) to 3 (legendary).</param>
    /// <param name="text">Text below the gift, such as the remaining unlock time.</param>
    /// <param name="progress">Fraction of the gift's unlock time that has passed, from 0 to 1.</param>
    /// <param name="control">State of the slot's button.</param>
    public static void GiftSlot(
        Paper p, float x, float y, float size, GiftState state, int rarity, string text, float progress = 0, ControlState control = ControlState.Rest)
    {
        const float restingStripHeight = 8;
        SKPoint at = P(x + size / 2, y + size / 2);
        var hole = Box(x, y, size, size, Style.CornerRadius);

        if (state == GiftState.Ready)
        {
            float stripHeight = control == ControlState.Rest ? restingStripHeight : CardParts.GetStripHeight(control);
            p.Canvas.Save();
            p.Canvas.Translate(0, restingStripHeight - stripHeight);
            CardParts.Card(p, hole, Style.Gold, stripHeight, CardParts.GetButtonColor(p, control, isGold: false));
            Gift.Draw(p, at - P(0, 10), size * 0.3f, rarity, 0.6f);
            p.Text(text, at.X, y + size - 12, 23, p.Ink, SKTextAlign.Center, maxWidth: size - 16);
            p.Canvas.Restore();
            return;
        }

        float floorTone = control switch { ControlState.Hover => 7, ControlState.Pressed => 7.9f, _ => 7.6f };
        p.Hole(p.World.Tone(floorTone), 4, hole);
        if (state == GiftState.Empty)
        {
            p.Fill(p.World.Tone(floorTone - 0.6f), Gift.Outline(at + P(0, 4), size * 0.27f));
            return;
        }

        if (state == GiftState.Opening)                     // the slot fills with light from below
        {
            p.Canvas.Save();
            p.Canvas.ClipPath(hole, antialias: true);
            p.Fill(p.World.Tone(5), Box(x, y + size * (1 - progress), size, size * progress));
            p.Canvas.Restore();
            p.HoleShadow(4, hole);
        }

        Gift.Draw(p, P(at.X, y + 54), size * 0.26f, rarity);
        bool isLocked = state == GiftState.Locked;
        float wide = p.Text(
            text, at.X + (isLocked ? 13 : 0), y + size - 16, 22,
            p.World.Tone(isLocked ? 2 : 0),
            SKTextAlign.Center, maxWidth: size - 16);
        if (isLocked)
            p.Fill(p.World.Tone(2), Icons.Outline(Icon.Lock, P(at.X - wide / 2 - 4, y + size - 24), 11));
    }
}
