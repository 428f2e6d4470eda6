using System.Globalization;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A paper shape in an item's definition: its outline, colour, position and copies. The syntax is explained at the top of
/// <c>content/Look/items.txt</c>.
/// </summary>
internal sealed class Cut(char operation, bool isBehindHead, ItemKind kind)
{
    private static readonly SKPoint[] Eyes = [P(0.06f, 0), P(0.32f, 0)];

    /// <summary>
    /// X coordinate of the shape's fold line and mirror axis, in head diameters. For glasses and beards, it lies between the eyes.
    /// </summary>
    private readonly float axisX = kind is ItemKind.Glasses or ItemKind.Beard ? 0.19f : 0;

    private readonly List<SKPoint> positions = [];

    /// <summary>
    /// Rows and fans of copies created before the shape is moved into position. Fans rotate around the shape's own origin.
    /// </summary>
    private readonly List<Copy> copiesBeforeMove = [];

    /// <summary>
    /// Rows and fans of copies created after the shape has been moved into position. Fans rotate around the centre of the head.
    /// </summary>
    private readonly List<Copy> copiesAfterMove = [];

    private float scale = 1;
    private float angle;

    /// <summary>
    /// How the shape is applied: '/' starts a new piece of paper, '+' pastes the shape onto the previous piece, and '-' cuts it out of that
    /// piece.
    /// </summary>
    public char Operation => operation;

    /// <summary>Whether the shape is drawn behind the archer's head.</summary>
    public bool IsBehindHead => isBehindHead;

    /// <summary>Name of the shape's outline in <see cref="Outlines"/>, such as "disc".</summary>
    public string OutlineName { get; private set; } = "";

    public SKColor Color { get; private set; }

    public bool HasMirroredCopy { get; private set; }

    /// <summary>Angle that the shape swings in full wind, in degrees. 0 if it doesn't hang loose.</summary>
    public float Sway { get; private set; }

    /// <summary>Numeric parameters of the outline, such as its width. Their meaning depends on <see cref="OutlineName"/>.</summary>
    public List<float> Numbers { get; } = [];

    /// <summary>Points of the outline, such as the corners of a polygon.</summary>
    public List<SKPoint> Points { get; } = [];

    /// <summary>Pivot around which the shape swings in the wind, relative to the centre of the head and in head diameters.</summary>
    public SKPoint SwingPivot
    {
        get
        {
            if (positions.Count > 0)
                return positions[0];
            return Points.Count > 0 ? Points[0] : default;
        }
    }

    /// <summary>Parses the next word of the shape's definition.</summary>
    public void Read(string token)
    {
        if (OutlineName == "")
            OutlineName = Outlines.Contains(token) ? token : throw new FormatException($"\"{token}\" is not a known shape.");
        else if (token == "|")
            HasMirroredCopy = true;
        else if (token == "@eyes")
            positions.AddRange(Eyes);
        else if (token[0] == '@')
            positions.Add(TableLine.ToPoint(token[1..]));
        else if (token[0] == '^')
            angle = TableLine.ToNumber(token[1..]);
        else if (token[0] == '*')
            scale = TableLine.ToNumber(token[1..]);
        else if (token[0] == '~')
            Sway = TableLine.ToNumber(token[1..]);
        else if (token[0] == 'x')
            (positions.Count > 0 ? copiesAfterMove : copiesBeforeMove).Add(Copy.Read(token));
        else if (Palette.TryGet(token, out SKColor color))
            Color = color;
        else if (token.Contains(','))
            Points.Add(TableLine.ToPoint(token));
        else if (float.TryParse(token, CultureInfo.InvariantCulture, out float number))
            Numbers.Add(number);
        else
            throw new FormatException($"\"{token}\" is neither a number nor a colour.");
    }

