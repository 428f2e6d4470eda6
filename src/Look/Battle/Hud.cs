using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws the elements of the battle HUD. The game caches the static parts as images and draws the current values over them.
/// </summary>
public static class Hud
{
    /// <summary>Width of a player's panel, in canvas units.</summary>
    public const float PanelWidth = 476;

    /// <summary>Height of a player's panel, in canvas units.</summary>
    public const float PanelHeight = 104;

    /// <summary>Width of the wind indicator, in canvas units.</summary>
    public const float WindStripWidth = 430;

    /// <summary>Height of the wind indicator, in canvas units.</summary>
    public const float WindStripHeight = 56;

    /// <summary>Radius of the round turn timer in the centre of the wind indicator, in canvas units.</summary>
    public const float TimeDiscRadius = 50;

    /// <summary>Distance from the centre of the wind indicator to the first chevron on each side, in canvas units.</summary>
    private const float FirstChevronOffset = 66;

    /// <summary>Distance between neighbouring chevrons on the wind indicator, in canvas units.</summary>
    private const float ChevronSpacing = 28;

    /// <summary>Width and height of an arrow slot, in canvas units.</summary>
    public const float SlotSize = 84;

    /// <summary>Distance from one arrow slot to the next, in canvas units.</summary>
    public const float SlotSpacing = 96;

    /// <summary>Distance by which the selected arrow slot is raised, in canvas units.</summary>
    public const float SlotRise = 16;

    /// <summary>Bounds of the health bar within the left player's panel.</summary>
    private static readonly SKRect healthBar = SKRect.Create(118, 44, 338, 32);

    /// <summary>Bounds of the shield bar within the left player's panel.</summary>
    private static readonly SKRect shieldBar = SKRect.Create(142, 82, 200, 13);

    /// <summary>Returns the bounds of the health bar within the left or the right player's panel.</summary>
    public static SKRect HealthBar(bool right) => Mirror(healthBar, right);

    /// <summary>Returns the bounds of the shield bar within the left or the right player's panel.</summary>
    public static SKRect ShieldBar(bool right) => Mirror(shieldBar, right);

    /// <summary>
    /// Converts an element's bounds in the left player's panel to its bounds in the given panel. The right panel is a mirror image of the
    /// left one.
    /// </summary>
    public static SKRect Mirror(SKRect bounds, bool right) =>
        right ? SKRect.Create(PanelWidth - bounds.Right, bounds.Top, bounds.Width, bounds.Height) : bounds;

    /// <summary>
    /// Draws a player's panel with the portrait, the level and empty bars. Pass 0 to hide the level. The outfit is a separate parameter
    /// because <see cref="Wispling.Outfit"/> changes when the archer loses a hat.
    /// </summary>
    public static void Panel(Paper p, Wispling archer, Outfit outfit, int level, float x, float y, bool right)
    {
        Team team = archer.Team;
        float At(float offset, float width = 0) => right ? x + PanelWidth - offset - width : x + offset;
        CardParts.Card(p, Box(x, y, PanelWidth, PanelHeight, Style.CornerRadius), team.Color);

        var hole = Disc(P(At(58), y + 51), 43);
        p.Hole(team.Color, 4, hole);
        p.Canvas.Save();
        p.Canvas.ClipRect(new(x - 40, y - 60, x + PanelWidth + 40, y + 94));          // hats may extend beyond the card, but beards end at the level
        outfit.Draw(p, P(At(57), y + 56), 54, right ? -1 : 1, isTrainingDummy: archer.IsTrainingDummy);
        p.Canvas.Restore();
        if (level > 0)
        {
            p.Fill(p.Ink, Box(At(35, 46), y + 80, 46, 31, 10));
            p.Text(level.ToString(), At(58), y + 103, 23, p.World.Tone(0), SKTextAlign.Center);
        }

        CardParts.Bar(p, At(healthBar.Left, healthBar.Width), y + healthBar.Top, healthBar.Width, healthBar.Height, 0, team.Color);
        CardParts.Bar(p, At(shieldBar.Left, shieldBar.Width), y + shieldBar.Top, shieldBar.Width, shieldBar.Height, 0, Style.Steel);
        p.Fill(p.Ink, Icons.Outline(Icon.Shield, P(At(127), y + 88), 9));
    }

    /// <summary>
    /// Draws the heart at the outer end of a health bar whose top left corner is at <paramref name="x"/>, <paramref name="y"/>.
    /// </summary>
    public static void Heart(Paper p, float x, float y, bool right, bool isEmpty)
    {
        float middleX = right ? x + healthBar.Width - 18 : x + 18;
        p.Fill(isEmpty ? p.World.Tone(3) : p.Ink, Icons.Outline(Icon.Heart, P(middleX, y + 16), 9));
    }

