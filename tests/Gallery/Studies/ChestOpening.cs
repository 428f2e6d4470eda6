using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>Opening a chest: the lid flies up, the cards are turned one by one, all cards together.</summary>
internal static class ChestOpening
{
    /// <summary>Cards that fly out face down: whether they show the arrow or the hat, and their rarity, best in the middle.</summary>
    private static readonly (string Kind, int Rarity)[][] Inside =
    [
        [("hat", 0), ("hat", 0), ("arrow", 0)], [("hat", 0), ("hat", 1), ("arrow", 0)],
        [("hat", 0), ("arrow", 1), ("hat", 2), ("hat", 1), ("arrow", 0)], [("arrow", 0), ("hat", 1), ("hat", 3), ("arrow", 2), ("hat", 1)],
    ];

    private static readonly PrizeCard.Face[] Faces =
    [
        new(Goods.Material("Ice shards", 1, 24, ArrowKind.Ice)) { Have = 17, Need = 50 },
            new(Goods.Worn("Wanderer's hat", "HatNoirBrown") with { About = "Already yours" }) { Dust = 40 }, new(Goods.Worn("King's crown", "HatKingCrown")),
        new(Goods.Arrow("Spark arrow", 2, ArrowKind.Tesla)), new(Goods.Worn("Straw hat", "HatChina")),
            new(Goods.Worn("Ram horns", "OverheadHorns")), new(Goods.Material("Yew staves", 0, 36, Icon.Bow)) { Have = 17, Need = 50 },
            new(Goods.Worn("Plumed helm", "HatRomanHelmetSilver")),
    ];

    private const float Size = 1.08f, Floor = 940, End = 1.5f;
    private static readonly SKPoint Foot = P(Style.W / 2, 1010), Lamp = P(Style.W / 2, 520);

    /// <summary>The moment of opening, all light out.</summary>
    public static void Moment(Paper p, int rarity)
    {
        Vault.Draw(p, Lamp, Size, rarity, rarity + 1, Floor);
        Moving(p, rarity, End);
    }

    /// <summary>Nine frames of it: asleep, awake, shaking, ajar, open, then a sheet each 0.15 s while the cards fly out.</summary>
    public static void Motion(Paper p)
    {
        const int rarity = 3;
        using SKImage dark = Paper.Keep(p.World, k => Vault.Draw(k, Lamp, Size, rarity, 0, Floor)),
            lit = Paper.Keep(p.World, k => Vault.Draw(k, Lamp, Size, rarity, rarity + 1, Floor));
        float[] times = [0, 0.2f, 0.36f, 0.55f, 0.7f, 0.84f, 0.98f, 1.12f, End];
        for (int i = 0; i < times.Length; i++)
        {
            p.Canvas.Save();
            p.Canvas.Translate(i % 3 * 640, i / 3 * 360);
            p.Canvas.Scale(1 / 3f);
            p.Canvas.ClipRect(new(6, 6, Style.W - 6, Style.H - 6));
            Vault.Grow(p, dark, lit, Lamp, Size, rarity, Math.Min(rarity + 1, times[i] < 0.5f ? 0 : (times[i] - 0.5f) / 0.15f));
            Moving(p, rarity, times[i]);
            p.Canvas.Restore();
        }
    }

