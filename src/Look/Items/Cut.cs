using System.Globalization;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A paper shape that is part of an item: its outline, colour, position and copies. The top of <c>content/Look/items.txt</c> explains how
/// shapes are written.
/// </summary>
internal sealed class Cut(char laid, bool behind, ItemKind kind)
{
    private static readonly SKPoint[] Eyes = [P(0.06f, 0), P(0.32f, 0)];

    /// <summary>
    /// Position of the vertical axis about which the shape is folded and mirrored. For glasses and beards, the axis lies between the eyes.
    /// </summary>
    private readonly float axis = kind is ItemKind.Glasses or ItemKind.Beard ? 0.19f : 0;

    private readonly List<SKPoint> places = [];

    /// <summary>
    /// Copies that are made before the shape is moved to its position. A fan of copies turns about the shape's own origin.
    /// </summary>
    private readonly List<Copy> near = [];

    /// <summary>
    /// Copies that are made after the shape has been moved to its position. A fan of copies turns about the centre of the head.
    /// </summary>
    private readonly List<Copy> far = [];

    private float scale = 1;
    private float turn;

    /// <summary>
    /// How the shape is applied: '/' starts a new piece, '+' pastes the shape on the previous piece, and '-' cuts it out of that piece.
    /// </summary>
    public char Laid => laid;

    /// <summary>Whether the piece lies behind the head.</summary>
    public bool Behind => behind;

    /// <summary>Name of the outline that <see cref="Outlines"/> creates for this shape.</summary>
    public string Word { get; private set; } = "";

    public SKColor Color { get; private set; }

    /// <summary>Whether the shape also has a mirrored copy.</summary>
    public bool Twin { get; private set; }

    /// <summary>Angle by which the piece swings in full wind, in degrees.</summary>
    public float Sway { get; private set; }

    /// <summary>Measurements of the outline. Their meaning depends on the outline's name.</summary>
    public List<float> Numbers { get; } = [];

    /// <summary>Points of the outline, such as the corners of a polygon.</summary>
    public List<SKPoint> Points { get; } = [];

    /// <summary>
    /// Point about which the piece swings in the wind, relative to the centre of the head. 1 is the diameter of the head.
    /// </summary>
    public SKPoint Foot
    {
        get
        {
            if (places.Count > 0)
                return places[0];
            return Points.Count > 0 ? Points[0] : default;
        }
    }

    /// <summary>Reads a word of the shape's definition.</summary>
    public void Read(string token)
    {
        if (Word == "")
            Word = Outlines.Knows(token) ? token : throw new FormatException($"\"{token}\" is not a known shape.");
        else if (token == "|")
            Twin = true;
        else if (token == "@eyes")
            places.AddRange(Eyes);
        else if (token[0] == '@')
            places.Add(TableLine.ToPoint(token[1..]));
        else if (token[0] == '^')
            turn = TableLine.ToNumber(token[1..]);
        else if (token[0] == '*')
            scale = TableLine.ToNumber(token[1..]);
        else if (token[0] == '~')
            Sway = TableLine.ToNumber(token[1..]);
        else if (token[0] == 'x')
            (places.Count > 0 ? far : near).Add(Copy.Read(token));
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
    /// Builds the outline with all its copies. The second path is the part to the right of the fold, which is drawn darker.
    /// </summary>
    /// <param name="face">1 for an item that faces right, -1 for one that faces left.</param>
    /// <param name="twin">Whether to build the mirrored copy instead of the shape itself.</param>
    public (SKPath Shape, SKPath Dark) Make(int face, bool twin = false)
    {
        var one = Outlines.Of(this);
        SKPath shape = new(), dark = new();
        SKMatrix end = SKMatrix.CreateScale(face * Item.Scale, Item.Scale);
        if (twin)
            end = (kind == ItemKind.Bow ? SKMatrix.CreateScale(1, -1) : SKMatrix.CreateScale(-1, 1, axis, 0)).PostConcat(end);

        foreach (SKPoint place in places.Count > 0 ? places : [default])
        {
            var own = SKMatrix.CreateScale(scale, scale).PostConcat(SKMatrix.CreateRotationDegrees(turn));
            var all = Copies([own], near).Select(m => m.PostConcat(SKMatrix.CreateTranslation(place.X, place.Y)));

            // Copies in a fan, such as petals, are folded one by one. Copies in a row have a common fold.
            bool petals = near.Concat(far).Any(c => c.Turn != 0);
            foreach (var m in Copies(all, far))
            {
                SKMatrix to = m.PostConcat(end);
                SKMatrix crease = petals ? to : own.PostConcat(SKMatrix.CreateTranslation(place.X, place.Y)).PostConcat(end);
                var placed = Moved(one, to);

                // Shapes at several positions, such as both eyes, also have a common fold: the axis.
                bool isFoldedAtAxis = places.Count > 1 && !petals;
                float creaseX = places.Count > 0 ? 0 : axis;
                SKPoint o = isFoldedAtAxis ? end.MapPoint(axis, 0) : crease.MapPoint(creaseX, 0);
                SKPoint across = crease.MapVector(9, 0);
                if (across.X < 0)
                    across = Mul(across, -1);                   // the right half is always the darker one
                SKPoint along = P(-across.Y, across.X);
                var half = Poly(0, o + along, o - along, o - along + across, o + along + across);

                shape = shape.With(placed);
                dark = dark.With(placed.Within(half));
            }
        }

        return (shape, dark);
    }

    private static IEnumerable<SKMatrix> Copies(IEnumerable<SKMatrix> of, List<Copy> copies) =>
        copies.Aggregate(of, (all, copy) => [.. all.SelectMany(copy.Spread)]);

    /// <summary>
    /// Copies of a shape in a row or a fan. Each copy is moved and turned one step further than the previous one, and the middle of the row
    /// or fan stays at the original position.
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

        /// <summary>Returns the transformation of each copy.</summary>
        /// <param name="one">Transformation of the original shape.</param>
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
