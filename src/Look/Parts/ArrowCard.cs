using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the cards that represent arrow types, without their text. The light behind the arrow shows its rarity.</summary>
public static class ArrowCard
{
    public const float Width = 184;
    public const float Height = 272;

    /// <summary>Diameter of the info icon, in canvas units.</summary>
    public const float InfoSize = 30;

    /// <summary>Centre of the info icon, relative to the card's top left corner.</summary>
    public static readonly SKPoint InfoCenter = P(Width - 32, Height - 104);

    /// <summary>How far the shadow extends beyond the card's edges, in canvas units.</summary>
    public const float Overhang = 30;

    /// <summary>How far the shadow extends beyond the card's edges while the card is being dragged, in canvas units.</summary>
    public const float DraggedOverhang = 120;

    /// <summary>
    /// Draws a card with its top left corner at the origin. A locked arrow's card is greyed out, and a dragged card has a larger shadow.
    /// </summary>
    public static void Draw(Paper p, ArrowKind kind, int rarity, bool isLocked, bool isDragged)
    {
        var paper = Box(0, 0, Width, Height, Style.CornerRadius);
        var window = Box(10, 10, Width - 20, Height - 92, 14);
        if (isDragged) p.Shadow(34, 7, paper);
        float stripHeight = isDragged ? 10 : Style.StripHeight;
        CardParts.Card(
            p, paper, Rarity.Colors[rarity],
            isLocked ? 0 : stripHeight,
            isLocked ? CardParts.GetDisabledColor(p) : null);
        var middle = P(Width / 2, 10 + (Height - 92) / 2);
        Halo.Draw(p, window, middle, 56, rarity);
        Arrow.Draw(p, middle - P(4, -4), 66, 45, kind, true);
        if (isLocked)
        {
            p.Fill(CardParts.GetDisabledColor(p).WithAlpha(150), window);
            p.Fill(p.Ink, Disc(P(32, 32), 18));
            Icons.Draw(p, Icon.Lock, P(32, 31), 11);
        }
        DrawInfo(p, InfoCenter);
    }

    /// <summary>Draws the info icon, which players press to see the details of an arrow.</summary>
    public static void DrawInfo(Paper p, SKPoint at)
    {
        p.Fill(p.World.Tone(1), Disc(at, InfoSize / 2));
        Icons.DrawFlat(p, Icon.Info, at, InfoSize * 0.3f, p.World.Tone(6));
    }
}