    /// <summary>The chest and its cards, <paramref name="time"/> seconds after the tap.</summary>
    private static void Moving(Paper p, int rarity, float time)
    {
        float r = 206 + rarity * 10, shake = time is > 0.25f and < 0.5f ? 5 * MathF.Sin(time * 60) : 0,
            open = time < 0.5f ? 0 : time < 0.65f ? (time - 0.5f) * 2.4f : 1;
        float fly = Math.Clamp((time - 0.65f) / 0.5f, 0, 1), way = 1 - MathF.Pow(1 - fly, 3);
        if (fly > 0)
            Vault.Scraps(p, Lamp, rarity, 600 * way);
        p.Canvas.Save();
        p.Canvas.RotateDegrees(shake, Foot.X, Foot.Y);
        Chest.Draw(p, Foot, r, rarity, open, time > 0.1f);
        p.Canvas.Restore();
        if (fly == 0)
            return;
        var cards = Inside[rarity];
        p.Canvas.Save();
        p.Canvas.ClipRect(new(0, 0, Style.W, Foot.Y - r * 0.8f));          // they come from behind the rim
        for (int i = 0; i < cards.Length; i++)
        {
            float side = i - (cards.Length - 1) / 2f;
            p.Canvas.Save();
            p.Canvas.Translate(Foot.X, Foot.Y - r * 0.8f);
            p.Canvas.RotateDegrees(side * 24 * way);
            p.Canvas.Translate(0, -(580 + rarity * 10) * way);
            PrizeCard.Draw(
                p, default, (side == 0 ? 0.8f : 0.7f) * Lerp(0.4f, 1, way), 0,
                new(new(cards[i].Rarity, (_, _, _) => { }) { IsArms = cards[i].Kind == "arrow" }));
            p.Canvas.Restore();
        }
        p.Canvas.Restore();
    }

    /// <summary>The room takes the light of the card that is turning.</summary>
    public static void Cards(Paper p)
    {
        const int turning = 2;
        int rarity = Faces[turning].Prize.Rank;
        SKPoint middle = P(Style.W / 2, 470);
        Vault.Draw(p, middle, 1.05f, rarity, rarity + 1, 940);
        Chest.Draw(p, P(middle.X, 1100), 138, rarity, 1);
        for (int i = 0; i < 5; i++)
            if (i != turning)
                PrizeCard.Draw(p, middle + P((i - turning) * 324 + MathF.Sign(i - turning) * 30, 20), 1, i < turning ? 180 : 0, Faces[i]);
        PrizeCard.Draw(p, middle - P(0, 20), 1.24f, 128, Faces[turning]);
        Parts.Button(p, Style.W - Style.Side - 240, Style.H - Style.Side - 72, 240, 72, "Take all");
    }

    /// <summary>At the end, or after "Take all": every card, the rarest first. Four in a row up to 8 cards, then five, then six.</summary>
    public static void All(Paper p)
    {
        Vault.Draw(p, P(Style.W / 2, 500), 1, 3, 0, 1000);
        PrizeCard.Face[] cards = [.. Faces.OrderByDescending(f => f.Prize.Rank)];
        int row = cards.Length < 9 ? 4 : cards.Length < 11 ? 5 : 6;
        for (int i = 0; i < cards.Length; i++)
            PrizeCard.Draw(p, P(Style.W / 2 + (i % row - (row - 1) / 2f) * 328, 270 + i / row * 450), 1, 180, cards[i]);
        p.Text("Tap to go on", Style.W / 2, 1044, 28, p.World.Tone(1), SKTextAlign.Center);
    }

    /// <summary>All four: shut, asleep (none left), ajar, open.</summary>
    public static void Kinds(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(7.4f));
        p.Grain();
        const float w = 444, gap = 24;
        for (int i = 0; i < 4; i++)
        {
            float x = Style.Side + i * (w + gap), middle = x + w / 2;
            PaperWorld world = Rarity.Worlds[i];
            var window = Box(x, 40, w, 700, 26);
            Halo.Draw(p, window, P(middle, 390), 160, i);
            p.Canvas.Save();
            p.Canvas.ClipPath(window, antialias: true);
            p.Cut(world.Tone(7), world.Tone(1), P(0, -1), 4, Box(x, 616, w, 200));
            Chest.Draw(p, P(middle, 656), 148 + i * 4, i);
            p.Canvas.Restore();
            p.Text(Goods.Chests[i], middle, 808, 40, p.World.Tone(0), SKTextAlign.Center);
            Parts.Dots(p, middle - i * 13.5f, 842, 9, i);
            for (int s = 0; s < 3; s++)
                Chest.Draw(p, P(x + 74 + s * 148, 1030), 46, i, s * 0.5f - (s == 1 ? 0.2f : 0), s > 0);
        }
    }
}
