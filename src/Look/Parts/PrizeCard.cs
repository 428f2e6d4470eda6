using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws the front and back of a reward card. The back already reveals the rarity of the reward.</summary>
public static class PrizeCard
{
    public const float Width = 288;
    public const float Height = 404;

    /// <summary>Half the side length of the square that the picture of the reward may fill.</summary>
    private const float PictureRadius = 84;

    private static readonly SKPoint pictureCentre = P(Width / 2, 128);

    /// <summary>Outline of the area behind the reward's picture.</summary>
    private static readonly SKPath window = PathArena.Keep(static () => Box(14, 14, Width - 28, 226, 12));

    /// <summary>The reward, texts and numbers on the front of a card.</summary>
    /// <param name="Prize">The reward.</param>
    public sealed record Face(Prize Prize)
    {
        /// <summary>Amount of this resource that the player had before receiving the reward.</summary>
        public int AmountBefore { get; init; }

        /// <summary>Total amount needed for the next upgrade, or 0 to show no progress bar.</summary>
        public int AmountForUpgrade { get; init; }

        /// <summary>Amount of dust that the player receives instead of an item they already own, or 0 if the item is new.</summary>
        public int DustAmount { get; init; }

        /// <summary>The emoji that moves on the card, or null if there is none. An emoji that turns into dust stands still.</summary>
        public Emoji? MovingEmoji => DustAmount == 0 ? Prize.Emoji : null;
    }

    /// <summary>
    /// Draws one side of the card, with its top left corner at the origin. Leaves out a moving emoji, which <see cref="DrawEmoji"/> adds.
    /// </summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="face">Contents of the card's front.</param>
    /// <param name="isBack">Whether to draw the back.</param>
    /// <param name="isBare">Whether to leave out the upgrade progress and the dust, for the start of an animation that adds them.</param>
    public static void Draw(Paper p, Face face, bool isBack, bool isBare = false)
    {
        if (isBack)
            Back(p, face.Prize);
        else
            Front(p, face, isBare);
    }

    /// <summary>
    /// Draws the progress bar for the next upgrade while the reward is being counted in. <paramref name="progress"/> is how much of the
    /// reward has been counted so far, from 0 to 1.
    /// </summary>
    public static void DrawProgress(Paper p, Face f, float progress)
    {
        int now = f.AmountBefore + (int)MathF.Round(f.Prize.Amount * progress);
        var barColor = now >= f.AmountForUpgrade ? Style.Gold : Rarity.Worlds[f.Prize.Rank].Tone(3.2f);
        CardParts.CountBar(p, 24, 338, Width - 48, 42, now, f.AmountForUpgrade, barColor);
    }

    /// <summary>Draws <see cref="Face.MovingEmoji"/> on the front of the card, at the given time of its animation.</summary>
    public static void DrawEmoji(Paper p, Face face, float time) => face.Prize.DrawMoving(p, window, pictureCentre, PictureRadius, time);

    /// <summary>
    /// Returns the perspective transform of a card that is being turned over, from 0 degrees (back) to 180 degrees (front).
    /// </summary>
    public static SKMatrix GetTurnMatrix(float degrees)
    {
        const float viewingDistance = 1100;
        float turn = (IsBack(degrees) ? degrees : degrees - 180) * MathF.PI / 180;
        SKMatrix matrix = SKMatrix.Identity;
        matrix.ScaleX = MathF.Cos(turn);
        matrix.Persp0 = MathF.Sin(turn) / viewingDistance;

        var fromCenter = SKMatrix.CreateTranslation(Width / 2, Height / 2);
        return SKMatrix.Concat(fromCenter, SKMatrix.Concat(matrix, SKMatrix.CreateTranslation(-Width / 2, -Height / 2)));
    }

    /// <summary>Returns whether a card turned by the given angle, from 0 to 180 degrees, still shows its back.</summary>
    public static bool IsBack(float degrees) => degrees < 90;

