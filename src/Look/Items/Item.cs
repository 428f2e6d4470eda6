using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>One line of the table. Its outlines are cut once for each way it can face, then only filled.</summary>
public sealed class Item
{
    private readonly string name, line, flags;
    private readonly ItemKind kind;
    private readonly int rarity;
    private readonly Cut[] cuts;

    internal Item(string name, ItemKind kind, int rarity, string flags, string line, Cut[] cuts) =>
        (this.name, this.kind, this.rarity, this.flags, this.line, this.cuts) = (name, kind, rarity, flags, line, cuts);

    public const float Scale = 100;                          // units of the kept outlines in a head

    public string Name => name;
    public ItemKind Kind => kind;
    public int Rarity => rarity;
    public string Line => line;
    public bool HidesGlasses => flags.Contains('g');
    public bool HidesBeard => flags.Contains('b');

    internal Cut? String => cuts.FirstOrDefault(c => c.Word == "string");

    private bool? bare;

    /// <summary>Whether the wispling's tip stands free: nothing covers the crown of the head.</summary>
    public bool Bare => bare ??= flags.Contains('t') || !flags.Contains('r') && Facing(1).All(s => s.Behind || !new[] { -0.1f, 0, 0.1f }.Any(x => s.Shape.Contains(x * Scale, -0.53f * Scale)));

    private readonly Piece[]?[] kept = new Piece[]?[2];

    /// <summary>Its pieces from back to front, cut at the first call.</summary>
    internal Piece[] Facing(int face)
    {
        try { return kept[face > 0 ? 1 : 0] ??= Scraps.Keep(() => Make(face).ToArray()); }
        catch (FormatException e) { throw new FormatException($"{name}: {e.Message}", e); }
    }

    private IEnumerable<Piece> Make(int face)
    {
        var pieces = new List<(Piece Piece, bool Twin)>();
        int sheet = 0;                                       // where the last new piece begins, or its pair
        foreach (var cut in cuts.Where(c => c != String))
        {
            bool[] sides = cut.Twin ? [true, false] : [false];
            if (cut.Laid == '/')
            {
                sheet = pieces.Count;
                foreach (bool twin in sides) pieces.Add((new(cut.Make(face, twin), cut), twin));
            }
            else
                foreach (var (piece, mirrored) in pieces[sheet..])
                    foreach (bool twin in sides)
                    {
                        var (shape, _) = cut.Make(face, twin != mirrored);
                        if (cut.Laid == '+') piece.Paste(shape, cut.Color); else piece.CutOut(shape);
                    }
        }
        SKPath below = new();
        foreach (var (piece, _) in pieces)
        {
            yield return piece.Lay(below);
            below = below.With(piece.Shape);
        }
    }

    /// <summary>Draws the pieces behind the head or those before it; <paramref name="size"/> is a head, or half a sticker. In the world they have an ink edge, like arrows.</summary>
    public void Draw(Paper p, SKPoint at, float size, int face = 1, bool behind = false, float wind = 0, bool edge = true)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y); p.Canvas.Scale(size / Scale);
        if (kind == ItemKind.Head && !HidesGlasses) p.Canvas.RotateDegrees(-7 * face);          // worn a little to the back; what covers the face sits straight
        var pieces = Facing(face).Where(s => s.Behind == behind).ToArray();
        if (edge) foreach (var s in pieces) s.Swinging(p, face, wind, () => s.DrawEdge(p));
        foreach (var s in pieces) s.Swinging(p, face, wind, () => s.Draw(p));
        p.Canvas.Restore();
    }
}
