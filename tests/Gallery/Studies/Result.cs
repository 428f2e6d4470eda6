using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>After the duel, with what the page "won" still lacks: the gift that flies to its place, and the offer to get more for an advert.</summary>
internal static class Result
{
    private const float X = 700, Wide = 1148, Middle = X + Wide / 2;

    public static void Won(Paper p)
    {
        Scenery.View(p, DuelParts.Calm);
        Archer(p);
        Gains(p, "Victory", 24, 180, 2, 0.38f, 0.24f, 54);
        Cast.Gifts(p);
        Fly(p, P(1270, 800), P(900, 520), P(MenuParts.GiftAt(3), 950), 0.56f);
        Buttons(p);
    }

    private static void Archer(Paper p)
    {
        DuelParts.Banner(p, DuelParts.Left, Team.You);
        DuelParts.Stands(p, DuelParts.Left);
        p.Grain();
        Confetti(p);
        DuelParts.Names(p, DuelParts.Left, Cast.Marrow.Name, Cast.Marrow.Level, Cast.Marrow.Strength, Cast.Marrow.Rating);
        Wispling.Still("cheer", Team.You, Cast.Marrow.Outfit).Draw(p, P(DuelParts.Left, DuelParts.Foot), DuelParts.Head);
    }

    /// <summary>
    /// What the duel changed. The offer to get more for an advert slides out from under the card, and back when its time is over.
    /// </summary>
    private static void Gains(Paper p, string title, int rating, int coins, int gems, float had, float more, int extra)
    {
        p.Text(title, Middle, 176, 130, p.World.Tone(0), SKTextAlign.Center, room: Wide);

        var offer = Box(Middle - 170, 500, 340, 128, Style.Round);
        Parts.Card(p, offer, Style.Frost);
        float half = Parts.Tagged(p, Icon.Coin, $"+{extra}", Middle + 36, 600, 40, p.Ink, SKTextAlign.Center) / 2;
        Icons.Draw(p, Icon.Video, P(Middle + 36 - half - 44, 586), 24);

        var card = Box(X, 250, Wide, 290, Style.Round);
        Parts.Card(p, card, p.World.Tone(3.4f));
        (Icon, string, int)[] all = [(Icon.Rating, "Rating", rating), (Icon.Coin, "Coins", coins), (Icon.Gem, "Gems", gems)];
        for (int i = 0; i < 3; i++)
        {
            float x = X + Wide * (i + 0.5f) / 3;
            Parts.Tagged(p, all[i].Item1, $"{all[i].Item3:+#,0;−#,0;0}", x, 364, 66, p.Ink, SKTextAlign.Center);
            p.Text(all[i].Item2, x, 408, 23, p.Ink, SKTextAlign.Center, heavy: false);
        }
        p.Fill(p.Ink, Box(X + 32, 458, 60, 44, 12));
        p.Text("12", X + 62, 490, 28, p.World.Tone(0), SKTextAlign.Center);
        Parts.Bar(p, X + 108, 464, Wide - 216, 32, had + more, Style.Gold);
        Parts.Strip(p, X + 108, 464, Wide - 216, 32, had, Style.GoldDark);
        p.Fill(Parts.Faint(p), Box(X + Wide - 92, 458, 60, 44, 12));
        p.Text("13", X + Wide - 62, 490, 28, p.Ink, SKTextAlign.Center);
    }

    /// <summary>Scraps of paper come down on a winner; none in a player's colour.</summary>
    private static void Confetti(Paper p)
    {
        var random = new Random(12);
        for (int i = 0; i < 64; i++)
        {
            SKPoint at = P(random.Next(40, 1900), random.Next(20, 780));
            if (at.Y < 230 && MathF.Abs(at.X - Middle) < 330)
                continue;          // not behind the title
            float size = random.Next(7, 14), bent = size * (0.3f + random.NextSingle());
            var scrap = Moved(
                Poly(0, P(-size, -bent), P(size, -bent * 0.8f), P(size * 0.9f, bent), P(-size * 0.8f, bent * 0.9f)), at, random.Next(360));
            p.Fill(i % 3 == 0 ? Style.Gold : p.World.Tone(i % 3 == 1 ? 0 : 3), scrap);
        }
    }

    /// <summary>The new gift on its way, <paramref name="t"/> from 0 to 1.</summary>
    private static void Fly(Paper p, SKPoint from, SKPoint over, SKPoint to, float t)
    {
        SKPoint At(float t) => Mul(from, (1 - t) * (1 - t)) + Mul(over, 2 * t * (1 - t)) + Mul(to, t * t);
        for (int i = 0; i < 9; i++)
        {
            var dot = Disc(At(t - 0.12f - i * 0.05f), 9 - i * 0.7f);
            p.Outline(p.Ink, 5, dot);
            p.Fill(p.World.Tone(0), dot);
        }
        p.Canvas.Save();
        p.Canvas.RotateDegrees(-16, At(t).X, At(t).Y);
        Gift.Draw(p, At(t), 62, 1);
        p.Canvas.Restore();
    }

    /// <summary>Again costs the entry once more, so it says so; the gold button is always the way on.</summary>
    private static void Buttons(Paper p)
    {
        var again = Box(1176, MenuParts.Row, 252, MenuParts.Size, Style.Round);
        Parts.Card(p, again, p.World.Tone(3.4f), 8);
        p.Text("Again", 1302, MenuParts.Row + 60, 36, p.Ink, SKTextAlign.Center, room: 220);
        Parts.Tagged(p, Icon.Coin, "100", 1302, MenuParts.Row + 104, 28, p.Ink, SKTextAlign.Center);
        MenuParts.Next(p, "Next");
    }
}
