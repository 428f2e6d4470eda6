using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// Reference sheets of the icons, and of page parts such as slots and progress bars in all their states. Interactive buttons and switches
/// are in the gallery entry "widgets".
/// </summary>
internal static class PartSheets
{
    public static IEnumerable<Entry> Entries =>
    [
        new("parts", PaperWorld.Camp, All),
        new("icons", PaperWorld.Camp, Signs),
    ];

    private static void Head(Paper p, string text, float x, float y) => p.Text(text, x, y, 28, p.World.Tone(0));
    private static void Note(Paper p, string text, float x, float y) => p.Text(text, x, y, 20, p.World.Tone(2), heavy: false);

    private static void Ground(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(7));
        p.Grain();
    }

    public static void All(Paper p)
    {
        Ground(p);
        Head(p, "Gift slot", 60, 70);
        Note(p, "empty, waits, is being opened, ready", 60, 100);
        for (int i = 0; i < 4; i++)
        {
            var state = (GiftState)i;
            string label = state switch { GiftState.Ready => "Open", GiftState.Opening => "1:42:08", GiftState.Locked => "3 h", _ => "" };
            MenuParts.GiftSlot(p, 60 + i * 144, 124, 132, state, i == 3 ? 3 : i, label, 0.4f);
        }
        Head(p, "Gifts by rarity", 760, 70);
        Note(p, "shut, and on its way open", 760, 100);
        for (int i = 0; i < 4; i++)
        {
            Gift.Draw(p, P(800 + i * 116, 190), 42, i, i * 0.3f);
        }

        Head(p, "Bars", 60, 350);
        float[] parts = [0, 0.03f, 0.3f, 0.62f, 1];
        for (int i = 0; i < parts.Length; i++)
        {
            float top = 386 + i * 74;
            CardParts.Bar(p, 60, top, 220, 32, parts[i], Team.You.Color);
            CardParts.Bar(p, 304, top, 220, 32, parts[i], Team.Rival.Color, fromRight: true);
            CardParts.Count(p, 548, top - 6, 242, 44, (int)(parts[i] * 50), 50, parts[i] < 1 ? Rarity.Colors[1] : Style.Gold);
        }

        Head(p, "Slots, by rarity, then chosen", 880, 350);
        for (int i = 0; i < 8; i++)
        {
            CardParts.Slot(p, 880 + i * 126, 400, 108, i % 4, chosen: i > 3);
            Icons.Draw(p, Icon.Bow, P(934 + i * 126, i > 3 ? 438 : 454), 30);
        }

        Head(p, "Marks", 880, 590);
        CardParts.Badge(p, P(914, 650), "7");
        CardParts.Badge(p, P(1010, 650), "× 120");
        CardParts.Tick(p, P(1130, 650), 30);
        for (int i = 0; i < 4; i++)
            CardParts.Dots(p, 1220 + i * 140, 650, 9, i);
        CardParts.Tagged(p, Icon.Coin, Letters.Number(24150), 880, 744, 40, p.World.Tone(0));
        CardParts.Tagged(p, Icon.Clock, "2:14:09", 1150, 744, 28, p.World.Tone(1));
    }

    public static void Signs(Paper p)
    {
        Ground(p);
        var all = Enum.GetValues<Icon>();
        for (int i = 0; i < all.Length; i++)
        {
            SKPoint at = P(100 + i % 11 * 172, 90 + i / 11 * 212);
            Icons.Draw(p, all[i], at, 50);
            Icons.Draw(p, all[i], at + P(-44, 88), 13);
            p.Text(all[i].ToString(), at.X - 24, at.Y + 95, 20, p.World.Tone(1));
        }
    }
}
