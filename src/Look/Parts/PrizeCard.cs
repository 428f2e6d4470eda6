using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>One card out of a chest, 288 x 404. Its back already tells the rarity.</summary>
public static class PrizeCard
{
    public const float Wide = 288, High = 404;

    /// <summary>What the card shows once it has been turned.</summary>
    public sealed record Face(Prize Prize)
    {
        /// <summary>How much the player had before this card.</summary>
        public int Have { get; init; }

        /// <summary>How much the next level needs; 0: no bar.</summary>
        public int Need { get; init; }

        /// <summary>What the player gets for a thing that he already has; the picture turns into it.</summary>
        public int Dust { get; init; }
    }

    /// <summary>From its upper left corner, flat.</summary>
    /// <param name="isBare">As it is before its number is counted up, or before its thing turns into dust.</param>
    public static void Draw(Paper p, Face face, bool isBack, bool isBare = false)
    {
        if (isBack)
            Back(p, face.Prize);
        else
            Front(p, face, isBare);
    }

    /// <summary>How much the player has on the way to the next level, on a card that was drawn bare.</summary>
    /// <param name="part">Of what the card brings, so much has been added.</param>
    public static void Count(Paper p, Face f, float part)
    {
        int now = f.Have + (int)MathF.Round(f.Prize.Amount * part);
        CardParts.Count(p, 24, 338, Wide - 48, 42, now, f.Need, now >= f.Need ? Style.Gold : Rarity.Worlds[f.Prize.Rank].Tone(3.2f));
    }

    /// <summary>How a card that is being turned is seen, from its upper left corner.</summary>
    public static SKMatrix Lean(float degrees)
    {
        float turn = (IsBack(degrees) ? degrees : degrees - 180) * MathF.PI / 180;
        SKMatrix lean = SKMatrix.Identity;
        lean.ScaleX = MathF.Cos(turn);
        lean.Persp0 = MathF.Sin(turn) / 1100;
        return SKMatrix.Concat(SKMatrix.CreateTranslation(Wide / 2, High / 2), SKMatrix.Concat(lean, SKMatrix.CreateTranslation(-Wide / 2, -High / 2)));
    }

    public static bool IsBack(float degrees) => degrees < 90;

    private static void Back(Paper p, Prize prize)
    {
        PaperWorld w = Rarity.Worlds[prize.Rank];
        SKPoint middle = P(Wide / 2, High / 2);
        var card = Box(0, 0, Wide, High, Style.Round);
        var inside = Box(12, 12, Wide - 24, High - 24, 14);
        CardParts.Card(p, card, w.Tone(6), 8, w.Tone(2));
        p.Fill(w.Tone(4.5f), inside);
        p.Canvas.Save();
        p.Canvas.ClipPath(inside, antialias: true);
        for (int i = prize.Rank; i >= 0; i--)
        {
            var ring = Halo.Opening(middle, 74 + i * 44, 74 + i * 44, prize.Rank, i * 0.5f);
            p.Fill(w.Tone(1 + i), ring);
        }
        p.Canvas.Restore();
        if (prize.IsArms)
            Look.Arrow.Draw(p, middle, 54, 45, ArrowKind.Plain, false, w.Tone(6.4f));
        else
            Icons.Flat(p, Icon.Hat, middle - P(0, 4), 44, w.Tone(6.4f));
    }

    private static void Front(Paper p, Face f, bool isBare)
    {
        Prize prize = f.Prize;
        SKPoint picture = P(Wide / 2, 128);
        var card = Box(0, 0, Wide, High, Style.Round);
        var window = Box(14, 14, Wide - 28, 226, 12);
        CardParts.Card(p, card, Rarity.Colors[prize.Rank], 8);
        if (prize.View is { } view)
            view(p, window);
        else
            ThingInLight(p, f, isBare, window, picture);

        bool many = prize.Amount > 1;
        float foot = CardParts.Name(p, prize.Label, Wide / 2, 284, Wide - 28, many ? 40 : 28, p.Ink);
        p.Text(many ? prize.Name : prize.About, Wide / 2, foot + 33, 23, Rarity.Texts[prize.Rank], SKTextAlign.Center, heavy: false, room: Wide - 28);
        if (isBare)
            return;
        if (f.Need > 0)
            Count(p, f, 1);
        else if (f.Dust > 0)
            CardParts.Tagged(p, Icon.Dust, $"+ {f.Dust}", Wide / 2, 376, 40, p.Ink, SKTextAlign.Center);
        else if (prize.Note == "")
            CardParts.Dots(p, Wide / 2 - prize.Rank * 12, 358, 8, prize.Rank);
        else
            Note(p, prize.Note, foot + 67);
    }

    private static void Note(Paper p, string text, float y)
    {
        foreach (string line in text.Split('\n'))
        {
            p.Text(line, Wide / 2, y, 20, p.Ink, SKTextAlign.Center, heavy: false, room: Wide - 28);
            y += 26;
        }
    }

    private static void ThingInLight(Paper p, Face f, bool isBare, SKPath window, SKPoint at)
    {
        Halo.Draw(p, window, at, 84, f.Prize.Rank);
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        if (f.Dust > 0 && !isBare)
            Crumble(p, f.Prize, at);
        else
            f.Prize.Draw(p, at, 84);
        p.Canvas.Restore();
    }

    /// <summary>A thing turning into dust: the right of it has come apart in scraps.</summary>
    private static void Crumble(Paper p, Prize prize, SKPoint at)
    {
        var rest = Poly(
            0, at + P(-200, -200), at + P(40, -200), at + P(20, -50), at + P(46, 10), at + P(30, 50), at + P(44, 200), at + P(-200, 200));
        p.Canvas.Save();
        p.Canvas.ClipPath(rest, antialias: true);
        prize.Draw(p, at, 84);
        p.Canvas.Restore();
        var random = new Random(3);
        for (int i = 0; i < 26; i++)
        {
            float along = i / 26f, x = 40 + along * 80 + random.Next(-8, 8), y = random.Next(-70, 70) * (1 - along * 0.3f) - along * 30,
                s = Lerp(13, 4, along);
            var scrap = Poly(0, at + P(x, y - s), at + P(x + s * 0.7f, y), at + P(x, y + s), at + P(x - s * 0.7f, y));
            p.Fill(i % 3 == 0 ? p.Ink : Style.Dust, scrap);
        }
    }
}
