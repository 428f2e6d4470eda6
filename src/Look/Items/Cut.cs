using System.Globalization;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// One cut of the table: a word, its numbers and points, a colour, and where it lies. The table's own head explains the signs.
/// </summary>
internal sealed class Cut(char laid, bool behind, ItemKind kind)
{
    private static readonly SKPoint[] Eyes = [P(0.06f, 0), P(0.32f, 0)];

    private readonly float axis = kind is ItemKind.Glasses or ItemKind.Beard ? 0.19f : 0;      // those fold and mirror between the eyes
    private readonly List<SKPoint> places = [];
    private readonly List<Copy> near = [], far = [];          // copies made before and after it is put in its place
    private float scale = 1, turn;

    /// <summary>'/' a new piece, '+' pasted on the piece before, '-' cut out of it.</summary>
    public char Laid => laid;

    /// <summary>Behind the head.</summary>
    public bool Behind => behind;

    public string Word { get; private set; } = "";
    public SKColor Color { get; private set; }
    public bool Twin { get; private set; }
    public float Sway { get; private set; }
    public List<float> Numbers { get; } = [];
    public List<SKPoint> Points { get; } = [];

    public void Read(string token)
    {
        if (Word == "")
            Word = Outlines.Knows(token) ? token : throw new FormatException($"nobody knows how to cut \"{token}\".");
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

    /// <summary>Where it swings.</summary>
    public SKPoint Foot => places.Count > 0 ? places[0] : Points.Count > 0 ? Points[0] : default;

    /// <summary>
    /// The outline with its copies in place, and the half right of its fold. <paramref name="face"/> is -1 for one that looks left.
    /// </summary>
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
            bool petals = near.Concat(far).Any(c => c.Turn != 0);             // petals have a fold each, a row has one
            foreach (var m in Copies(all, far))
            {
                SKMatrix to = m.PostConcat(end),
                    crease = petals ? to : own.PostConcat(SKMatrix.CreateTranslation(place.X, place.Y)).PostConcat(end);
                var placed = Moved(one, to);
                SKPoint o = places.Count > 1 && !petals ? end.MapPoint(axis, 0) : crease.MapPoint(places.Count > 0 ? 0 : axis, 0),
                    across = crease.MapVector(9, 0);
                if (across.X < 0)
                    across = Mul(across, -1);                   // the darker half is always the right one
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

    /// <summary>So many in a row or fan, each turned and moved a step further than the last; the middle one stays where it is.</summary>
    private readonly record struct Copy(int Count, float Turn, SKPoint Step)
    {
        // x5,.2 or x5,.2,.1 or x5^20
        public static Copy Read(string token)
        {
            int end = token.IndexOfAny(['^', ',']);
            if (end < 0 || !int.TryParse(token[1..end], out int count))
                throw new FormatException($"\"{token}\" should say how many, and how far apart.");
            string step = token[(end + 1)..];
            if (token[end] == '^')
                return new(count, TableLine.ToNumber(step), default);
            return new(count, 0, step.Contains(',') ? TableLine.ToPoint(step) : P(TableLine.ToNumber(step), 0));
        }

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
