using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What shows how much there is of something, and how rare it is.</summary>
public sealed partial class PaperControls
{
    /// <summary>Marks on a lit slot lie in its lower left corner: all heads look to the right.</summary>
    public const float CornerMark = 36;

    private const float SlotEdge = 7;

    /// <summary>A strip of coloured paper pulled through a slot. Its rectangle is that of the slot: <c>bar.Rect.Parent</c>.</summary>
    public PaperBar Bar(RectTransform parent, SKColor? strip = null, float part = 0, bool fromRight = false)
    {
        var slot = BarSlot(parent, "Bar");
        slot.Rect.SizeDelta = new(240, 32);
        var bar = new SceneObject("Strip", slot.Rect).Add(new PaperBar(world) { Strip = strip ?? Style.Gold, Part = part, FromRight = fromRight });
        bar.Rect.Stretch();
        return bar;
    }

    /// <summary>An icon and a text or number in one line, as wide as they are together.</summary>
    /// <param name="flat">The icon has the colour of the text, as signs always have.</param>
    /// <returns>The text, which may change.</returns>
    public Label Tagged(RectTransform parent, Icon icon, string text, float size = 28, SKColor? color = null, bool flat = false)
    {
        var line = new SceneObject($"{icon}", parent);
        line.Add(new HorizontalLayout { Spacing = size * 0.28f, Alignment = new(0.5f) });
        line.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        Icon(line.Rect, icon, flat || Icons.IsSign(icon) ? color ?? world.Ink : null).Rect.SizeDelta = new(size);
        var label = Text(line.Rect, text, size, color);
        label.Wraps = false;
        return label;
    }

    /// <summary>A number that hangs on the upper right corner of something.</summary>
    /// <param name="news">Something waits to be taken: gold instead of ink.</param>
    public PaperBadge Badge(RectTransform parent, string text = "", bool news = false)
    {
        var badge = Paint(parent, "Badge", news ? News : Note, ("badge", news), overhang: 20);
        badge.Object.Add(new LayoutElement { IsIgnored = true });
        badge.Object.Add(new HorizontalLayout { Padding = news ? new(10, 2, 10, 3) : new(12, 3, 12, 5), Alignment = new(0.5f) });
        badge.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        badge.Rect.Anchor(1, 1).AnchoredPosition = news ? new(-4, -4) : default;
        var label = Text(badge.Rect, text, news ? 23 : 28, news ? world.Ink : world.Tone(0), align: SKTextAlign.Center);
        (label.Wraps, label.MinFontSize) = (false, 0);
        var made = badge.Object.Add(new PaperBadge(label));
        badge.Object.SetActive(text != "");
        return made;

        static void Note(Paper p, Vector2 size) => p.Fill(p.Ink, Box(0, 0, size.X, size.Y, size.Y / 3));
        static void News(Paper p, Vector2 size) => CardParts.Card(p, Box(0, 0, size.X, size.Y, size.Y / 2), Style.GoldDark, 3, Style.Gold);
    }

    /// <summary>As many dots as a thing is rare, from the left.</summary>
    public Painting Dots(RectTransform parent, int rarity, float radius = 8)
    {
        var dots = Paint(parent, "Dots", (p, s) => CardParts.Dots(p, radius, s.Y / 2, radius, rarity), ("dots", rarity, radius), overhang: 0);
        dots.Rect.SizeDelta = new(radius * (2 + 3 * rarity), radius * 2);
        return dots;
    }

    /// <summary>A frame of card round a hole, 124 by 124, for one thing of a rarity.</summary>
    /// <param name="lit">See <see cref="PaperSlot.IsLit"/>.</param>
    public PaperSlot Slot(RectTransform parent, int rarity = 0, bool lit = false)
    {
        var slot = new PaperSlot { Rarity = rarity, IsLit = lit };
        var place = new SceneObject("Slot", parent);
        place.Rect.SizeDelta = new(124);
        place.Add<HitArea>();
        var card = Paint(place.Rect, "Card", () => (slot.Rarity, slot.IsChosen, slot.IsLocked, lit ? slot.HasWideLight ? 0.56f : 0.35f : 0), Frame, "slot", overhang: 30);
        slot.Card = card.Rect.Stretch();
        slot.Inside = new SceneObject("Inside", card.Rect).Rect.Stretch(SlotEdge, SlotEdge, SlotEdge, SlotEdge);
        if (!lit) Paint(card.Rect, "Dots", () => slot.Rarity, static (p, _, rarity) => CardParts.Dots(p, 17, 17, 3, rarity), "slot dots").Rect.Stretch();
        slot.Lock = Paint(card.Rect, "Lock", lit ? CornerLock : Lock, ("slot lock", lit), overhang: 0).Rect.Stretch(SlotEdge, SlotEdge, SlotEdge, SlotEdge);
        slot.Lock.Object.SetActive(false);
        place.Add(new DimWhileLocked(slot, () => slot.IsChosen));
        return place.Add(slot);

        static void Frame(Paper p, Vector2 size, (int Rarity, bool IsChosen, bool IsLocked, float Light) slot)
        {
            bool isPale = slot is { Light: > 0, IsLocked: true };
            CardParts.Card(p, Box(0, 0, size.X, size.Y, 18), isPale ? p.World.Tone(3.4f) : Rarity.Colors[slot.Rarity], slot.IsChosen ? 10 : 7);
            var hole = Box(SlotEdge, SlotEdge, size.X - 2 * SlotEdge, size.Y - 2 * SlotEdge, 12);
            if (isPale) p.Hole(p.World.Tone(1.3f), 4, hole);
            else if (slot.Light > 0) Halo.Draw(p, hole, P(size.X / 2, size.Y * 0.54f), size.Y * slot.Light, slot.Rarity);
            else p.Hole(p.World.Tone(6.6f), 4, hole);
        }

        // What the player is to wish for stays in sight.
        static void CornerLock(Paper p, Vector2 size)
        {
            var corner = P(CornerMark / 2, size.Y - CornerMark / 2);
            p.Fill(p.Ink, Disc(corner, CornerMark / 2));
            Icons.Draw(p, Look.Icon.Lock, corner, CornerMark * 0.3f);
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
