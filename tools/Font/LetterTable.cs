using System.Globalization;
using System.Numerics;
using System.Text;

namespace Kelthorn.Tools.Font;

/// <summary>Reads the letter descriptions from letters.txt. README.md explains the notation.</summary>
internal sealed class LetterTable
{
    private readonly Dictionary<char, Letter> letters = [];

    public static List<Letter> Read()
    {
        using var file = typeof(LetterTable).Assembly.GetManifestResourceStream("letters.txt")!;
        using var reader = new StreamReader(file);
        var table = new LetterTable();
        while (reader.ReadLine() is { } line) table.Add(line.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        return [.. table.letters.Values.Distinct()];
    }

    private void Add(string[] words)
    {
        if (words.Length == 0 || words[0].StartsWith("//")) return;
        if (words[0] == "marked:")
        {
            foreach (char c in string.Concat(words[1..])) letters.Add(c, Compose(c));
            return;
        }
        var letter = Parse(words);
        foreach (char c in letter.Chars) letters.Add(c, letter);
    }

    private Letter Parse(string[] words)
    {
        var letter = new Letter { Chars = ParseCharacters(words[0]) };
        List<Knot> stroke = [];

        foreach (string word in words[1..])
        {
            if (word == "/")
            {
                letter.Strokes.Add(stroke);
                stroke = [];
            }
            else if (word[0] is '=' or '|' or '%') CopyStrokes(letter, word);
            else if (word.StartsWith("pen")) letter.PenScale = ParseNumber(word[3..]);
            else if (word.StartsWith("left")) letter.LeftCorrection = ParseNumber(word[4..]);
            else if (word.StartsWith("right")) letter.RightCorrection = ParseNumber(word[5..]);
            else stroke.Add(ParseKnot(word));
        }

        letter.Strokes.Add(stroke);
        letter.Strokes.RemoveAll(s => s.Count == 0);
        return letter;
    }

    /// <summary>Parses the characters that share a glyph. They can also be written as Unicode code points, such as U+0020+00A0.</summary>
    private static string ParseCharacters(string word) => word.StartsWith("U+")
        ? string.Concat(word[2..].Split('+').Select(code => (char)Convert.ToInt32(code, 16)))
        : word;

    /// <summary>
    /// Copies the strokes of another letter: =o as they are, |o mirrored, %o rotated by 180 degrees. A number after the letter shifts the
    /// copy horizontally.
    /// </summary>
    private void CopyStrokes(Letter letter, string word)
    {
        var source = letters[word[1]];
        if (letter.PenScale == 1) letter.PenScale = source.PenScale;
        float shift = word.Length > 2 ? ParseNumber(word[2..]) : 0;
        float width = source.Strokes.SelectMany(s => s).Max(k => k.Position.X);

        letter.Strokes.AddRange(source.Strokes.Select(stroke => stroke.ConvertAll(k => word[0] switch
        {
            '|' => k with { Position = new(width - k.Position.X + shift, k.Position.Y), Heading = MathF.PI - k.Heading },
            '%' => k with { Position = new(width - k.Position.X + shift, source.Height - k.Position.Y), Heading = MathF.PI + k.Heading },
            _ => k with { Position = k.Position + new Vector2(shift, 0) },
        })));
    }

    /// <summary>Parses a knot: x,y, then optionally a heading (u, d, l, r or @degrees) and a pen scale (*0.8).</summary>
    private static Knot ParseKnot(string word)
    {
        float pen = 1;
        float? heading = null;
        if (word.IndexOf('*') is > 0 and var star)
        {
            pen = ParseNumber(word[(star + 1)..]);
            word = word[..star];
        }
        if (word.IndexOf('@') is > 0 and var at)
        {
            heading = ParseNumber(word[(at + 1)..]) * MathF.PI / 180;
            word = word[..at];
        }
        else if ("ruld".IndexOf(word[^1]) is >= 0 and var quarters)
        {
            heading = quarters * MathF.PI / 2;
            word = word[..^1];
        }

        string[] xy = word.Split(',');
        return new(new(ParseNumber(xy[0]), ParseNumber(xy[1])), heading, pen);
    }

    private static float ParseNumber(string word) => float.Parse(word, CultureInfo.InvariantCulture);

    /// <summary>
    /// Composes an accented letter from its base letter and mark, such as é from e and the acute accent. Marks above the letter are
    /// centred. Marks below it hang from its rightmost point on the baseline.
    /// </summary>
    private Letter Compose(char c)
    {
        string parts = c.ToString().Normalize(NormalizationForm.FormD);
        var (body, mark) = (letters[parts[0]], letters[parts[1]]);
        bool above = mark.Strokes.SelectMany(s => s).All(k => k.Position.Y >= 0);
        if (above && "iі".Contains(parts[0])) body = letters['ı']; // the mark replaces the dot
        Knot[] knots = [.. body.Strokes.SelectMany(s => s)];
        float markHeight = body.Height == FontMetrics.XHeight ? FontMetrics.LowercaseMark : FontMetrics.CapitalMark;
        var at = above
            ? new Vector2((knots.Min(k => k.Position.X) + knots.Max(k => k.Position.X)) / 2, markHeight)
            : new Vector2(knots.Where(k => k.Position.Y == 0).Max(k => k.Position.X), 0);
        return new()
        {
            Chars = c.ToString(),
            Strokes = body.Strokes,
            Marks = [(mark, at)],
            PenScale = body.PenScale,
            LeftCorrection = body.LeftCorrection,
            RightCorrection = body.RightCorrection,
        };
    }
}
