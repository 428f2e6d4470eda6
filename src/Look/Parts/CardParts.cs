using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws common UI elements, such as cards, slots, badges and progress bars.</summary>
public static partial class CardParts
{
    /// <summary>Returns the colour of disabled cards.</summary>
    public static SKColor GetDisabledColor(Paper p) => Style.Mix(p.World.Tone(0), p.Ink, 0.16f);

    /// <summary>Draws a card with a coloured strip below it.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="shape">Outline of the card.</param>
    /// <param name="stripColor">Colour of the strip.</param>
    /// <param name="stripHeight">
    /// Visible height of the strip. The higher it is, the further the card seems to be raised. At 0, the card has no shadow.
    /// </param>
    /// <param name="faceColor">Colour of the card, or null for the lightest tone of the world.</param>
    public static void Card(Paper p, SKPath shape, SKColor stripColor, float stripHeight = Style.StripHeight, SKColor? faceColor = null)
    {
        if (stripHeight > 0)
        {
            p.Shadow(8, 8, shape);
            p.Canvas.Save();
            p.Canvas.Translate(0, stripHeight);
            p.Fill(stripColor, shape);
            p.Canvas.Restore();
        }
        p.Fill(faceColor ?? p.World.Tone(0), shape);
    }

    /// <summary>
    /// Returns the height of the coloured strip below a button. The height is 0 while the button is pressed or disabled, which makes the
    /// button look flat.
    /// </summary>
    public static float GetStripHeight(ControlState state) => state switch { ControlState.Rest => Style.StripHeight, ControlState.Hover => 9, _ => 0 };

    /// <summary>
    /// Returns the colour of a button. Gold buttons hardly brighten under the pointer, because a paler gold would look disabled.
    /// </summary>
    public static SKColor GetButtonColor(Paper p, ControlState state, bool isGold)
    {
        SKColor face = isGold ? Style.Gold : p.World.Tone(0);
        return state switch
        {
            ControlState.Off => GetDisabledColor(p),
            ControlState.Hover => Style.Mix(face, SKColors.White, isGold ? 0.04f : 0.35f),
            ControlState.Pressed => Style.Mix(face, p.Ink, 0.08f),
            _ => face,
        };
    }

    /// <summary>Draws an empty square slot. A coloured strip and one to four dots show the rarity. A selected slot is raised.</summary>
    public static void Slot(Paper p, float x, float y, float size, int rarity, bool isChosen = false, bool isDisabled = false)
    {
        if (isChosen)
            y -= 16;
        float stripHeight = isChosen ? 10 : 7;
        Card(
            p, Box(x, y, size, size, 18), Rarity.Colors[rarity],
            isDisabled ? 0 : stripHeight,
            isDisabled ? GetDisabledColor(p) : null);
        p.Hole(p.World.Tone(6.6f), 4, Box(x + 7, y + 7, size - 14, size - 14, 12));
        Dots(p, x + 17, y + 17, 3, rarity);
    }

    /// <summary>Draws one to four dots that show a rarity. The position is the centre of the first dot.</summary>
    public static void Dots(Paper p, float x, float y, float r, int rarity)
    {
        for (int i = 0; i <= rarity; i++)
            p.Fill(Rarity.Worlds[rarity].Tone(4), Disc(P(x + i * 3 * r, y), r));
    }

    /// <summary>Draws text on a dark badge, such as a number at the corner of a button.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the badge, or of its bottom line if the text is wrapped.</param>
    /// <param name="text">Text to show.</param>
    /// <param name="size">Font size.</param>
    /// <param name="maxWidth">Maximum width of a line. Wider text is wrapped, and the badge grows upwards.</param>
    public static void Badge(Paper p, SKPoint at, string text, float size = 28, float maxWidth = float.MaxValue)
    {
        var lines = Letters.Width(text, size) <= maxWidth ? [text] : Letters.Wrap(text, size, maxWidth, heavy: true);
        float lineHeight = size * 1.1f;
        float moreHeight = (lines.Count - 1) * lineHeight;

        p.Fill(p.Ink, GetBadgeOutline(at, lines.Max(line => Letters.Width(line, size)), size, moreHeight));
        for (int i = 0; i < lines.Count; i++)
            p.Text(lines[i], at.X, at.Y + size * 0.36f - moreHeight + i * lineHeight, size, p.World.Tone(0), SKTextAlign.Center);
    }

    /// <summary>Draws a symbol on a dark badge, in place of a number.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the badge.</param>
    /// <param name="icon">The symbol.</param>
    /// <param name="size">Font size of the number that the symbol replaces.</param>
    public static void IconBadge(Paper p, SKPoint at, Icon icon, float size)
    {
        p.Fill(p.Ink, GetBadgeOutline(at, size * 1.1f, size));
        Icons.DrawFlat(p, icon, at, size * 0.55f, p.World.Tone(0));
    }

    /// <summary>Draws a tick on a dark disc, which marks something as done or owned.</summary>
    public static void Tick(Paper p, SKPoint at, float r) => IconDisc(p, at, r, Icon.Check, p.World.Tone(0));

    /// <summary>Draws an icon on a dark disc.</summary>
    public static void IconDisc(Paper p, SKPoint at, float r, Icon icon, SKColor color)
    {
        p.Fill(p.Ink, Disc(at, r));
        Icons.DrawFlat(p, icon, at, r * 0.56f, color);
    }

    private static SKPath GetBadgeOutline(SKPoint at, float contentWidth, float size, float moreHeight = 0)
    {
        float wide = Math.Max(size * 1.5f, contentWidth + size * 0.8f);
        return Box(at.X - wide / 2, at.Y - size * 0.75f - moreHeight, wide, size * 1.5f + moreHeight, size * 0.5f);
    }
}
