using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

// Bars, badges and slots, which show amounts and rarities.
public sealed partial class PaperControls
{
    /// <summary>
    /// Diameter of the small round icons in a slot's corners, in canvas units. At this size, an icon in the bottom left corner doesn't hide
    /// an archer's face.
    /// </summary>
    public const float CornerMarkSize = 36;

    /// <summary>Thickness of a slot's frame, in canvas units.</summary>
    private const float SlotFrameWidth = 7;

    /// <summary>Creates a progress bar. To move or resize the bar, use its parent: <c>bar.Rect.Parent</c>.</summary>
    public PaperBar Bar(RectTransform parent, SKColor? strip = null, float fraction = 0, bool fromRight = false)
    {
        var slot = BarSlot(parent, "Bar");
        slot.Rect.SizeDelta = new(240, 32);
        var bar = new SceneObject("Strip", slot.Rect).Add(new PaperBar(world) { StripColor = strip ?? Style.Gold, Fraction = fraction, FromRight = fromRight });
        bar.Rect.Stretch();
        return bar;
    }

    /// <summary>Creates an icon with text or a number next to it.</summary>
    /// <param name="parent">Parent of the row that holds the icon and the label.</param>
    /// <param name="icon">The icon. Symbols such as a tick always have the colour of the text.</param>
    /// <param name="text">The text or number.</param>
    /// <param name="size">Font size, which is also the size of the icon.</param>
    /// <param name="color">Text colour, or null for the ink colour.</param>
    /// <param name="flat">Whether to draw the icon in the text colour instead of its own colours.</param>
    /// <returns>The label. Use it to change the text later.</returns>
    public Label IconLabel(RectTransform parent, Icon icon, string text, float size = 28, SKColor? color = null, bool flat = false)
    {
        var line = new SceneObject($"{icon}", parent);
        line.Add(new HorizontalLayout { Spacing = size * 0.28f, Alignment = new(0.5f) });
        line.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        Icon(line.Rect, icon, flat || Icons.IsSymbol(icon) ? color ?? world.Ink : null).Rect.SizeDelta = new(size);
        var label = Text(line.Rect, text, size, color);
        label.Wraps = false;
        return label;
    }

    /// <summary>Creates a badge on the top right corner of a control.</summary>
    /// <param name="parent">The control.</param>
    /// <param name="text">Text of the badge. The badge is hidden while this is empty.</param>
    /// <param name="isHighlighted">Whether the badge is gold instead of dark. Use gold for something new or something to collect.</param>
    public PaperBadge Badge(RectTransform parent, string text = "", bool isHighlighted = false)
    {
        var badge = Paint(parent, "Badge", isHighlighted ? News : Note, ("badge", isHighlighted), overhang: 20);
        badge.Object.Add(new LayoutElement { IsIgnored = true });
        badge.Object.Add(new HorizontalLayout { Padding = isHighlighted ? new(10, 2, 10, 3) : new(12, 3, 12, 5), Alignment = new(0.5f) });
        badge.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        badge.Rect.Anchor(1, 1).AnchoredPosition = isHighlighted ? new(-4, -4) : default;

        var (fontSize, color) = isHighlighted ? (23, world.Ink) : (28, world.Tone(0));
        var label = Text(badge.Rect, text, fontSize, color, align: SKTextAlign.Center);
        label.Wraps = false;
        label.MinFontSize = 0;
        var made = badge.Object.Add(new PaperBadge(label));
        badge.Object.SetActive(text != "");
        return made;

        static void Note(Paper p, Vector2 size) => p.Fill(p.Ink, Box(0, 0, size.X, size.Y, size.Y / 3));
        static void News(Paper p, Vector2 size) => CardParts.Card(p, Box(0, 0, size.X, size.Y, size.Y / 2), Style.GoldDark, 3, Style.Gold);
    }

    /// <summary>
    /// Creates a badge for an arrow's level on the top edge of its slot. Unlike other badges, it never reaches the next slot, even with two
    /// digits.
    /// </summary>
    public PaperBadge LevelBadge(RectTransform slot)
    {
        var badge = Badge(slot);
        badge.Object.Rect.Pivot = new(1, 0.5f);
        badge.Object.Rect.AnchoredPosition = new(8, 4);
        return badge;
    }

