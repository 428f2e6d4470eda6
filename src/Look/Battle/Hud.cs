using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What lies over the battle. A game keeps pictures of what doesn't change, and draws values over them.</summary>
public static class Hud
{
    public const float Wide = 476, High = 104;

    /// <summary>The strip with the wind and the disc in its middle with the turn's time.</summary>
    public const float TopWide = 430, TopHigh = 56, TimeRadius = 50;

    /// <summary>From the middle of the strip to its first chevron, and from one to the next.</summary>
    private const float FirstChevron = 66, ChevronStep = 28;

    public const float SlotSize = 84, SlotStep = 96, SlotRise = 16;

    /// <summary>Bars in the left player's panel.</summary>
    private static readonly SKRect health = SKRect.Create(118, 44, 338, 32), shield = SKRect.Create(142, 82, 200, 13);

    public static SKRect HealthBar(bool right) => Mirror(health, right);

    public static SKRect ShieldBar(bool right) => Mirror(shield, right);

    /// <summary>From a place in the left player's panel to the same one in the right player's.</summary>
    public static SKRect Mirror(SKRect place, bool right) => right ? SKRect.Create(Wide - place.Right, place.Top, place.Width, place.Height) : place;

    /// <summary>The card with the portrait and empty bars.</summary>
    public static void Panel(Paper p, Wispling archer, int level, float x, float y, bool right)
    {
        Team team = archer.Team;
        float At(float offset, float width = 0) => right ? x + Wide - offset - width : x + offset;
        CardParts.Card(p, Box(x, y, Wide, High, Style.Round), team.Color);

        var hole = Disc(P(At(58), y + 51), 43);
        p.Hole(team.Color, 4, hole);
        p.Canvas.Save();
        p.Canvas.ClipRect(new(x - 40, y - 60, x + Wide + 40, y + 94));          // hats reach over the card, beards end at the level
        archer.Outfit.Draw(p, P(At(57), y + 56), 54, right ? -1 : 1, isDoll: archer.IsDoll);
        p.Canvas.Restore();
        if (level > 0)
        {
            p.Fill(p.Ink, Box(At(35, 46), y + 80, 46, 31, 10));
            p.Text(level.ToString(), At(58), y + 103, 23, p.World.Tone(0), SKTextAlign.Center);
        }

        CardParts.Bar(p, At(health.Left, health.Width), y + health.Top, health.Width, health.Height, 0, team.Color);
        CardParts.Bar(p, At(shield.Left, shield.Width), y + shield.Top, shield.Width, shield.Height, 0, Style.Steel);
        p.Fill(p.Ink, Icons.Outline(Icon.Shield, P(At(127), y + 88), 9));
    }

    /// <summary>On a health bar whose upper left corner is here.</summary>
    /// <param name="isEmpty">Nothing lies on the bar's dark floor.</param>
    public static void Heart(Paper p, float x, float y, bool right, bool isEmpty) =>
        p.Fill(isEmpty ? p.World.Tone(3) : p.Ink, Icons.Outline(Icon.Heart, P(right ? x + health.Width - 18 : x + 18, y + 16), 9));

    /// <summary>Where the number of a health bar begins, from the bar's outer end: on the strip, or beside a short one on the dark floor.</summary>
    public static (float Offset, bool IsOnStrip) NumberPlace(float part) =>
        health.Width * part > 90 ? (34, true) : (MathF.Max(health.Height, health.Width * part) + 6, false);

    /// <summary>The strip without wind.</summary>
    public static void WindStrip(Paper p, float x, float y)
    {
        CardParts.Card(p, Box(x - TopWide / 2, y - TopHigh / 2, TopWide, TopHigh, TopHigh / 2), p.World.Tone(3.4f));
        for (int i = 1; i <= 5; i++) p.Fill(CardParts.Faint(p), Chevron(x, y, i, -1), Chevron(x, y, i, 1));
    }

    /// <param name="x">Middle of the strip.</param>
    /// <param name="y">Middle of the strip.</param>
    /// <param name="number">From 1, outwards.</param>
    /// <param name="side">-1 to the left, 1 to the right.</param>
    public static SKPath Chevron(float x, float y, int number, int side)
    {
        float cx = x + side * (FirstChevron + (number - 1) * ChevronStep), s = side * 9;
        return Poly(2, P(cx - s, y - 14), P(cx, y - 14), P(cx + s, y), P(cx, y + 14), P(cx - s, y + 14), P(cx, y));
    }

    /// <summary>The disc without time.</summary>
    public static void TimeDisc(Paper p, float x, float y, SKColor strip)
    {
        CardParts.Card(p, Disc(P(x, y), TimeRadius), strip);
        p.Arc(P(x, y), 40, 9, 1, CardParts.Faint(p));
    }

    /// <summary>What is left of the time, from 0 to 1.</summary>
    public static void TimeRing(Paper p, float x, float y, float part, Team turn) => p.Arc(P(x, y), 40, 9, part, turn.Color);

    public static void PauseSign(Paper p, float x, float y) => p.Fill(p.Ink, Box(x + 23, y + 21, 9, 30, 4), Box(x + 40, y + 21, 9, 30, 4));

    /// <summary>What somebody says.</summary>
    public static void ChatSign(Paper p, SKPoint middle, SKColor color) =>
        p.Fill(color, Box(middle.X - 23, middle.Y - 19, 46, 34, 12).With(Thorn(middle + P(-6, 12), 18, -17, -7)));

    /// <summary>A kind of arrow in its slot. The chosen one lies higher.</summary>
    /// <param name="hasFloor">The lower edge is left free for a text.</param>
    /// <param name="strength">Of the arrow; one that is used up is faint, and its card off.</param>
    public static void Slot(Paper p, float x, float y, ArrowKind kind, int rarity, bool chosen, bool hasFloor = false, float strength = 1)
    {
        CardParts.Slot(p, x, y, SlotSize, rarity, chosen, isOff: strength < 1);
        if (chosen) y -= SlotRise;
        SKPath hole = Box(x + 7, y + 7, SlotSize - 14, SlotSize - 14, 12);
        if (hasFloor) p.Fill(p.Ink, hole.Within(Box(x, y + SlotSize - 31, SlotSize, 24)));
        Arrow.Draw(p, P(x + 41, y + (hasFloor ? 35 : 43)), hasFloor ? 24.5f : 29, 45, kind, false);
        if (strength < 1) p.Fill(p.World.Tone(6.6f).WithAlpha((byte)(255 * (1 - strength))), hole);
    }
}
