using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>An archer's hat, glasses, beard and bow. Glasses and beards that are hidden by other items are left out.</summary>
public sealed class Outfit(Item? hat = null, Item? glasses = null, Item? beard = null, Item? bow = null)
{
    public Item? Hat => hat;

    /// <summary>The visible glasses, or null. They can be hidden by a hat, or by a beard that is worn with a hat.</summary>
    public Item? Glasses { get; } = hat != null && (hat.HidesGlasses || beard?.HidesGlasses == true) ? null : glasses;

    /// <summary>The visible beard, or null. Some hats hide it.</summary>
    public Item? Beard { get; } = hat?.HidesBeard == true ? null : beard;

    public Item Bow { get; } = bow ?? Items.All["BowSimple"];

    /// <summary>Creates an outfit from items in any order. If there are several of one kind, only the first is used.</summary>
    public static Outfit Of(params Item[] items)
    {
        Item? Find(ItemKind kind) => Array.Find(items, item => item.Kind == kind);
        return new(Find(ItemKind.Head), Find(ItemKind.Glasses), Find(ItemKind.Beard), Find(ItemKind.Bow));
    }

    /// <summary>Creates an outfit from item names, as listed in content/Look/items.txt.</summary>
    public static Outfit Of(params string[] names) => Of([.. names.Select(name => Items.All[name])]);

    /// <summary>Whether the hat covers the pointed tip of the archer's head.</summary>
    public bool CoversTip => hat?.ShowsTip == false;

    /// <summary>Draws the parts of the outfit behind the head.</summary>
    public void DrawBehind(Paper p, SKPoint at, float head, int face, float wind)
    {
        hat?.Draw(p, at, head, face, behind: true, wind);
        Beard?.Draw(p, at, head, face, behind: true, wind);
        Glasses?.Draw(p, at, head, face, behind: true, wind);
    }

    /// <summary>
    /// Draws the parts of the outfit in front of the head. Leaves out the beard and glasses if the face is turned away from the viewer.
    /// </summary>
    public void DrawInFront(Paper p, SKPoint at, float head, int face, float wind, bool turnedAway = false)
    {
        if (!turnedAway)
            Beard?.Draw(p, at, head, face, behind: false, wind);
        if (!turnedAway)
            Glasses?.Draw(p, at, head, face, behind: false, wind);
        hat?.Draw(p, at, head, face, behind: false, wind);
    }

    /// <summary>
    /// Draws just the head and the items worn on it, for portraits, lists and prizes. Without <paramref name="wind"/>, the wind comes from
    /// the front, so heads that face left and right are mirror images.
    /// </summary>
    public void Draw(Paper p, SKPoint at, float head, int face = 1, float? wind = null, bool isTrainingDummy = false)
    {
        float usedWind = wind ?? -0.7f * face;
        DrawBehind(p, at, head, face, usedWind);
        DrawBareHead(p, at, head, face, usedWind * 0.84f, new Eyes(), p.Light(at), isTrainingDummy);
        DrawInFront(p, at, head, face, usedWind);
    }

    /// <summary>Draws the head with its eyes, but without any items.</summary>
    internal void DrawBareHead(Paper p, SKPoint at, float head, int face, float tip, Eyes eyes, SKPoint light, bool isTrainingDummy)
    {
        BareHead.Draw(p, at, head, tip, light, CoversTip);
        if (isTrainingDummy) Sackcloth.DrawHead(p, at, head, face, tip, CoversTip);
        BareHead.Draw(p, at, head, face, eyes, isTrainingDummy ? p.Ink : null);
    }
}
