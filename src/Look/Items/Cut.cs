using System.Globalization;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>One cut of the table: a word, its numbers and points, a colour, and where it lies. The table's own head explains the signs.</summary>
internal sealed class Cut(char laid, bool behind, ItemKind kind)
{
    public char Laid => laid;                                // '/' a new piece, '+' pasted on the piece before, '-' cut out of it
    public bool Behind => behind;                            // behind the head
    public string Word { get; private set; } = "";
    public SKColor Color { get; private set; }
    public bool Twin { get; private set; }
    public float Sway { get; private set; }
    public List<float> Numbers { get; } = [];
    public List<SKPoint> Points { get; } = [];

    private readonly float axis = kind is ItemKind.Glasses or ItemKind.Beard ? 0.19f : 0;              // things on the face fold and mirror between the eyes
    private float scale = 1, turn;
    private readonly List<SKPoint> places = [];
    private readonly List<(int Count, float Turn, SKPoint Step)> near = [], far = [];          // copies made before and after it is put in its place

    private static readonly SKPoint[] Eyes = [P(0.06f, 0), P(0.32f, 0)];

    public void Read(string token)
    {
        if (Word == "") Word = token;
        else if (token[0] == '@') places.AddRange(token == "@eyes" ? Eyes : [Point(token[1..])]);
        else if (token[0] == '^') turn = Number(token[1..]);
        else if (token[0] == '*') scale = Number(token[1..]);
        else if (token[0] == '~') Sway = Number(token[1..]);
        else if (token == "|") Twin = true;
        else if (token[0] == 'x' && char.IsDigit(token[1]))
        {
            int end = token.IndexOfAny(['^', ',']);
            (places.Count > 0 ? far : near).Add((int.Parse(token[1..end]), token[end] == '^' ? Number(token[(end + 1)..]) : 0, token[end] == ',' ? Point(token[(end + 1)..]) : default));
        }
        else if (Palette.TryGet(token, out var color)) Color = color;
        else if (token.Contains(',')) Points.Add(Point(token));
        else Numbers.Add(Number(token));
    }

    private static float Number(string s) => float.TryParse(s, CultureInfo.InvariantCulture, out float f) ? f : throw new FormatException($"\"{s}\" is neither a number nor a colour.");

    /// <summary>The table counts up; the canvas counts down.</summary>
    private static SKPoint Point(string s) { var c = s.Split(','); return P(Number(c[0]), c.Length > 1 ? -Number(c[1]) : 0); }

    /// <summary>Where it swings.</summary>
    public SKPoint Foot => places.Count > 0 ? places[0] : Points.Count > 0 ? Points[0] : default;

    /// <summary>The outline with its copies in place, and the half right of its fold. <paramref name="face"/> is -1 for one that looks left.</summary>
    public (SKPath Shape, SKPath Dark) Make(int face, bool twin = false)
    {
        var one = Outlines.Of(this);
        SKPath shape = new(), dark = new();
        SKMatrix end = SKMatrix.CreateScale(face * Item.Scale, Item.Scale);
        if (twin) end = (kind == ItemKind.Bow ? SKMatrix.CreateScale(1, -1) : SKMatrix.CreateScale(-1, 1, axis, 0)).PostConcat(end);
        foreach (SKPoint place in places.Count > 0 ? places : [default])
        {
            var own = SKMatrix.CreateScale(scale, scale).PostConcat(SKMatrix.CreateRotationDegrees(turn));
            var all = Copies([own], near).Select(m => m.PostConcat(SKMatrix.CreateTranslation(place.X, place.Y)));
            bool petals = near.Concat(far).Any(c => c.Turn != 0);             // petals have a fold each, a row has one
            foreach (var m in Copies(all, far))
            {
                SKMatrix to = m.PostConcat(end), crease = petals ? to : own.PostConcat(SKMatrix.CreateTranslation(place.X, place.Y)).PostConcat(end);
                var placed = Moved(one, to);
                SKPoint o = places.Count > 1 && !petals ? end.MapPoint(axis, 0) : crease.MapPoint(places.Count > 0 ? 0 : axis, 0), across = crease.MapVector(9, 0);
                if (across.X < 0) across = Mul(across, -1);                   // the darker half is always the right one
                SKPoint along = P(-across.Y, across.X);
                var half = Poly(0, o + along, o - along, o - along + across, o + along + across);
                shape = shape.With(placed);
                dark = dark.With(placed.Within(half));
            }
        }
        return (shape, dark);
    }

    private static IEnumerable<SKMatrix> Copies(IEnumerable<SKMatrix> of, List<(int Count, float Turn, SKPoint Step)> copies)
    {
        foreach (var (count, turn, step) in copies)
            of = [.. of.SelectMany(m => Enumerable.Range(0, count).Select(i => i - (count - 1) / 2f)
                .Select(i => m.PostConcat(SKMatrix.CreateRotationDegrees(turn * i)).PostConcat(SKMatrix.CreateTranslation(step.X * i, step.Y * i))))];
        return of;
    }
}