    /// <summary>Creates a row of dots that shows a rarity, from one dot (normal) to four (legendary).</summary>
    public Painting Dots(RectTransform parent, int rarity, float radius = 8)
    {
        var dots = Paint(parent, "Dots", (p, s) => CardParts.Dots(p, radius, s.Y / 2, radius, rarity), ("dots", rarity, radius), overhang: 0);
        dots.Rect.SizeDelta = new(radius * (2 + 3 * rarity), radius * 2);
        return dots;
    }

    /// <summary>Creates a slot that shows an item's image, 124 by 124 canvas units.</summary>
    /// <param name="parent">Parent of the slot.</param>
    /// <param name="rarity">Rarity of the item, from 0 (normal) to 3 (legendary).</param>
    /// <param name="lit">
    /// Whether to show the rarity as light behind the item instead of dots. Use light for dark images, such as archers' heads.
    /// </param>
    public PaperSlot Slot(RectTransform parent, int rarity = 0, bool lit = false)
    {
        var slot = new PaperSlot { Rarity = rarity, IsLit = lit };
        var root = new SceneObject("Slot", parent);
        root.Rect.SizeDelta = new(124);
        root.Add<HitArea>();

        var card = Paint(root.Rect, "Card", () => (slot.Rarity, slot.IsChosen, slot.IsLocked, GetLightRadius()), Frame, "slot", overhang: 30);
        slot.Card = card.Rect.Stretch();
        slot.Inside = new SceneObject("Inside", card.Rect).Rect.Stretch(SlotFrameWidth, SlotFrameWidth, SlotFrameWidth, SlotFrameWidth);
        if (!lit)
        {
            var dots = Paint(card.Rect, "Dots", () => slot.Rarity, static (p, _, rarity) => CardParts.Dots(p, 17, 17, 3, rarity), "slot dots");
            dots.Rect.Stretch();
        }

        var lockCover = Paint(card.Rect, "Lock", lit ? CornerLock : Lock, ("slot lock", lit), overhang: 0);
        slot.Lock = lockCover.Rect.Stretch(SlotFrameWidth, SlotFrameWidth, SlotFrameWidth, SlotFrameWidth);
        slot.Lock.Object.SetActive(false);
        root.Add(new DimWhileLocked(slot, () => slot.IsChosen));
        return root.Add(slot);

        // Radius of the innermost light, as a fraction of the slot's height.
        float GetLightRadius()
        {
            if (!lit) return 0;
            return slot.HasWideLight ? 0.56f : 0.35f;
        }

        static void Frame(Paper p, Vector2 size, (int Rarity, bool IsChosen, bool IsLocked, float Light) slot)
        {
            bool isPale = slot is { Light: > 0, IsLocked: true };
            var frameColor = isPale ? p.World.Tone(3.4f) : Rarity.Colors[slot.Rarity];
            CardParts.Card(p, Box(0, 0, size.X, size.Y, 18), frameColor, slot.IsChosen ? 10 : 7);
            var hole = Box(SlotFrameWidth, SlotFrameWidth, size.X - 2 * SlotFrameWidth, size.Y - 2 * SlotFrameWidth, 12);
            if (isPale) p.Hole(p.World.Tone(1.3f), 4, hole);
            else if (slot.Light > 0)
            {
                Halo.Draw(p, hole, P(size.X / 2, size.Y * 0.54f), size.Y * slot.Light, slot.Rarity);
            }
            else p.Hole(p.World.Tone(6.6f), 4, hole);
        }

        // Covers only a corner, to keep the prize visible.
        static void CornerLock(Paper p, Vector2 size)
        {
            var corner = P(CornerMarkSize / 2, size.Y - CornerMarkSize / 2);
            p.Fill(p.Ink, Disc(corner, CornerMarkSize / 2));
            Icons.Draw(p, Look.Icon.Lock, corner, CornerMarkSize * 0.3f);
        }

        static void Lock(Paper p, Vector2 size)
        {
            p.Fill(p.World.Tone(6.6f).WithAlpha(170), Box(0, 0, size.X, size.Y, 12));
            Icons.Draw(p, Look.Icon.Lock, P(size.X / 2, size.Y / 2), size.Y * 0.22f);
        }
    }

    private Painting BarSlot(RectTransform parent, string name) =>
        Paint(parent, name, (p, s) => p.Hole(p.World.Tone(7), 4, Box(0, 0, s.X, s.Y, s.Y / 2)), "bar", overhang: 4);
}