    private static void Back(Paper p, Prize prize)
    {
        PaperWorld w = Rarity.Worlds[prize.Rank];
        SKPoint middle = P(Width / 2, Height / 2);
        var card = Box(0, 0, Width, Height, Style.CornerRadius);
        var inside = Box(12, 12, Width - 24, Height - 24, 14);
        CardParts.Card(p, card, w.Tone(6), 8, w.Tone(2));
        p.Fill(w.Tone(4.5f), inside);

        p.Canvas.Save();
        p.Canvas.ClipPath(inside, antialias: true);
        for (int i = prize.Rank; i >= 0; i--)
        {
            var ring = Halo.GetOutline(middle, 74 + i * 44, 74 + i * 44, prize.Rank, i * 0.5f);
            p.Fill(w.Tone(1 + i), ring);
        }
        p.Canvas.Restore();

        if (prize.HasArrowBack)
            Look.Arrow.Draw(p, middle, 54, 45, ArrowKind.Plain, false, w.Tone(6.4f));
        else
            Icons.DrawFlat(p, Icon.Hat, middle - P(0, 4), 44, w.Tone(6.4f));
    }

    private static void Front(Paper p, Face f, bool isBare)
    {
        Prize prize = f.Prize;
        var card = Box(0, 0, Width, Height, Style.CornerRadius);
        CardParts.Card(p, card, Rarity.Colors[prize.Rank], 8);
        if (prize.View is { } view)
            view(p, window);
        else
            ItemInLight(p, f, isBare);

        bool many = prize.Amount > 1;
        float baseline = CardParts.Name(p, prize.Label, Width / 2, 284, Width - 28, many ? 40 : 28, p.Ink);
        p.Text(
            many ? prize.Name : prize.Subtitle, Width / 2, baseline + 33, 23, Rarity.TextColors[prize.Rank], SKTextAlign.Center, heavy: false,
            maxWidth: Width - 28);
        if (isBare)
            return;
        if (f.AmountForUpgrade > 0)
            DrawProgress(p, f, 1);
        else if (f.DustAmount > 0)
            CardParts.IconAndText(p, Icon.Dust, $"+ {f.DustAmount}", Width / 2, 376, 40, p.Ink, SKTextAlign.Center);
        else if (prize.Note == "")
            CardParts.Dots(p, Width / 2 - prize.Rank * 12, 358, 8, prize.Rank);
        else
            Note(p, prize.Note, baseline + 67);
    }

    private static void Note(Paper p, string text, float y)
    {
        foreach (string line in text.Split('\n'))
        {
            p.Text(line, Width / 2, y, 20, p.Ink, SKTextAlign.Center, heavy: false, maxWidth: Width - 28);
            y += 26;
        }
    }

    private static void ItemInLight(Paper p, Face f, bool isBare)
    {
        Halo.Draw(p, window, pictureCentre, PictureRadius, f.Prize.Rank);
        if (f.MovingEmoji is not null)
            return;
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        if (f.DustAmount > 0 && !isBare)
            Crumble(p, f.Prize, pictureCentre);
        else
            f.Prize.Draw(p, pictureCentre, PictureRadius);
        p.Canvas.Restore();
    }

    /// <summary>Draws an item that is turning into dust. Its right side has already broken into scraps.</summary>
    private static void Crumble(Paper p, Prize prize, SKPoint at)
    {
        var rest = Poly(
            0, at + P(-200, -200), at + P(40, -200), at + P(20, -50), at + P(46, 10), at + P(30, 50), at + P(44, 200), at + P(-200, 200));
        p.Canvas.Save();
        p.Canvas.ClipPath(rest, antialias: true);
        prize.Draw(p, at, PictureRadius);
        p.Canvas.Restore();

        var random = new Random(3);
        for (int i = 0; i < 26; i++)
        {
            float along = i / 26f;
            float x = 40 + along * 80 + random.Next(-8, 8);
            float y = random.Next(-70, 70) * (1 - along * 0.3f) - along * 30;
            float s = Lerp(13, 4, along);
            var scrap = Poly(0, at + P(x, y - s), at + P(x + s * 0.7f, y), at + P(x, y + s), at + P(x - s * 0.7f, y));
            p.Fill(i % 3 == 0 ? p.Ink : Style.Dust, scrap);
        }
    }
}
