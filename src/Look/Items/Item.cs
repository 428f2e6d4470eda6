using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// An item that archers wear or hold, or that appears on flags or in emoji. Its shapes are built once for each direction that it can face.
/// </summary>
public sealed class Item
{
    /// <summary>
    /// Factor that converts lengths in the item table to the coordinates of the items' outlines. In the table, a length of 1 is the
    /// diameter of a head, or half the width of a sticker or prop.
    /// </summary>
    internal const float UnitsPerHead = 100;

    private readonly string flags;
    private readonly Cut[] cuts;

    /// <summary>The item's paper pieces when it faces left (index 0) and right (index 1). Null until first needed.</summary>
    private readonly Piece[]?[] piecesByDirection = new Piece[]?[2];

    private bool? showsTip;
    private readonly Lazy<SKRect> bounds;

    internal Item(string name, ItemKind kind, int rarity, string flags, string definition, Cut[] cuts)
    {
        (Name, Kind, Rarity, this.flags, Definition, this.cuts) = (name, kind, rarity, flags, definition, cuts);
        bounds = new(MeasureBounds);
    }

    public string Name { get; }

    public ItemKind Kind { get; }

    /// <summary>Rarity from 0 (normal) to 3 (legendary), as in <see cref="Look.Rarity"/>.</summary>
    public int Rarity { get; }

    /// <summary>Text that defines the item's shapes, in the syntax of <c>content/Look/items.txt</c>.</summary>
    public string Definition { get; }

    public bool HidesGlasses => flags.Contains('g');

    public bool HidesBeard => flags.Contains('b');

    /// <summary>Whether the pointed tip of an archer's head stays visible while the item is worn. Most hats cover it.</summary>
    public bool ShowsTip => showsTip ??= flags.Contains('t') || (!flags.Contains('r') && !GetPieces(1).Any(piece => !piece.IsBehindHead && CoversCrown(piece)));

    /// <summary>Bounds of the item when it faces right, relative to the centre of the head and in head diameters. y points down.</summary>
    public SKRect Bounds => bounds.Value;

    /// <summary>The "string" entry of a bow's definition, which describes how its limbs are bent. Null for other items.</summary>
    internal Cut? BowString => cuts.FirstOrDefault(cut => cut.OutlineName == "string");

    private SKRect MeasureBounds()
    {
        var all = GetPieces(1).Select(piece => piece.Shape.Bounds).Aggregate(SKRect.Union);
        return new(all.Left / UnitsPerHead, all.Top / UnitsPerHead, all.Right / UnitsPerHead, all.Bottom / UnitsPerHead);
    }

    private static bool CoversCrown(Piece piece) => new[] { -0.1f, 0, 0.1f }.Any(x => piece.Shape.Contains(x * UnitsPerHead, -0.53f * UnitsPerHead));

    /// <summary>Returns the item's paper pieces, from back to front. They are built on the first call for each direction.</summary>
    /// <param name="face">1 if the item faces right, -1 if it faces left.</param>
    internal Piece[] GetPieces(int face) => piecesByDirection[face > 0 ? 1 : 0] ??= PathArena.Keep(() => BuildPieces(face).ToArray());

    private IEnumerable<Piece> BuildPieces(int face)
    {
        var pieces = new List<(Piece Piece, bool Twin)>();
        int latestPiece = 0;                                // index of the latest piece, or of the first in a mirrored pair
        foreach (var cut in cuts.Where(c => c != BowString))
        {
            bool[] sides = cut.HasMirroredCopy ? [true, false] : [false];
            if (cut.Operation == '/')
            {
                latestPiece = pieces.Count;
                foreach (bool twin in sides)
                    pieces.Add((new(cut.Make(face, twin), cut), twin));
            }
            else
                foreach (var (piece, mirrored) in pieces[latestPiece..])
                    foreach (bool twin in sides)
                    {
                        var (shape, _) = cut.Make(face, twin != mirrored);
                        if (cut.Operation == '+')
                            piece.Paste(shape, cut.Color);
                        else
                            piece.CutOut(shape);
                    }
        }

        SKPath below = new();
        foreach (var (piece, _) in pieces)
        {
            yield return piece.AddLightAndShadow(below);
            below = below.With(piece.Shape);
        }
    }

    /// <summary>
    /// Draws the part of the item that is in front of the head, or the part behind it if <paramref name="behind"/> is true.
    /// </summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="at">Centre of the head, or of an item that isn't worn on the head.</param>
    /// <param name="size">Diameter of the head. For stickers and props, half the width.</param>
    /// <param name="face">1 if the item faces right, -1 if it faces left.</param>
    /// <param name="behind">Whether to draw the pieces behind the head.</param>
    /// <param name="wind">Wind, from -1 (full wind to the left) to 1 (full wind to the right).</param>
    /// <param name="edge">Whether to draw an ink outline round the pieces.</param>
    public void Draw(Paper p, SKPoint at, float size, int face = 1, bool behind = false, float wind = 0, bool edge = true)
    {
        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(size / UnitsPerHead);
        if (Kind == ItemKind.Head && !HidesGlasses)
            p.Canvas.RotateDegrees(-7 * face);              // hats tilt back a little, except for those that cover the face
        var pieces = GetPieces(face).Where(s => s.IsBehindHead == behind).ToArray();
        if (edge)
            foreach (var s in pieces)
                s.DrawSwinging(p, face, wind, () => s.DrawEdge(p));
        foreach (var s in pieces)
            s.DrawSwinging(p, face, wind, () => s.Draw(p));
        p.Canvas.Restore();
    }
}
