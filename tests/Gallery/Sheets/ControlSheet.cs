using Kelthorn.Engine;
using Kelthorn.Gallery.Studies;
using Kelthorn.Look;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Cards, buttons and bars in every state that they can be in.</summary>
internal static class ControlSheet
{
    private static readonly ControlState[] states = Enum.GetValues<ControlState>();

    public static IEnumerable<Entry> Entries => [new("controls", PaperWorld.Camp, Draw)];

    private static void Draw(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(7));
        p.Grain();
        Buttons(p, 60, 60);
        Bars(p, 1130, 60);
        Slots(p, 60, 580);
        Cards(p, 1130, 580);
    }

    private static void Head(Paper p, string text, float x, float y) => p.Text(text, x, y, 28, p.World.Tone(0));

    /// <summary>A column for each state, a row for each kind.</summary>
    private static void Buttons(Paper p, float x, float y)
    {
        Head(p, "Buttons", x, y);
        for (int i = 0; i < states.Length; i++)
        {
            float left = x + i * 258;
            p.Text(states[i].ToString(), left, y + 34, 20, p.World.Tone(2), heavy: false);
            Parts.Button(p, left, y + 50, 238, 72, "Choose", states[i]);
            Parts.Button(p, left, y + 148, 238, 96, "Go on", states[i], gold: true);
            Parts.Button(p, left, y + 270, 238, 72, "Buy", states[i], price: (Icon.Gem, 120));
            Parts.Button(p, left, y + 368, Icon.Gear, states[i]);
            Parts.Button(p, left + 92, y + 368, 146, 72, "4:10", states[i], icon: Icon.Clock);
        }
    }

    private static void Bars(Paper p, float x, float y)
    {
        Head(p, "Bars", x, y);
        float[] parts = [0, 0.03f, 0.3f, 0.62f, 1];
        for (int i = 0; i < parts.Length; i++)
        {
            float top = y + 50 + i * 74;
            Parts.Bar(p, x, top, 220, 32, parts[i], Team.You.Color);
            Parts.Bar(p, x + 244, top, 220, 32, parts[i], Team.Rival.Color, fromRight: true);
            Parts.Count(p, x + 488, top - 6, 242, 44, (int)(parts[i] * 50), 50, parts[i] < 1 ? Rarity.Colors[1] : Style.Gold);
        }
        Parts.Switch(p, x, y + 420, true);
        Parts.Switch(p, x + 150, y + 420, false);
        Parts.Choice(p, x + 488, y + 416, 242, 0, "30", "60");
    }

    private static void Slots(Paper p, float x, float y)
    {
        Head(p, "Slots, by rarity, then chosen", x, y);
        for (int i = 0; i < 8; i++)
        {
            Parts.Slot(p, x + i * 126, y + 50, 108, i % 4, chosen: i > 3);
            Icons.Draw(p, Icon.Bow, P(x + i * 126 + 54, y + (i > 3 ? 88 : 104)), 30);
        }
        Head(p, "Marks", x, y + 240);
        Parts.Badge(p, P(x + 34, y + 300), "7");
        Parts.Badge(p, P(x + 130, y + 300), "× 120");
        Parts.News(p, P(x + 240, y + 300), 3);
        Parts.Tick(p, P(x + 320, y + 300), 30);
        for (int i = 0; i < 4; i++)
            Parts.Dots(p, x + 400 + i * 140, y + 300, 9, i);
        Parts.Tagged(p, Icon.Coin, Letters.Number(24150), x, y + 400, 40, p.World.Tone(0));
        Parts.Tagged(p, Icon.Clock, "2:14:09", x + 270, y + 400, 28, p.World.Tone(1));
    }

    private static void Cards(Paper p, float x, float y)
    {
        Head(p, "Cards: back, turning, new, with a bar, had already", x, y);
        PrizeCard.Face[] faces =
        [
            new(Goods.Worn("Ram horns", "OverheadHorns")), new(Goods.Worn("King's crown", "HatKingCrown")),
            new(Goods.Arrow("Spark arrow", 2, ArrowKind.Tesla)), new(Goods.Material("Ice shards", 1, 24, ArrowKind.Ice)) { Have = 17, Need = 50 },
            new(Goods.Worn("Wanderer's hat", "HatNoirBrown") with { About = "Already yours" }) { Dust = 40 },
        ];
        float[] turns = [0, 120, 180, 180, 180];
        for (int i = 0; i < faces.Length; i++)
            PrizeCard.Draw(p, P(x + 66 + i * 152, y + 146), 0.48f, turns[i], faces[i]);
        p.Canvas.Save();
        p.Canvas.Translate(x, y + 290);
        p.Canvas.Scale(0.6f);
        p.Canvas.Translate(-610, -430);
        Parts.Popup(p, 700, 220, "A popup");
        p.Canvas.Restore();
        Parts.Tip(p, P(x + 610, y + 430), "A tip", "Its tail is a thorn.");
    }
}
