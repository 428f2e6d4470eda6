using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>One line of the table. Its outlines are cut once for each way it can face, then only filled.</summary>
public sealed class Item
{
    /// <summary>Units of the kept outlines in a head.</summary>
    internal const float Scale = 100;

    private readonly string flags;
    private readonly Cut[] cuts;
    private readonly Piece[]?[] kept = new Piece[]?[2];
    private bool? bare;
    private readonly Lazy<SKRect> bounds;

    internal Item(string name, ItemKind kind, int rarity, string flags, string line, Cut[] cuts)
    {
        (Name, Kind, Rarity, this.flags, Line, this.cuts) = (name, kind, rarity, flags, line, cuts);
        bounds = new(MeasureBounds);
    }

    public string Name { get; }
    public ItemKind Kind { get; }

    /// <summary>0 to 3, as in <see cref="Look.Rarity"/>.</summary>
    public int Rarity { get; }

    /// <summary>What the table says about it.</summary>
    public string Line { get; }

    public bool HidesGlasses => flags.Contains('g');
    public bool HidesBeard => flags.Contains('b');

    /// <summary>Whether the wispling's tip stands free: nothing covers the crown of the head.</summary>
    public bool Bare => bare ??= flags.Contains('t') || (!flags.Contains('r') && !Facing(1).Any(piece => !piece.Behind && CoversCrown(piece)));

    /// <summary>What it covers, in heads from the middle of the head, y down; it looks to the right.</summary>
    public SKRect Bounds => bounds.Value;

    /// <summary>Of a bow: how it is bent.</summary>
    internal Cut? String => cuts.FirstOrDefault(cut => cut.Word == "string");

    private SKRect MeasureBounds()
    {
        var all = Facing(1).Select(piece => piece.Shape.Bounds).Aggregate(SKRect.Union);
        return new(all.Left / Scale, all.Top / Scale, all.Right / Scale, all.Bottom / Scale);
    }

    private static bool CoversCrown(Piece piece) => new[] { -0.1f, 0, 0.1f }.Any(x => piece.Shape.Contains(x * Scale, -0.53f * Scale));

    /// <summary>Its pieces from back to front, cut at the first call.</summary>
    internal Piece[] Facing(int face) => kept[face > 0 ? 1 : 0] ??= PathArena.Keep(() => Make(face).ToArray());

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
                foreach (bool twin in sides)
                    pieces.Add((new(cut.Make(face, twin), cut), twin));
            }
            else
                foreach (var (piece, mirrored) in pieces[sheet..])
                    foreach (bool twin in sides)
                    {
                        var (shape, _) = cut.Make(face, twin != mirrored);
                        if (cut.Laid == '+')
                            piece.Paste(shape, cut.Color);
                        else
                            piece.CutOut(shape);
                    }
        }
        SKPath below = new();
        foreach (var (piece, _) in pieces)
        {
            yield return piece.Lay(below);
            below = below.With(piece.Shape);
        }
    }

    /// <summary>
    /// Draws the pieces behind the head or those before it; <paramref name="size"/> is a head, or half a sticker. In the world they have an
    /// ink edge, like arrows.
    /// </summary>
    public void Draw(Paper p, SKPoint at, float size, int face = 1, bool behind = false, float wind = 0, bool edge = true)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(size / Scale);
        if (Kind == ItemKind.Head && !HidesGlasses)
            p.Canvas.RotateDegrees(-7 * face);          // worn a little to the back; what covers the face sits straight
        var pieces = Facing(face).Where(s => s.Behind == behind).ToArray();
        if (edge)
            foreach (var s in pieces)
                s.Swinging(p, face, wind, () => s.DrawEdge(p));
        foreach (var s in pieces)
            s.Swinging(p, face, wind, () => s.Draw(p));
        p.Canvas.Restore();
    }
}
