using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Picture and texts that represent a reward, for example on a card.</summary>
/// <param name="Rank">Rarity, from 0 (normal) to 3 (legendary).</param>
/// <param name="Draw">Draws the picture, given its centre and half the side length of the square that it may fill.</param>
public sealed record Prize(int Rank, Action<Paper, SKPoint, float> Draw)
{
    public string Name { get; init; } = "";

    /// <summary>Small text below the name, such as the kind of item or its rarity.</summary>
    public string Subtitle { get; init; } = "";

    /// <summary>Text shown on a card instead of the dots that indicate the rarity. Empty for most rewards.</summary>
    public string Note { get; init; } = "";

    public int Amount { get; init; }

    /// <summary>The emoji in the picture, or null for all other rewards. <see cref="Draw"/> shows its first pose.</summary>
    public Emoji? Emoji { get; init; }

    /// <summary>Draws a landscape that fills the whole picture area of a card. Null for all rewards except arenas and worlds.</summary>
    public Action<Paper, SKPath>? View { get; init; }

    /// <summary>Whether the back of the card shows an arrow instead of a hat. True for arrows, upgrade materials, coins and gems.</summary>
    public bool HasArrowBack { get; init; }

    /// <summary>Short text for places with only one line: the amount if it is greater than 1, otherwise the name.</summary>
    public string Label => Amount > 1 ? "× " + Letters.FormatNumber(Amount) : Name;

    /// <summary>Draws the picture in a window. Emoji are animated and clipped to the window. All other pictures are still.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="window">Outline of the window.</param>
    /// <param name="at">Centre of the picture.</param>
    /// <param name="r">Half the side length of the square that the picture may fill.</param>
    /// <param name="time">Seconds since the animation began.</param>
    public void DrawMoving(Paper p, SKPath window, SKPoint at, float r, float time)
    {
        if (Emoji is null)
        {
            Draw(p, at, r);
            return;
        }
        p.Canvas.Save();
        p.Canvas.ClipPath(window, antialias: true);
        Emoji.DrawAsPrize(p, at, r, time);
        p.Canvas.Restore();
    }

    public static Prize Coins(int amount) => Heap(0, Icon.Coin, amount, 100, 1000);
    public static Prize Gems(int amount) => Heap(1, Icon.Gem, amount, 20, 100);
    public static Prize Dust(int amount) => new(0, (p, at, r) => Icons.Draw(p, Icon.Dust, at, r * 0.8f)) { Amount = amount };

    public static Prize Arrow(ArrowKind kind, int rarity) =>
        new(rarity, (p, at, r) => Look.Arrow.Draw(p, at, r * 1.06f, 45, kind, true)) { HasArrowBack = true };

    public static Prize Chest(int rarity, int amount = 1) =>
        new(rarity, (p, at, r) => Look.Chest.Draw(p, at + P(0, r * 0.72f), r * 0.8f, rarity)) { Amount = amount };

    /// <summary>
    /// Creates a reward of upgrade materials, drawn as a fan of cards. The front card shows an icon of the equipment they upgrade.
    /// </summary>
    public static Prize Material(int rarity, int amount, Icon icon) =>
        Material(rarity, amount, (p, at, r) => Icons.Draw(p, icon, at, r * 1.15f, Rarity.Worlds[rarity].Tone(0.4f)));

    /// <summary>Creates a reward of upgrade materials for an arrow type, drawn as a fan of cards. The front card shows the arrow.</summary>
    public static Prize Material(int rarity, int amount, ArrowKind kind) =>
        Material(rarity, amount, (p, at, r) => Look.Arrow.Draw(p, at, r * 1.2f, 45, kind, false));

    /// <summary>
    /// Creates a reward of upgrade materials, drawn as a fan of cards. <paramref name="emblem"/> draws the symbol on the front card.
    /// </summary>
    public static Prize Material(int rarity, int amount, Action<Paper, SKPoint, float> emblem)
    {
        void Fan(Paper p, SKPoint at, float r)
        {
            for (int i = -1; i <= 1; i++)
            {
                p.Canvas.Save();
                p.Canvas.Translate(at.X, at.Y + r * 0.9f);
                p.Canvas.RotateDegrees(i * 15);
                p.Canvas.Translate(0, -r * 0.9f);
                Card(p, default, r * 0.8f, rarity, i == 1 ? emblem : null);
                p.Canvas.Restore();
            }
        }

        return new(rarity, Fan) { Amount = amount, HasArrowBack = true };
    }

    /// <summary>
    /// Draws a single upgrade material card. <paramref name="r"/> is half its height, and <paramref name="emblem"/> draws its symbol.
    /// </summary>
    public static void Card(Paper p, SKPoint at, float r, int rarity, Action<Paper, SKPoint, float>? emblem)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        var card = Box(at.X - r * 0.74f, at.Y - r, r * 1.48f, r * 2, r * 0.2f);
        var inside = Box(at.X - r * 0.6f, at.Y - r * 0.86f, r * 1.2f, r * 1.72f, r * 0.1f);

        // The edge below the card is slightly narrower. Otherwise it would be visible through the card's soft outline.
        p.Canvas.Save();
        p.Canvas.Translate(0, r * 0.08f);
        p.Fill(w.Tone(6), Box(card.Bounds.Left + 1, at.Y - r, card.Bounds.Width - 2, r * 2, r * 0.2f));
        p.Canvas.Restore();
        p.Fill(w.Tone(0.4f), card);
        p.Fill(w.Tone(6.2f), inside);
        emblem?.Invoke(p, at, r * 0.5f);
    }

    private static Prize Heap(int rarity, Icon icon, int amount, int twoRowsFrom, int threeRowsFrom)
    {
        int rows = amount < twoRowsFrom ? 1 : amount < threeRowsFrom ? 2 : amount < threeRowsFrom * 4 ? 3 : 4;
        return new(rarity, (p, at, r) => Stack(p, at, r, icon, rows)) { Amount = amount, HasArrowBack = true };
    }

    /// <summary>Draws a triangular pile of icons.</summary>
    private static void Stack(Paper p, SKPoint at, float r, Icon icon, int rows)
    {
        float size = r * (rows == 1 ? 0.78f : 1.06f / rows);
        float wide = size * 1.8f, high = size * 1.5f;
        for (int row = 0; row < rows; row++)
            for (int i = 0; i <= row; i++)
            {
                SKPoint place = at + P((i - row / 2f) * wide, (row - (rows - 1) / 2f) * high);
                var edge = Icons.Outline(icon, place + P(0, size * 0.13f), size);
                p.Fill(Style.Mix(Icons.Color(icon), p.Ink, 0.45f), edge);
                Icons.Draw(p, icon, place, size);
            }
    }
}