    /// <summary>
    /// Returns where to draw a health bar's number: its distance from the bar's outer end, in canvas units, and whether it fits on the
    /// filled part of the bar. If not, it goes next to the filled part.
    /// </summary>
    public static (float Offset, bool IsOnStrip) GetNumberPosition(float fraction) =>
        healthBar.Width * fraction > 90 ? (34, true) : (MathF.Max(healthBar.Height, healthBar.Width * fraction) + 6, false);

    /// <summary>Draws the wind indicator with all chevrons switched off.</summary>
    public static void WindStrip(Paper p, float x, float y)
    {
        CardParts.Card(p, Box(x - WindStripWidth / 2, y - WindStripHeight / 2, WindStripWidth, WindStripHeight, WindStripHeight / 2), p.World.Tone(3.4f));
        for (int i = 1; i <= 5; i++) p.Fill(CardParts.GetDisabledColor(p), Chevron(x, y, i, -1), Chevron(x, y, i, 1));
    }

    /// <summary>Returns the outline of a chevron on the wind indicator.</summary>
    /// <param name="x">Horizontal centre of the indicator.</param>
    /// <param name="y">Vertical centre of the indicator.</param>
    /// <param name="number">Position of the chevron, counted outwards from 1.</param>
    /// <param name="side">-1 for the left, 1 for the right.</param>
    public static SKPath Chevron(float x, float y, int number, int side)
    {
        float cx = x + side * (FirstChevronOffset + (number - 1) * ChevronSpacing), s = side * 9;
        return Poly(2, P(cx - s, y - 14), P(cx, y - 14), P(cx + s, y), P(cx, y + 14), P(cx - s, y + 14), P(cx, y));
    }

    /// <summary>Draws the turn timer with an empty ring.</summary>
    public static void TimeDisc(Paper p, float x, float y, SKColor strip)
    {
        CardParts.Card(p, Disc(P(x, y), TimeDiscRadius), strip);
        p.Arc(P(x, y), 40, 9, 1, CardParts.GetDisabledColor(p));
    }

    /// <summary>
    /// Draws the remaining turn time as a ring on the turn timer, in the colour of the team whose turn it is. A fraction of 1 fills the
    /// ring.
    /// </summary>
    public static void TimeRing(Paper p, float x, float y, float fraction, Team turn) => p.Arc(P(x, y), 40, 9, fraction, turn.Color);

    public static void PauseIcon(Paper p, float x, float y) => p.Fill(p.Ink, Box(x + 23, y + 21, 9, 30, 4), Box(x + 40, y + 21, 9, 30, 4));

    /// <summary>Draws a speech bubble.</summary>
    public static void ChatIcon(Paper p, SKPoint middle, SKColor color) =>
        p.Fill(color, Box(middle.X - 23, middle.Y - 19, 46, 34, 12).With(Thorn(middle + P(-6, 12), 18, -17, -7)));

    /// <summary>Draws an arrow in its slot.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="x">Left edge of the slot.</param>
    /// <param name="y">Top edge of the slot when it isn't selected.</param>
    /// <param name="kind">The kind of arrow.</param>
    /// <param name="rarity">Rarity of the arrow, from 0 (normal) to 3 (legendary). It determines the slot's colour.</param>
    /// <param name="isSelected">Whether the slot is selected. Selected slots are drawn higher.</param>
    /// <param name="hasTextStrip">Whether to add a dark strip for text at the bottom. This makes the arrow smaller.</param>
    /// <param name="opacity">Opacity of the arrow, from 0 to 1. Below 1, the slot looks disabled.</param>
    public static void Slot(Paper p, float x, float y, ArrowKind kind, int rarity, bool isSelected, bool hasTextStrip = false, float opacity = 1)
    {
        CardParts.Slot(p, x, y, SlotSize, rarity, isSelected, isDisabled: opacity < 1);
        if (isSelected) y -= SlotRise;
        SKPath hole = Box(x + 7, y + 7, SlotSize - 14, SlotSize - 14, 12);
        if (hasTextStrip) p.Fill(p.Ink, hole.Intersect(Box(x, y + SlotSize - 31, SlotSize, 24)));
        Arrow.Draw(p, P(x + 41, y + (hasTextStrip ? 35 : 43)), hasTextStrip ? 24.5f : 29, 45, kind, false);
        if (opacity < 1) p.Fill(p.World.Tone(6.6f).WithAlpha((byte)(255 * (1 - opacity))), hole);
    }
}
