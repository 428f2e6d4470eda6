using Kelthorn.Customization;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Ui;

/// <summary>Provides the functions that draw customisation items, emoji and phrases in lists, on cards and as rewards.</summary>
internal static class ItemPictures
{
    /// <summary>Returns the function that draws the item, emoji or phrase with the given name, or null if there is none.</summary>
    public static Action<Paper, SKPoint, float>? Find(string name)
    {
        if (Items.All.TryGetValue(name, out var item)) return GetPicture(item);
        if (Items.Emoji.FirstOrDefault(e => e.Name == name) is { } emoji)
            return (p, at, r) => emoji.DrawAsPrize(p, at, r, 0);
        if (name is nameof(HatType.NoHat) or nameof(GlassesType.NoGlasses) or nameof(BeardType.NoBeard))
            return GetHeadPicture(new Outfit());
        return Enum.IsDefined(typeof(PhraseType), name) ? DrawPhrase : null;
    }

    /// <summary>Returns the function that draws a head wearing a hat, glasses or a beard, or null for all other items.</summary>
    /// <param name="name">Name of the hat, glasses or beard.</param>
    /// <param name="face">Direction that the head faces: 1 is right and -1 is left.</param>
    public static Action<Paper, SKPoint, float>? FindHead(string name, int face) =>
        Items.All.GetValueOrDefault(name) is { Kind: not (ItemKind.Bow or ItemKind.Sticker) } item ? GetHeadPicture(Outfit.Of(item), face) : null;

    /// <summary>
    /// Returns the function that draws an item at the small size of an item list, or null if no item has this name. Glasses and beards are
    /// shown in a close-up of the face, and emoji are cropped at the bottom.
    /// </summary>
    public static Action<Paper, SKPoint, float>? FindForItemList(string name)
    {
        var kind = Items.All.GetValueOrDefault(name)?.Kind;
        if (kind == ItemKind.Glasses || name == nameof(GlassesType.NoGlasses))
            return GetFacePicture(name, 1.7f, P(0, 0.08f));
        if (kind == ItemKind.Beard || name == nameof(BeardType.NoBeard))
            return GetFacePicture(name, 1.6f, P(0.1f, 0.34f));
        if (Items.Emoji.FirstOrDefault(e => e.Name == name) is not { } emoji) return Find(name);

        return (p, at, r) =>
        {
            ClipToFrame(p, at, r);
            emoji.Draw(p, at + P(-r * 0.04f, r * 0.13f), r * 0.9f, 0, Team.You);
        };
    }

    /// <summary>Draws the icon of the emoji category: a laughing face.</summary>
    public static void DrawEmojiIcon(Paper p, SKPoint at, float r)
    {
        p.Canvas.ClipRect(new(at.X - 2 * r, at.Y - 2 * r, at.X + 2 * r, at.Y + r * 1.12f));
        var laugh = Items.Emoji.First(static emoji => emoji.Name == nameof(EmojiType.EmojiWisplingLaugh));
        laugh.Draw(p, at + P(-r * 0.06f, r * 0.12f), r * 1.2f, 0, Team.You);
    }

    /// <summary>Draws the icon of the phrases category: a golden speech bubble.</summary>
    public static void DrawPhrasesIcon(Paper p, SKPoint at, float r)
    {
        var card = Box(at.X - r, at.Y - r, 2 * r, r * 1.4f, r * 0.3f)
            .With(Thorn(P(at.X - r * 0.24f, at.Y + r * 0.36f), r * 0.5f, -r * 0.56f, -r * 0.24f));
        p.Fill(Style.Gold, card);
        p.Fill(Style.GoldDark, card.Intersect(Box(at.X, at.Y - r, r, 2 * r)));
        p.Fill(
            p.Ink,
            Box(at.X - r * 0.62f, at.Y - r * 0.64f, r * 1.24f, r * 0.2f, r * 0.1f),
            Box(at.X - r * 0.62f, at.Y - r * 0.22f, r * 0.8f, r * 0.2f, r * 0.1f));
    }

    /// <summary>
    /// Draws the icon shared by all phrases: a speech bubble with three dots. The phrase itself is written below the icon.
    /// </summary>
    public static void DrawPhrase(Paper p, SKPoint at, float r)
    {
        var card = Box(at.X - r, at.Y - r * 0.72f, 2 * r, r * 1.2f, r * 0.3f)
            .With(Thorn(P(at.X - r * 0.3f, at.Y + r * 0.4f), r * 0.5f, -r * 0.5f, r * 0.2f));
        p.Canvas.Save();
        p.Canvas.Translate(0, r * 0.1f);
        p.Fill(p.World.Tone(3.4f), card);
        p.Canvas.Restore();
        p.Fill(p.World.Tone(0), card);
        foreach (int i in new[] { -1, 0, 1 }) p.Fill(p.Ink, Disc(P(at.X + i * r * 0.5f, at.Y - r * 0.12f), r * 0.14f));
    }

    private static Action<Paper, SKPoint, float> GetPicture(Item item) => item.Kind switch
    {
        ItemKind.Bow => (p, at, r) =>
        {
            SKPoint hand = at + P(r * 0.36f, 0);
            Bow.DrawString(p, item, hand, r * 0.78f, 1, 0, 0.5f);
            Bow.Draw(p, item, hand, r * 0.78f, 1, 0, 0.5f);
        },
        ItemKind.Sticker => (p, at, r) => Sticker.Draw(p, item, at, r * 0.86f),
        _ => GetHeadPicture(Outfit.Of(item)),
    };

    /// <summary>Returns the function that draws a close-up of a face with an item.</summary>
    /// <param name="name">Name of the item. The face is bare if there is no such item.</param>
    /// <param name="headScale">Size of the head, as a multiple of the picture's radius.</param>
    /// <param name="center">
    /// Point of the face to show in the centre of the picture, measured from the centre of the head as a multiple of the head's size.
    /// </param>
    private static Action<Paper, SKPoint, float> GetFacePicture(string name, float headScale, SKPoint center)
    {
        var outfit = Items.All.TryGetValue(name, out var item) ? Outfit.Of(item) : new Outfit();
        return (p, at, r) =>
        {
            float size = r * headScale;
            ClipToFrame(p, at, r);
            outfit.Draw(p, at - P(center.X * size, center.Y * size), size);
        };
    }

    private static void ClipToFrame(Paper p, SKPoint at, float r)
    {
        float edge = r * 1.06f;
        p.Canvas.ClipPath(Box(at.X - edge, at.Y - edge, 2 * edge, 2 * edge, edge * 0.2f), antialias: true);
    }

    private static Action<Paper, SKPoint, float> GetHeadPicture(Outfit outfit, int face = 1) =>
        (p, at, r) => outfit.Draw(p, at + P(0, r * 0.36f), r * 1.12f, face);
}
