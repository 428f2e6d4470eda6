using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the shop's market stalls and the item cards in them. Lengths are in canvas units.</summary>
public static class StallParts
{
    /// <summary>Distance between neighbouring item cards.</summary>
    public const float Gap = 16;

    /// <summary>Distance between the item cards and the sides of the stall.</summary>
    public const float Padding = 22;

    /// <summary>Distance between the top of the stall's awning and the first item card.</summary>
    public const float HeaderHeight = 126;

    /// <summary>Visible height of the price tag below an item card.</summary>
    public const float TagHeight = 58;

    /// <summary>Width of the border around the picture on an item card.</summary>
    public const float EdgeWidth = 12;

    /// <summary>Height of the space for the name below the picture on an item card.</summary>
    public const float NameHeight = 62;

    /// <summary>Height of the space for the name and a progress bar below the picture on an item card.</summary>
    public const float NameAndBarHeight = 92;

    private const float ClothHeight = 78, FringeTop = 40, FringeHeight = 66, FringeWidth = 62, WallInset = 8;

    /// <summary>Draws the dark back wall of a stall.</summary>
    public static void Wall(Paper p, float wide, float high)
    {
        var wall = Box(WallInset, FringeTop, wide - 2 * WallInset, high - FringeTop, 12);
        p.Shadow(10, 8, wall);
        p.Hole(p.World.Tone(6.1f), 10, wall);
    }

    /// <summary>Draws the striped awning of a stall, with its scalloped edge.</summary>
    public static void Awning(Paper p, float wide)
    {
        int n = (int)MathF.Round(wide / FringeWidth);
        float step = wide / n;
        SKPath[] fringe = [.. Enumerable.Range(0, n).Select(i => Box(i * step, FringeTop, step, FringeHeight, step / 2))];
        var cloth = Box(0, 0, wide, ClothHeight, 10);
        p.Shadow(10, 8, Join([cloth, .. fringe]));
        for (int i = 0; i < n; i++) p.Fill(p.World.Tone(i % 2 == 0 ? 3 : 1.6f), fringe[i]);
        p.Fill(p.World.Tone(2.2f), cloth);
    }

    /// <summary>Draws an empty item card, which partly covers its price tag.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="wide">Width of the card.</param>
    /// <param name="high">Height of the card, including the price tag.</param>
    /// <param name="state">State of the card's button.</param>
    /// <param name="isGold">Whether the price tag is golden. This marks free and recommended items.</param>
    /// <param name="isFaint">Whether the card is greyed out because the player can't afford the item.</param>
    /// <param name="isSold">
    /// Whether the player has already bought or claimed the item. The card then lies flat, without a price tag.
    /// </param>
    public static void Card(Paper p, float wide, float high, ControlState state, bool isGold, bool isFaint, bool isSold)
    {
        if (isSold)
        {
            p.Fill(CardParts.GetDisabledColor(p), Box(0, 0, wide, high, Style.CornerRadius));
            return;
        }

        var tag = Box(0, high / 2, wide, high / 2, Style.CornerRadius);
        float tagTone = state switch { ControlState.Hover => 6.4f, ControlState.Pressed => 7.7f, _ => 7.4f };
        if (state != ControlState.Pressed) p.Shadow(8, 8, Box(0, 0, wide, high, Style.CornerRadius));
        p.Fill(isGold ? CardParts.GetButtonColor(p, state, isGold: true) : p.World.Tone(tagTone), tag);
        var faceColor = isFaint ? CardParts.GetDisabledColor(p) : CardParts.GetButtonColor(p, state, isGold: false);
        p.Fill(faceColor, Box(0, 0, wide, high - TagHeight, Style.CornerRadius));
    }

    /// <summary>Draws the picture on an item card: the item, in front of a halo that shows its rarity.</summary>
    public static void Window(Paper p, float wide, float high, Prize prize, bool isFaint, bool isSold)
    {
        bool isTall = high > wide * 1.5f;
        var window = Box(0, 0, wide, high, EdgeWidth);
        var middle = P(wide / 2, (high - EdgeWidth) / 2 + (isTall ? 20 : 5));
        float r = Math.Min(wide + 2 * EdgeWidth, high + EdgeWidth) * (isTall ? 0.4f : 0.37f);
        Halo.Draw(p, window, middle, r, prize.Rank);

        // Without this clipping, a long beard would hang over the item's name.
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        prize.Draw(p, middle, r);
        p.Canvas.Restore();

        if (isFaint || isSold) p.Fill(CardParts.GetDisabledColor(p).WithAlpha(150), window);
        if (isSold) CardParts.Tick(p, middle, 34);
    }
}
