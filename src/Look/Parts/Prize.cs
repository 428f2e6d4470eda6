using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A picture of anything a player can get, and what is written below it. It draws itself round a point, at most
/// <paramref name="Draw"/>'s last number up, down and to the sides.
/// </summary>
/// <param name="Rank">Its rarity, 0 to 3.</param>
public sealed record Prize(int Rank, Action<Paper, SKPoint, float> Draw)
{
    public string Name { get; init; } = "";

    /// <summary>The small line below its name: what kind of thing it is.</summary>
    public string About { get; init; } = "";

    /// <summary>Lines that its card has in place of the rarity; few have any.</summary>
    public string Note { get; init; } = "";

    public int Amount { get; init; }

    /// <summary>For a place: what one sees of it through a whole window, where other prizes lie in their light.</summary>
    public Action<Paper, SKPath>? View { get; init; }

    /// <summary>Arrows, what improves them and what pays for that have an arrow on the back of their card, all others a hat.</summary>
    public bool IsArms { get; init; }

    /// <summary>The one thing to write below its picture, where there is room for only one.</summary>
    public string Label => Amount > 1 ? "× " + Letters.Number(Amount) : Name;

    public static Prize Coins(int amount) => Heap(0, Icon.Coin, amount, 100, 1000);
    public static Prize Gems(int amount) => Heap(1, Icon.Gem, amount, 20, 100);
    public static Prize Dust(int amount) => new(0, (p, at, r) => Icons.Draw(p, Icon.Dust, at, r * 0.8f)) { Amount = amount };

    public static Prize Arrow(ArrowKind kind, int rarity) =>
        new(rarity, (p, at, r) => Look.Arrow.Draw(p, at, r * 1.06f, 45, kind, true)) { IsArms = true };

    public static Prize Chest(int rarity, int amount = 1) =>
        new(rarity, (p, at, r) => Look.Chest.Draw(p, at + P(0, r * 0.72f), r * 0.8f, rarity)) { Amount = amount };

    /// <summary>What an upgrade costs beside coins: cards with a picture of the thing that they improve.</summary>
    public static Prize Material(int rarity, int amount, Icon icon) =>
        Material(rarity, amount, (p, at, r) => Icons.Draw(p, icon, at, r * 1.15f, Rarity.Worlds[rarity].Tone(0.4f)));

    public static Prize Material(int rarity, int amount, ArrowKind kind) =>
        Material(rarity, amount, (p, at, r) => Look.Arrow.Draw(p, at, r * 1.2f, 45, kind, false));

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
        return new(rarity, Fan) { Amount = amount, IsArms = true };
    }

    /// <summary>One small card, <paramref name="r"/> half its height.</summary>
    public static void Card(Paper p, SKPoint at, float r, int rarity, Action<Paper, SKPoint, float>? emblem)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        var card = Box(at.X - r * 0.74f, at.Y - r, r * 1.48f, r * 2, r * 0.2f);
        var inside = Box(at.X - r * 0.6f, at.Y - r * 0.86f, r * 1.2f, r * 1.72f, r * 0.1f);
        p.Canvas.Save();
        p.Canvas.Translate(0, r * 0.08f);
        p.Fill(w.Tone(6), Box(card.Bounds.Left + 1, at.Y - r, card.Bounds.Width - 2, r * 2, r * 0.2f));  // as wide as the card, it would shine through its soft edges
        p.Canvas.Restore();
        p.Fill(w.Tone(0.4f), card);
        p.Fill(w.Tone(6.2f), inside);
        emblem?.Invoke(p, at, r * 0.5f);
    }

    private static Prize Heap(int rarity, Icon icon, int amount, int some, int many)
    {
        int rows = amount < some ? 1 : amount < many ? 2 : amount < many * 4 ? 3 : 4;
        return new(rarity, (p, at, r) => Stack(p, at, r, icon, rows)) { Amount = amount, IsArms = true };
    }

    /// <summary>Like cannonballs.</summary>
    private static void Stack(Paper p, SKPoint at, float r, Icon icon, int rows)
    {
        float size = r * (rows == 1 ? 0.78f : 1.06f / rows), wide = size * 1.8f, high = size * 1.5f;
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
