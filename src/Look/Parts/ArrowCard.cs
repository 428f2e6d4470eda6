using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>The card of an arrow, without its texts: it lies in the light of its rarity.</summary>
public static class ArrowCard
{
    public const float Width = 184, Height = 272, InfoSize = 30;

    /// <summary>The middle of the sign that leads to more about it.</summary>
    public static readonly SKPoint Info = P(Width - 32, Height - 104);

    /// <summary>Room for shadows: that of a carried card lies far below it.</summary>
    public const float Overhang = 30, CarriedOverhang = 120;

    /// <param name="isLocked">The player doesn't have it yet.</param>
    /// <param name="isCarried">It lies high above the page.</param>
    public static void Draw(Paper p, ArrowKind kind, int rarity, bool isLocked, bool isCarried)
    {
        var paper = Box(0, 0, Width, Height, Style.Round);
        var window = Box(10, 10, Width - 20, Height - 92, 14);
        if (isCarried) p.Shadow(34, 7, paper);
        CardParts.Card(p, paper, Rarity.Colors[rarity], isLocked ? 0 : isCarried ? 10 : Style.Strip, isLocked ? CardParts.Faint(p) : null);
        var middle = P(Width / 2, 10 + (Height - 92) / 2);
        Halo.Draw(p, window, middle, 56, rarity);
        Arrow.Draw(p, middle - P(4, -4), 66, 45, kind, true);
        if (isLocked)
        {
            p.Fill(CardParts.Faint(p).WithAlpha(150), window);
            p.Fill(p.Ink, Disc(P(32, 32), 18));
            Icons.Draw(p, Icon.Lock, P(32, 31), 11);
        }
        DrawInfo(p, Info);
    }

    /// <summary>The sign that there is more to read about an arrow.</summary>
    public static void DrawInfo(Paper p, SKPoint at)
    {
        p.Fill(p.World.Tone(1), Disc(at, InfoSize / 2));
        Icons.Flat(p, Icon.Info, at, InfoSize * 0.3f, p.World.Tone(6));
    }
}
