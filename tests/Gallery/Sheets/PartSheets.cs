using Kelthorn.Engine;
using Kelthorn.Gallery.Studies;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Sheets for whoever builds menus: the parts in all their states, the icons.</summary>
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
        Head(p, "Door: another page", 60, 70);
        Note(p, "rest, hover, pressed, not open yet", 60, 100);
        for (int i = 0; i < 4; i++)
            MenuParts.Door(p, 120 + i * 150, 124, Icon.Shop, "Shop", i == 0 ? 2 : 0, (ControlState)i);
        Head(p, "Gift slot", 760, 70);
        Note(p, "empty, waits, is being opened, ready", 760, 100);
        for (int i = 0; i < 4; i++)
            MenuParts.GiftSlot(
                p, 760 + i * 144, 124, 132, (GiftState)i, i == 3 ? 3 : i,
                ((GiftState)i) switch { GiftState.Ready => "Open", GiftState.Opening => "1:42:08", GiftState.Locked => "3 h", _ => "" },
                0.4f);
        Head(p, "Gifts by rarity", 1420, 70);
        Note(p, "shut, and on its way open", 1420, 100);
        for (int i = 0; i < 4; i++)
        {
            Gift.Draw(p, P(1460 + i * 116, 190), 42, i, i * 0.3f);
        }

        Head(p, "Plate", 60, 350);
        MenuParts.Plate(p, 60, 376, "Marrow", 12, 1240, 0.62f, Team.You);
        Head(p, "Purse", 450, 350);
        Note(p, "each is a button to the shop; dust and tokens only where they are spent", 560, 350);
        p.Canvas.Save();
        p.Canvas.Translate(0, 346);
        Parts.Purse(p, [(Icon.Token, 12), .. Cast.FullPurse], right: 1278);
        p.Canvas.Restore();
        Head(p, "Tip", 1420, 350);
        Parts.Tip(p, P(1640, 540), "Strength", "Bow, arrows and heart in one.");

        Head(p, "Buttons", 60, 590);
        Note(p, "a pale card is a choice; gold is the next step, once a page", 190, 590);
        for (int i = 0; i < 4; i++)
            Parts.Button(p, 60 + i * 232, 616, 212, 72, "Again", (ControlState)i);
        for (int i = 0; i < 4; i++)
            Parts.Button(p, 60 + i * 92, 720, new[] { Icon.Back, Icon.Gear, Icon.Cross, Icon.Next }[i], (ControlState)i);
        p.Canvas.Save();
        p.Canvas.Translate(0, -224);
        MenuParts.Season(p, "The Long Frost", 11, 0.4f, 12);
        MenuParts.Next(p, "Play");
        p.Canvas.Restore();
        Note(p, "Season and next step", 1452, 580);

        var card = Box(60, 850, 900, 170, Style.Round);
        Parts.Card(p, card, p.World.Tone(3.4f));
        Parts.Switch(p, 100, 900, true);
        Parts.Switch(p, 256, 900, false);
        Parts.Choice(p, 424, 896, 300, 1, "30", "60");
        p.Text("on a card: switch, choice", 100, 884, 20, p.Ink, heavy: false);
        Parts.Tagged(p, Icon.Coin, "+180", 840, 948, 40, p.Ink, SKTextAlign.Center);
        Head(p, "Bars", 1020, 880);
        Parts.Bar(p, 1020, 904, 380, 32, 0.62f, Style.Gold);
        Parts.Strip(p, 1020, 904, 380, 32, 0.38f, Style.GoldDark);
        Note(p, "32 high: had, and gained", 1020, 964);
        Parts.Bar(p, 1020, 984, 380, 18, 0.4f, Style.Gold);
        Note(p, "18 high: season", 1020, 1030);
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
