using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>What a wispling wears and holds, and what hides what.</summary>
public sealed class Outfit(Item? hat = null, Item? glasses = null, Item? beard = null, Item? bow = null)
{
    public Item? Hat => hat;

    /// <summary>Unless they are hidden. A beard that hides glasses does so only under a hat.</summary>
    public Item? Glasses { get; } = hat != null && (hat.HidesGlasses || beard?.HidesGlasses == true) ? null : glasses;

    /// <summary>Unless the hat hides it.</summary>
    public Item? Beard { get; } = hat?.HidesBeard == true ? null : beard;

    public Item Bow { get; } = bow ?? Items.All["BowSimple"];

    /// <summary>From things in any order; of each kind the first counts.</summary>
    public static Outfit Of(params Item[] items)
    {
        Item? Find(ItemKind kind) => Array.Find(items, item => item.Kind == kind);
        return new(Find(ItemKind.Head), Find(ItemKind.Glasses), Find(ItemKind.Beard), Find(ItemKind.Bow));
    }

    /// <summary>From names of the table.</summary>
    public static Outfit Of(params string[] names) => Of([.. names.Select(name => Items.All[name])]);

    /// <summary>Whether something covers the crown of the head, so that its tip doesn't show.</summary>
    public bool CoversTip => hat?.Bare == false;

    public void DrawBehind(Paper p, SKPoint at, float head, int face, float wind)
    {
        hat?.Draw(p, at, head, face, behind: true, wind);
        Beard?.Draw(p, at, head, face, behind: true, wind);
        Glasses?.Draw(p, at, head, face, behind: true, wind);
    }

    /// <summary>What lies on the face can't be seen when he has turned away.</summary>
    public void DrawFront(Paper p, SKPoint at, float head, int face, float wind, bool turnedAway = false)
    {
        if (!turnedAway)
            Beard?.Draw(p, at, head, face, behind: false, wind);
        if (!turnedAway)
            Glasses?.Draw(p, at, head, face, behind: false, wind);
        hat?.Draw(p, at, head, face, behind: false, wind);
    }

    /// <summary>The head alone with all that is on it: portraits, lists, prizes.</summary>
    public void Draw(Paper p, SKPoint at, float head, int face = 1, float wind = -0.7f, bool isDoll = false)
    {
        DrawBehind(p, at, head, face, wind);
        DrawSkull(p, at, head, face, wind * 0.84f, new Eyes(), p.Light(at), isDoll);
        DrawFront(p, at, head, face, wind);
    }

    /// <summary>The head below it all.</summary>
    internal void DrawSkull(Paper p, SKPoint at, float head, int face, float tip, Eyes eyes, SKPoint light, bool isDoll)
    {
        Skull.Draw(p, at, head, tip, light, CoversTip);
        if (isDoll) Sackcloth.DrawHead(p, at, head, tip, CoversTip);
        Skull.Draw(p, at, head, face, eyes, isDoll ? p.Ink : null);
    }
}
