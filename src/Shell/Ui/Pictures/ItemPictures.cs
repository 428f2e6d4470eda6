using Kelthorn.Customization;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Ui;

/// <summary>How things to wear and to say look in lists, cards and rewards.</summary>
internal static class ItemPictures
{
    /// <summary>Null for what is no item.</summary>
    public static Action<Paper, SKPoint, float>? Find(string name)
    {
        if (Items.All.TryGetValue(name, out var item)) return Of(item);
        if (Items.Emoji.FirstOrDefault(e => e.Name == name) is { } emoji) return (p, at, r) => emoji.Draw(p, at + P(-r * 0.06f, r * 0.1f), r * 1.1f, 0, Team.You);
        if (name is nameof(HatType.NoHat) or nameof(GlassesType.NoGlasses) or nameof(BeardType.NoBeard)) return Worn(new Outfit());
        return Enum.IsDefined(typeof(PhraseType), name) ? DrawPhrase : null;
    }

    /// <summary>A card with a tail and three dots: what it says is written below it, in the player's language.</summary>
    public static void DrawPhrase(Paper p, SKPoint at, float r)
    {
        var card = Box(at.X - r, at.Y - r * 0.72f, 2 * r, r * 1.2f, r * 0.3f).With(Thorn(P(at.X - r * 0.3f, at.Y + r * 0.4f), r * 0.5f, -r * 0.5f, r * 0.2f));
        p.Canvas.Save();
        p.Canvas.Translate(0, r * 0.1f);
        p.Fill(p.World.Tone(3.4f), card);
        p.Canvas.Restore();
        p.Fill(p.World.Tone(0), card);
        foreach (int i in new[] { -1, 0, 1 }) p.Fill(p.Ink, Disc(P(at.X + i * r * 0.5f, at.Y - r * 0.12f), r * 0.14f));
    }

    private static Action<Paper, SKPoint, float> Of(Item item) => item.Kind switch
    {
        ItemKind.Bow => (p, at, r) =>
        {
            SKPoint hand = at + P(r * 0.36f, 0);
            Bow.DrawString(p, item, hand, r * 0.78f, 1, 0, 0.5f);
            Bow.Draw(p, item, hand, r * 0.78f, 1, 0, 0.5f);
        },
        ItemKind.Sticker => (p, at, r) => Sticker.Draw(p, item, at, r * 0.86f),
        _ => Worn(Outfit.Of(item)),
    };

    private static Action<Paper, SKPoint, float> Worn(Outfit outfit) => (p, at, r) => outfit.Draw(p, at + P(0, r * 0.36f), r * 1.12f);
}
