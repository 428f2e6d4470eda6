using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A market stall and the cards in it. Each lies on its price tag.</summary>
public static class StallParts
{
    /// <summary>Between cards, round them, and from the top of the cloth to the first of them.</summary>
    public const float Gap = 16, Pad = 22, Head = 126;

    /// <summary>How much of the price tag is seen below a card.</summary>
    public const float Tag = 58;

    /// <summary>The edge of card round a window, and the room below it for a name, without and with a bar.</summary>
    public const float Edge = 12, NameRoom = 62, BarRoom = 92;

    private const float ClothHeight = 78, FringeTop = 40, FringeHeight = 66, FringeWidth = 62, WallInset = 8;

    /// <summary>The dark inside, below the cloth.</summary>
    public static void Wall(Paper p, float wide, float high)
    {
        var wall = Box(WallInset, FringeTop, wide - 2 * WallInset, high - FringeTop, 12);
        p.Shadow(10, 8, wall);
        p.Hole(p.World.Tone(6.1f), 10, wall);
    }

    /// <summary>Striped cloth with a scalloped edge.</summary>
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

    /// <summary>A card on its tag: gold for the next step. A faint one has none, or can't be paid.</summary>
    /// <param name="isSold">It lies flat, without a tag.</param>
    public static void Card(Paper p, float wide, float high, ControlState state, bool gold, bool isFaint, bool isSold)
    {
        if (isSold)
        {
            p.Fill(CardParts.Faint(p), Box(0, 0, wide, high, Style.Round));
            return;
        }
        var tag = Box(0, high / 2, wide, high / 2, Style.Round);
        if (state != ControlState.Pressed) p.Shadow(8, 8, Box(0, 0, wide, high, Style.Round));
        p.Fill(gold ? CardParts.ButtonFace(p, state, gold: true) : p.World.Tone(state switch { ControlState.Hover => 6.4f, ControlState.Pressed => 7.7f, _ => 7.4f }), tag);
        p.Fill(isFaint ? CardParts.Faint(p) : CardParts.ButtonFace(p, state, gold: false), Box(0, 0, wide, high - Tag, Style.Round));
    }

    /// <summary>What is for sale, in its light.</summary>
    public static void Window(Paper p, float wide, float high, Prize prize, bool isFaint, bool isSold)
    {
        bool isTall = high > wide * 1.5f;
        var window = Box(0, 0, wide, high, Edge);
        var middle = P(wide / 2, (high - Edge) / 2 + (isTall ? 20 : 5));
        float r = Math.Min(wide + 2 * Edge, high + Edge) * (isTall ? 0.4f : 0.37f);
        Halo.Draw(p, window, middle, r, prize.Rank);
        // A long beard would hang over its name.
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        prize.Draw(p, middle, r);
        p.Canvas.Restore();
        if (isFaint || isSold) p.Fill(CardParts.Faint(p).WithAlpha(150), window);
        if (isSold) CardParts.Tick(p, middle, 34);
    }
}