    /// <summary>
    /// Builds the shape with all its copies. The second path is the part to the right of the fold line, which is drawn darker.
    /// </summary>
    /// <param name="face">1 if the item faces right, -1 if it faces left.</param>
    /// <param name="isMirrored">Whether to build the mirrored copy instead of the shape itself.</param>
    public (SKPath Shape, SKPath Dark) Make(int face, bool isMirrored = false)
    {
        var one = Outlines.Create(this);
        SKPath shape = new(), dark = new();
        SKMatrix end = SKMatrix.CreateScale(face * Item.UnitsPerHead, Item.UnitsPerHead);
        if (isMirrored)
            end = (kind == ItemKind.Bow ? SKMatrix.CreateScale(1, -1) : SKMatrix.CreateScale(-1, 1, axisX, 0)).PostConcat(end);

        foreach (SKPoint position in positions.Count > 0 ? positions : [default])
        {
            var own = SKMatrix.CreateScale(scale, scale).PostConcat(SKMatrix.CreateRotationDegrees(angle));
            var all = ApplyCopies([own], copiesBeforeMove).Select(m => m.PostConcat(SKMatrix.CreateTranslation(position.X, position.Y)));

            // Copies in a fan, such as petals, are folded one by one. Copies in a row share one fold.
            bool petals = copiesBeforeMove.Concat(copiesAfterMove).Any(c => c.Turn != 0);
            foreach (var m in ApplyCopies(all, copiesAfterMove))
            {
                SKMatrix to = m.PostConcat(end);
                SKMatrix crease = petals ? to : own.PostConcat(SKMatrix.CreateTranslation(position.X, position.Y)).PostConcat(end);
                var placed = Moved(one, to);

                // Shapes at several positions, such as both eyes, also share one fold, which lies on the axis.
                bool isFoldedAtAxis = positions.Count > 1 && !petals;
                float creaseX = positions.Count > 0 ? 0 : axisX;
                SKPoint o = isFoldedAtAxis ? end.MapPoint(axisX, 0) : crease.MapPoint(creaseX, 0);
                SKPoint across = crease.MapVector(9, 0);
                if (across.X < 0)
                    across = Mul(across, -1);               // the right half is always darker
                SKPoint along = P(-across.Y, across.X);
                var half = Poly(0, o + along, o - along, o - along + across, o + along + across);

                shape = shape.With(placed);
                dark = dark.With(placed.Intersect(half));
            }
        }

        return (shape, dark);
    }

    private static IEnumerable<SKMatrix> ApplyCopies(IEnumerable<SKMatrix> of, List<Copy> copies) =>
        copies.Aggregate(of, (all, copy) => [.. all.SelectMany(copy.Spread)]);

    /// <summary>
    /// A row or fan of copies, centred on the original shape. Each copy is moved and rotated one step further than the previous one.
    /// </summary>
    private readonly record struct Copy(int Count, float Turn, SKPoint Step)
    {
        // Examples: x5,.2 (horizontal distance), x5,.2,.1 (distance in x and y), x5^20 (angle).
        public static Copy Read(string token)
        {
            int end = token.IndexOfAny(['^', ',']);
            if (end < 0 || !int.TryParse(token[1..end], out int count))
                throw new FormatException($"\"{token}\" must give the number of copies and their distance or angle.");
            string step = token[(end + 1)..];
            if (token[end] == '^')
                return new(count, TableLine.ToNumber(step), default);
            return new(count, 0, step.Contains(',') ? TableLine.ToPoint(step) : P(TableLine.ToNumber(step), 0));
        }

        /// <summary>Returns the transformation matrix of each copy.</summary>
        /// <param name="one">Transformation matrix of the original shape.</param>
        public IEnumerable<SKMatrix> Spread(SKMatrix one)
        {
            for (int i = 0; i < Count; i++)
            {
                float from = i - (Count - 1) / 2f;
                yield return one.PostConcat(SKMatrix.CreateRotationDegrees(Turn * from))
                    .PostConcat(SKMatrix.CreateTranslation(Step.X * from, Step.Y * from));
            }
        }
    }
}
