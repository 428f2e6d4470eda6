using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Anything a player can get. It draws itself round a point, at most <paramref name="Draw"/>'s last number up, down and to the sides.</summary>
public record Prize(string Name, string Kind, int Rank, Action<Paper, SKPoint, float> Draw)
{
    public int Amount { get; init; }

    /// <summary>The one thing to write below its picture.</summary>
    public string Label => Amount > 1 ? "× " + Letters.Number(Amount) : Name;

    public static Prize Coins(int amount) => new("Coins", "Coins", 0, (p, at, r) => Heap(p, at, r, Icon.Coin, amount, 100, 1000)) { Amount = amount };
    public static Prize Gems(int amount) => new("Gems", "Gems", 1, (p, at, r) => Heap(p, at, r, Icon.Gem, amount, 20, 100)) { Amount = amount };
    public static Prize Dust(int amount) => new("Dust", "Dust", 0, (p, at, r) => Icons.Draw(p, Icon.Dust, at, r * 0.8f)) { Amount = amount };

    /// <summary>Anything that is worn, on a head. <paramref name="item"/> is its name in the table, <paramref name="name"/> what players read.</summary>
    public static Prize Worn(string name, string item, string kind = "hat")
    {
        Outfit outfit = Outfit.Of(item);
        return new(name, kind, Items.All[item].Rarity, (p, at, r) => outfit.Draw(p, at + P(0, r * 0.36f), r * 1.12f));
    }

    public static Prize Arrow(string name, int rarity, ArrowKind kind) => new(name, "arrow", rarity, (p, at, r) => Look.Arrow.Draw(p, at, r * 1.06f, 45, kind, true));
    public static Prize Chest(int rarity, int amount = 1) => new(Look.Chest.Names[rarity], "chest", rarity, (p, at, r) => Look.Chest.Draw(p, at + P(0, r * 0.72f), r * 0.8f, rarity)) { Amount = amount };

    /// <summary>What an upgrade costs beside coins: cards with a picture of the thing that they improve.</summary>
    public static Prize Material(string name, int rarity, int amount, Action<Paper, SKPoint, float> emblem) => new(name, "material", rarity, (p, at, r) =>
    {
        for (int i = -1; i <= 1; i++)
        {
            p.Canvas.Save(); p.Canvas.Translate(at.X, at.Y + r * 0.9f); p.Canvas.RotateDegrees(i * 15); p.Canvas.Translate(0, -r * 0.9f);
            Card(p, default, r * 0.8f, rarity, i == 1 ? emblem : null);
            p.Canvas.Restore();
        }
    }) { Amount = amount };

    public static Prize Material(string name, int rarity, int amount, Icon icon) => Material(name, rarity, amount, (p, at, r) => Icons.Draw(p, icon, at, r * 1.15f, Rarity.Worlds[rarity].Tone(0.4f)));
    public static Prize Material(string name, int rarity, int amount, ArrowKind kind) => Material(name, rarity, amount, (p, at, r) => Look.Arrow.Draw(p, at, r * 1.2f, 45, kind, false));

    /// <summary>One small card, <paramref name="r"/> half its height.</summary>
    public static void Card(Paper p, SKPoint at, float r, int rarity, Action<Paper, SKPoint, float>? emblem)
    {
        PaperWorld w = Rarity.Worlds[rarity];
        var card = Box(at.X - r * 0.74f, at.Y - r, r * 1.48f, r * 2, r * 0.2f);
        var inside = Box(at.X - r * 0.6f, at.Y - r * 0.86f, r * 1.2f, r * 1.72f, r * 0.1f);
        p.Canvas.Save(); p.Canvas.Translate(0, r * 0.08f); p.Fill(w.Tone(6), card); p.Canvas.Restore();
        p.Fill(w.Tone(0.4f), card);
        p.Fill(w.Tone(6.2f), inside);
        emblem?.Invoke(p, at, r * 0.5f);
    }

    /// <summary>Stacked like cannonballs: one to four rows.</summary>
    private static void Heap(Paper p, SKPoint at, float r, Icon icon, int amount, int some, int many)
    {
        int rows = amount < some ? 1 : amount < many ? 2 : amount < many * 4 ? 3 : 4;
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
