/*
 * Draws the workshop page for one chosen thing out of a fixed table of sample data. The table
 * entry supplies everything: its picture under the lamp, its tab, its level, its stats and the
 * price of the next level. Drawing runs from back to front, with the room and the thing first,
 * then the tabs, the window and the top bar. Arrows are a special case, recognised by name, and
 * get an extra list of kinds beside the tabs. The window divides its height among the stats, and
 * each row picks its layout from the height it is given.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>
/// The workshop: what can be made better on the left, the chosen thing in the lamp's light, what the next level brings and costs on the
/// right.
/// </summary>
internal static class Workshop
{
    /// <summary>To is null when the next level leaves it as it is.</summary>
    public sealed record Stat(Icon Icon, string Name, string From, string? To = null);

    /// <summary>
    /// Rarity picks the colour of the window's card, and a Strength of 0 hides the strength tag.
    /// Have is compared with the amount of Material to decide whether the upgrade is possible.
    /// </summary>
    public sealed record Thing(
        string Name, Icon Tab, Action<Paper, SKPoint, float> Draw, int Level, int Rarity, int Strength, int Coins, Prize Material, int Have,
        params Stat[] Stats);

    /// <summary>
    /// The position in this array is both the order of the tabs and the index passed to Draw. The
    /// name "Arrows" is also compared in Draw, Tabs and Window, so renaming it there would lose the
    /// special layout. Entries with a single stat spell out new Stat, because a lone new(...) would
    /// be taken for the whole params array.
    /// </summary>
    public static readonly Thing[] Things =
    [
        new(
            "Bow", Icon.Bow, Gear.Bow, 7, 1, 24, 2400, Goods.Material("Yew staves", 1, 50, Icon.Bow), 77,
            new(Icon.Star, "Damage", "148", "163"), new(Icon.Fist, "Force", "62", "64"), new(Icon.Head, "Steady hand", "3.2")),
        new(
            "Arrows", Icon.Star, (p, at, r) => Gear.Arrow(p, at, r, ArrowKind.Ice), 4, 2, 18, 1800,
            Goods.Material("Ice shards", 2, 50, ArrowKind.Ice), 41, new(Icon.Star, "Damage", "52", "58"),
            new(Icon.Clock, "Freezes for", "2 s", "2.5 s"), new(Icon.Next, "Wind", "10")),
        new(
            "Shield", Icon.Shield, Gear.Shield, 5, 1, 12, 1500, Goods.Material("Steel plates", 1, 40, Icon.Shield), 12,
            new Stat(Icon.Shield, "Shield", "60", "72")),
        new(
            "Heart", Icon.Heart, Gear.Heart, 9, 0, 20, 3200, Goods.Material("Red moss", 0, 90, Icon.Heart), 96,
            new Stat(Icon.Heart, "Health", "250", "274")),
        new(
            "Force", Icon.Fist, Gear.Fist, 3, 1, 9, 700, Goods.Material("Iron rings", 1, 20, Icon.Fist), 20,
            new Stat(Icon.Fist, "Pull", "12", "13")),
        new(
            "Flag", Icon.Flag, Gear.Flag, 2, 2, 0, 400, Goods.Material("Banner silk", 2, 10, Icon.Flag), 3,
            new Stat(Icon.Star, "More experience", "15 %", "18 %")),
        new(
            "Quiver", Icon.Quiver, Gear.Quiver, 6, 1, 10, 2000, Goods.Material("Straps", 1, 45, Icon.Quiver), 50,
            new(Icon.Quiver, "Places", "4", "5"), new(Icon.Star, "Normal arrows", "12"), new(Icon.Star, "Rare arrows", "6", "7"),
            new(Icon.Star, "Epic arrows", "2")),
    ];

    public static void Draw(Paper p, int chosen)
    {
        Thing thing = Things[chosen];
        bool arrows = thing.Name == "Arrows";
        // The list of arrows takes up the space from 190 to 478, so the lamp and the thing under
        // it move right to make room.
        SKPoint lamp = P(arrows ? 900 : 730, 590);
        Rooms.Workshop(p, lamp);
        thing.Draw(p, lamp - P(0, 20), 250);
        Tabs(p, chosen);
        // Index 2 is the ice arrow in Arrows. It has to agree with the picture in Things and with
        // the title in Window, which are both set to ice as well.
        if (arrows)
            List(p, 2);
        Window(p, thing);
        Parts.TopBar(p, "Workshop", Cast.Purse);
    }

    private static void Tabs(Paper p, int chosen)
    {
        const float size = 116, step = 128;
        for (int i = 0; i < Things.Length; i++)
        {
            Thing t = Things[i];
            // Having exactly the required amount is enough: Force with 20 of 20 passes, Arrows
            // with 41 of 50 does not.
            bool here = i == chosen, can = t.Have >= t.Material.Amount;
            float x = Style.Side + (here ? 14 : 0), y = 136 + i * step;
            var card = Box(x, y, size, size, Style.Round);
            Parts.Card(p, card, here ? Style.Gold : p.World.Tone(4), here ? 10 : 6, here ? null : p.World.Tone(1.2f));
            if (t.Name == "Arrows")
                Arrow.Draw(p, P(x + size / 2, y + size / 2), 42, 45, ArrowKind.Plain, true);
            else
                Icons.Draw(p, t.Tab, P(x + size / 2, y + size / 2), 36);
            // A dot marks the other tabs whose material suffices. The chosen tab goes without, as
            // the window already shows this for it.
            if (can && !here)
                p.Fill(Style.Gold, Disc(P(x + size - 8, y + 8), 13));
        }
    }

    /// <summary>
    /// List fills its slots in this order, two to a row. Level 0 means that the player does not
    /// have the kind yet, and those entries come last.
    /// </summary>
    private static readonly (ArrowKind Kind, int Rarity, int Level)[] Arrows =
    [
        (ArrowKind.Plain, 0, 9), (ArrowKind.Fire, 1, 6), (ArrowKind.Ice, 2, 4), (ArrowKind.Cluster, 1, 5), (ArrowKind.Bomb, 2, 3),
            (ArrowKind.Tesla, 3, 1), (ArrowKind.Shard, 1, 2),
        (ArrowKind.Sword, 2, 0), (ArrowKind.Acid, 1, 0), (ArrowKind.Arc, 2, 0), (ArrowKind.Laser, 3, 0), (ArrowKind.Vampire, 2, 0),
            (ArrowKind.Dispel, 2, 0), (ArrowKind.Ghost, 3, 0),
    ];

    /// <summary>All kinds of arrows, those of the player first.</summary>
    private static void List(Paper p, int chosen)
    {
        const float x = 196, y = 136, size = 124, step = 140, high = 190;
        var shelf = Box(x - 6, y - 6, 2 * step + 8, 1100, 26);
        p.Fill(p.World.Tone(7.4f).WithAlpha(215), shelf);
        for (int i = 0; i < Arrows.Length; i++)
        {
            var (kind, rarity, level) = Arrows[i];
            // The remainder gives the column and the whole division gives the row. For i = 5 that
            // is column 1 and row 2, so the slot starts at 342, 528.
            float sx = x + 6 + i % 2 * step, sy = y + 12 + i / 2 * high;
            Parts.Slot(p, sx, sy, size, rarity, i == chosen);
            float up = i == chosen ? 16 : 0;
            Arrow.Draw(p, P(sx + size / 2, sy + size / 2 - up), 42, 45, kind, false);
            // The veil is painted over the arrow and is partly transparent, so a locked kind still
            // shows through beneath the lock. It gets no level text.
            if (level == 0)
            {
                p.Fill(p.World.Tone(6.6f).WithAlpha(170), Box(sx + 7, sy + 7, size - 14, size - 14, 12));
                Icons.Draw(p, Icon.Lock, P(sx + size / 2, sy + size / 2), 24);
            }
            else
                p.Text(
                    $"Level {level}", sx + size / 2, sy + size + 34, 23, p.World.Tone(i == chosen ? 0 : 2), SKTextAlign.Center,
                    i == chosen);
        }
    }

    private static void Window(Paper p, Thing t)
    {
        const float x = 1250, y = 136, w = Style.W - Style.Side - x, h = 900, left = x + 32, room = w - 64;
        var card = Box(x, y, w, h, 28);
        Parts.Card(p, card, Rarity.Colors[t.Rarity], 8);
        string name = t.Name == "Arrows" ? "Ice arrow" : t.Name;
        p.Text(name, left, y + 68, 40, p.Ink);
        p.Text($"Level {t.Level}", left, y + 112, 28, p.World.Tone(5.6f));
        if (t.Strength > 0)
            Parts.Tagged(p, Icon.Strength, $"+{t.Strength}", x + w - 32, y + 68, 40, p.Ink, SKTextAlign.Right);

        // The button and the cost are placed from the bottom edge upwards, at 908 and 750, and the
        // stats share what remains between them and the heading.
        const float foot = y + h - 32 - 96, cost = foot - 158;
        // Each stat gets an equal part of 440, less the gap of 12 that the loop adds back. Four
        // stats get 98 each, three about 135 and two 208, while a single one is capped at 400.
        float line = y + 144, high = Math.Min(400, (cost - 30 - line) / t.Stats.Length - 12);
        foreach (Stat stat in t.Stats)
        {
            Row(p, stat, left, line, room, high);
            line += high + 12;
        }

        // One result sets the colour of the count and the state of the button, so the two cannot
        // disagree.
        bool enough = t.Have >= t.Material.Amount;
        t.Material.Draw(p, P(left + 54, cost + 62), 66);
        p.Text(t.Material.Name, left + 134, cost + 44, Letters.Fit(t.Material.Name, 28, room - 134), p.Ink);
        Parts.Count(
            p, left + 134, cost + 64, room - 134, 46, t.Have, t.Material.Amount,
            enough ? Style.Gold : Rarity.Worlds[t.Material.Rank].Tone(3));
        Parts.Button(p, left, foot, room, 96, "Upgrade", enough ? ControlState.Rest : ControlState.Off, enough, price: (Icon.Coin, t.Coins));
    }

    /// <summary>From, to: the new number is the largest thing in the row. A stat that is alone has the whole place.</summary>
    private static void Row(Paper p, Stat s, float x, float y, float w, float h)
    {
        var strip = Box(x, y, w, h, 16);
        p.Fill(p.World.Tone(0.55f), strip);
        // Only a single stat gets a height above 250, since two already shrink to 208. Changing
        // the heights in Window can therefore switch this layout.
        bool alone = h > 250;
        float size = alone ? 66 : 40, small = alone ? 40 : 28, line = alone ? y + h * 0.66f : y + h / 2 + size * 0.36f;
        if (alone)
            Parts.Tagged(p, s.Icon, s.Name, x + w / 2, y + h * 0.3f, 28, p.World.Tone(6), SKTextAlign.Center, flat: true);
        else
        {
            Icons.Flat(p, s.Icon, P(x + 40, y + h / 2), 20, p.World.Tone(6));
            p.Text(s.Name, x + 76, y + h / 2 + 10, Letters.Fit(s.Name, 28, 230, false), p.Ink, heavy: false);
        }
        // The texts are placed from right to left, so only the right edge is needed. A lone row
        // centres the whole group: with w = 500 and all = 200 the edge is at x + 350, which leaves
        // 150 on both sides.
        float arrow = size * (alone ? 0.9f : 1.4f),
            all = s.To is null ? 0 : Letters.Width(s.From, small) + arrow + Letters.Width(s.To, size),
            right = alone ? x + (w + all) / 2 : x + w - 24;
        // Without a new value there is nothing to measure or point at, so the old one stands alone
        // at the right edge.
        if (s.To is null)
        {
            p.Text(s.From, right, line, small, p.World.Tone(6), SKTextAlign.Right);
            return;
        }
        p.Text(s.To, right, line, size, p.Ink, SKTextAlign.Right);
        // This moves to the middle of the space kept for the arrow. The other half is taken off
        // below, where the old value ends.
        right -= Letters.Width(s.To, size) + arrow / 2;
        Icons.Flat(p, Icon.Next, P(right, line - size * 0.35f), size * (alone ? 0.24f : 0.36f), Style.GoldDark);
        p.Text(s.From, right - arrow / 2, line, small, p.World.Tone(5.4f), SKTextAlign.Right);
    }
}
