using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// An item that archers wear or hold, or that appears on flags or in emoji. The outlines are built once for each direction that the item
/// can face.
/// </summary>
public sealed class Item
{
    /// <summary>
    /// Outline units per length of 1 in the item table. That length is the diameter of a head, or half the width of a sticker or prop.
    /// </summary>
    internal const float Scale = 100;

    private readonly string flags;
    private readonly Cut[] cuts;

    /// <summary>The item's pieces when it faces left (index 0) and right (index 1). Null until they are needed.</summary>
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

    /// <summary>Rarity from 0 (normal) to 3 (legendary), as in <see cref="Look.Rarity"/>.</summary>
    public int Rarity { get; }

    /// <summary>The item's shapes, written as in the item table.</summary>
    public string Line { get; }

    public bool HidesGlasses => flags.Contains('g');

    public bool HidesBeard => flags.Contains('b');

    /// <summary>Whether the pointed tip of a wispling's head stays visible. Most hats cover it.</summary>
    public bool Bare => bare ??= flags.Contains('t') || (!flags.Contains('r') && !Facing(1).Any(piece => !piece.Behind && CoversCrown(piece)));

    /// <summary>
    /// Bounds of the item when it faces right, relative to the centre of the head. 1 is the diameter of the head, and y points down.
    /// </summary>
    public SKRect Bounds => bounds.Value;

    /// <summary>The table entry that describes how a bow bends, or null for other items.</summary>
    internal Cut? String => cuts.FirstOrDefault(cut => cut.Word == "string");

    private SKRect MeasureBounds()
    {
        var all = Facing(1).Select(piece => piece.Shape.Bounds).Aggregate(SKRect.Union);
        return new(all.Left / Scale, all.Top / Scale, all.Right / Scale, all.Bottom / Scale);
    }

    private static bool CoversCrown(Piece piece) => new[] { -0.1f, 0, 0.1f }.Any(x => piece.Shape.Contains(x * Scale, -0.53f * Scale));

    /// <summary>Returns the item's pieces, from back to front. The first call builds them.</summary>
    /// <param name="face">1 for an item that faces right, -1 for one that faces left.</param>
    internal Piece[] Facing(int face) => kept[face > 0 ? 1 : 0] ??= PathArena.Keep(() => Make(face).ToArray());

    private IEnumerable<Piece> Make(int face)
    {
        var pieces = new List<(Piece Piece, bool Twin)>();
        int sheet = 0;                                       // index of the latest piece, or of the first one of a mirrored pair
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

    /// <summary>Draws either the pieces in front of the head or those behind it.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="at">Centre of the head, or of an item that isn't worn on the head.</param>
    /// <param name="size">Diameter of the head. For stickers and props, half the width.</param>
    /// <param name="face">1 for an item that faces right, -1 for one that faces left.</param>
    /// <param name="behind">Whether to draw the pieces behind the head.</param>
    /// <param name="wind">Wind, from -1 (full wind to the left) to 1 (full wind to the right).</param>
    /// <param name="edge">Whether to draw an ink outline round the pieces.</param>
    public void Draw(Paper p, SKPoint at, float size, int face = 1, bool behind = false, float wind = 0, bool edge = true)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(size / Scale);
        if (Kind == ItemKind.Head && !HidesGlasses)
            p.Canvas.RotateDegrees(-7 * face);          // hats tilt back a little, except for those that cover the face
        var pieces = Facing(face).Where(s => s.Behind == behind).ToArray();
        if (edge)
            foreach (var s in pieces)
                s.Swinging(p, face, wind, () => s.DrawEdge(p));
        foreach (var s in pieces)
            s.Swinging(p, face, wind, () => s.Draw(p));
        p.Canvas.Restore();
    }
}
