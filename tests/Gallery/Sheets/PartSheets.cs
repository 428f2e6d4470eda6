using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// Reference sheets of the icons, and of UI elements such as slots and progress bars in all their states. For interactive buttons and
/// switches, see the gallery entry "widgets".
/// </summary>
internal static class PartSheets
{
    public static IEnumerable<Entry> Entries =>
    [
        new("parts", PaperWorld.Camp, DrawParts),
        new("icons", PaperWorld.Camp, DrawIcons),
    ];

    private static void DrawHeading(Paper p, string text, float x, float y) => p.Text(text, x, y, 28, p.World.Tone(0));
    private static void DrawNote(Paper p, string text, float x, float y) => p.Text(text, x, y, 20, p.World.Tone(2), heavy: false);

    private static void DrawBackground(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(7));
        p.Grain();
    }

    public static void DrawParts(Paper p)
    {
        DrawBackground(p);
        DrawHeading(p, "Gift slot", 60, 70);
        DrawNote(p, "empty, waits, is being opened, ready", 60, 100);
        for (int i = 0; i < 4; i++)
        {
            var state = (GiftState)i;
            string label = state switch { GiftState.Ready => "Open", GiftState.Opening => "1:42:08", GiftState.Locked => "3 h", _ => "" };
            MenuParts.GiftSlot(p, 60 + i * 144, 124, 132, state, i == 3 ? 3 : i, label, 0.4f);
        }
        DrawHeading(p, "Gifts by rarity", 760, 70);
        DrawNote(p, "shut, and on its way open", 760, 100);
        for (int i = 0; i < 4; i++)
        {
            Gift.Draw(p, P(800 + i * 116, 190), 42, i, i * 0.3f);
        }

        DrawHeading(p, "Bars", 60, 350);
        float[] fractions = [0, 0.03f, 0.3f, 0.62f, 1];
        for (int i = 0; i < fractions.Length; i++)
        {
            float top = 386 + i * 74;
            CardParts.Bar(p, 60, top, 220, 32, fractions[i], Team.You.Color);
            CardParts.Bar(p, 304, top, 220, 32, fractions[i], Team.Rival.Color, fromRight: true);
            CardParts.CountBar(p, 548, top - 6, 242, 44, (int)(fractions[i] * 50), 50, fractions[i] < 1 ? Rarity.Colors[1] : Style.Gold);
        }

        DrawHeading(p, "Slots, by rarity, then chosen", 880, 350);
        for (int i = 0; i < 8; i++)
        {
            CardParts.Slot(p, 880 + i * 126, 400, 108, i % 4, isChosen: i > 3);
            Icons.Draw(p, Icon.Bow, P(934 + i * 126, i > 3 ? 438 : 454), 30);
        }

        DrawHeading(p, "Marks", 880, 590);
        CardParts.Badge(p, P(914, 650), "7");
        CardParts.Badge(p, P(1010, 650), "× 120");
        CardParts.Tick(p, P(1130, 650), 30);
        for (int i = 0; i < 4; i++)
            CardParts.Dots(p, 1220 + i * 140, 650, 9, i);
        CardParts.IconAndText(p, Icon.Coin, Letters.FormatNumber(24150), 880, 744, 40, p.World.Tone(0));
        CardParts.IconAndText(p, Icon.Clock, "2:14:09", 1150, 744, 28, p.World.Tone(1));
    }

    public static void DrawIcons(Paper p)
    {
        DrawBackground(p);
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
