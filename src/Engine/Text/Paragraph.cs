namespace Kelthorn.Engine;

/// <summary>A line of a <see cref="Paragraph"/>.</summary>
/// <param name="Start">Index of the first character.</param>
/// <param name="End">Index after the last character, including spaces and a newline at the end.</param>
/// <param name="Width">Width at font size 1, without spaces at the end.</param>
/// <param name="Scale">Largest font size on the line, relative to the text's own.</param>
/// <param name="Dots">Whether an ellipsis follows the last character.</param>
internal readonly record struct LineSpan(int Start, int End, float Width, float Scale, bool Dots = false);

/// <summary>Part of a text that has been shaped in a single format. Never extends across a possible line break.</summary>
internal readonly record struct Piece(int Start, Word Word, TextRun Run)
{
    public int Length => Word.Carets.Length - 1;
}

/// <summary>
/// A shaped and measured text that can be broken into lines of any width. All lengths are for font size 1, so that the text needn't be
/// shaped again to try another size.
/// </summary>
internal sealed class Paragraph
{
    /// <summary>The text between two possible line breaks.</summary>
    /// <param name="Start">Index of the first character.</param>
    /// <param name="InkEnd">Index after the last visible character. Only spaces or a newline follow.</param>
    /// <param name="End">Index after the last character.</param>
    /// <param name="Ink">Width up to <paramref name="InkEnd"/>.</param>
    /// <param name="Width">Width including the spaces at the end.</param>
    /// <param name="Scale">Largest font size in the unit, relative to the text's own.</param>
    private readonly record struct Unit(int Start, int InkEnd, int End, float Ink, float Width, float Scale);

    /// <summary>Maximum fraction of a line that may move to the next or previous line to keep a word whole.</summary>
    private const float MayMove = 0.4f;

    private readonly string text;
    private readonly List<TextRun> runs;
    private readonly List<Unit> units = [];
    private readonly List<Piece> pieces = [];

    public Paragraph(string text, List<TextRun> runs)
    {
        this.text = text;
        this.runs = runs;
        for (int start = 0, end; start < text.Length; start = end)
        {
            end = LineBreaks.Next(text, start);
            units.Add(Measure(start, end));
        }
    }

    private Unit Measure(int start, int end)
    {
        int lineEnd = end;
        while (lineEnd > start && LineBreaks.IsNewline(text[lineEnd - 1])) lineEnd--;
        int inkEnd = lineEnd;
        while (inkEnd > start && LineBreaks.IsBlank(text[inkEnd - 1])) inkEnd--;

        float scale = runs[RunAt(start)].Scale;
        float width = 0;
        for (int at = start, to; at < lineEnd; at = to)
        {
            int run = RunAt(at);
            to = run + 1 < runs.Count ? Math.Min(lineEnd, runs[run + 1].Start) : lineEnd;
            pieces.Add(new(at, runs[run].Fonts.Word(text.AsSpan(at, to - at)), runs[run]));
            scale = Math.Max(scale, runs[run].Scale);
            width += pieces[^1].Word.Width * runs[run].Scale;
        }

        float ink = inkEnd == lineEnd ? width : Width(start, inkEnd);
        return new(start, inkEnd, end, ink, width, scale);
    }

    private int RunAt(int index)
    {
        int run = runs.Count - 1;
        while (run > 0 && runs[run].Start > index) run--;
        return run;
    }

    /// <summary>Breaks the text into lines.</summary>
    /// <param name="room">Maximum width of a line, at font size 1.</param>
    /// <returns>The lines, and whether a word had to be broken.</returns>
    public (List<LineSpan> Lines, bool HasBrokenWord) Break(float room)
    {
        var lines = new List<LineSpan>();
        bool parted = false;
        int start = 0;
        float x = 0;                                        // width of the line so far, with the spaces at its end
        float ink = 0;                                      // width of the line so far, without them
        float scale = 0;

        void End(int at)
        {
            lines.Add(new(start, at, ink, scale));
            start = at;
            x = ink = scale = 0;
        }

        foreach (var unit in units)
        {
            if (x + unit.Ink > room && start < unit.Start) End(unit.Start);
            scale = Math.Max(scale, unit.Scale);
            x += unit.Width;
            ink = x - unit.Width + unit.Ink;

            while (ink > room && Reach(start, unit.InkEnd, room) is var at && at < unit.InkEnd)
            {
                parted = true;
                float whole = ink;
                ink = Width(start, at);
                float rest = whole - ink;
                End(at);
                x = rest + unit.Width - unit.Ink;
                ink = rest;
                scale = unit.Scale;
            }
            if (LineBreaks.IsNewline(text[unit.End - 1])) End(unit.End);
        }

        if (start < text.Length || lines.Count == 0 || LineBreaks.IsNewline(text[^1]))
        {
            scale = Math.Max(scale, runs[RunAt(start)].Scale);
            End(text.Length);
        }

        return (lines, parted);
    }

    /// <summary>
    /// Moves line breaks to the nearest word boundary if both lines have enough space. This only affects Chinese and Japanese. Their lines
    /// may break within words, but broken words are hard to read.
    /// </summary>
    /// <param name="lines">Lines to adjust.</param>
    /// <param name="room">Maximum width of a line, at font size 1.</param>
    public void EndAtWords(List<LineSpan> lines, float room)
    {
        for (int i = lines.Count - 1; i > 0; i--)
        {
            var (above, below) = (lines[i - 1], lines[i]);
            if (LineBreaks.IsNewline(text[below.Start - 1]) || LineBreaks.BeginsWord(text, below.Start) || above.Scale != below.Scale)
                continue;

            float minDistance = float.PositiveInfinity;
            for (int u = 1; u < units.Count; u++)
            {
                int at = units[u].Start;
                if (at <= above.Start || at >= below.End || !LineBreaks.BeginsWord(text, at)) continue;

                float shift = at < below.Start ? Width(at, below.Start) : -Width(below.Start, at); // positive if text moves down
                float distance = Math.Abs(shift);
                float maxDistance = MayMove * (shift > 0 ? above : below).Width;
                if (distance >= minDistance || distance > maxDistance) continue;
                if (above.Width - shift > room || below.Width + shift > room) continue;

                minDistance = distance;
                lines[i - 1] = above with { End = at, Width = Width(above.Start, units[u - 1].InkEnd) };
                lines[i] = below with { Start = at, Width = below.Width + shift };
            }
        }
    }

    /// <summary>Returns a line that ends in an ellipsis, without the characters that no longer fit.</summary>
    public LineSpan Shorten(LineSpan line, float room)
    {
        var dots = Dots(line.End);
        int end = Reach(line.Start, line.End, room - dots.Word.Width * dots.Run.Scale);
        while (end > line.Start && (LineBreaks.IsBlank(text[end - 1]) || LineBreaks.IsNewline(text[end - 1]))) end--;
        return line with { End = end, Width = Width(line.Start, end) + dots.Word.Width * dots.Run.Scale, Dots = true };
    }

    /// <summary>Returns the shaped text of a line, from left to right.</summary>
    public IEnumerable<Piece> On(LineSpan line)
    {
        foreach (var (piece, from, to) in Between(line.Start, line.End))
        {
            if (to - from == piece.Length)
            {
                yield return piece;
                continue;
            }

            int start = piece.Start + from;
            yield return piece with { Start = start, Word = piece.Run.Fonts.Word(text.AsSpan(start, to - from)) };
        }
        if (line.Dots) yield return Dots(line.End);
    }

    public float Width(int from, int to) =>
        Between(from, to).Sum(part => (part.Piece.Word.Carets[part.To] - part.Piece.Word.Carets[part.From]) * part.Piece.Run.Scale);

    /// <summary>
    /// Returns the index up to which a part of the text fits into a width. At least one character always counts as fitting.
    /// </summary>
    private int Reach(int start, int end, float room)
    {
        float x = 0;
        int reached = start;
        foreach (var (piece, from, to) in Between(start, end))
        {
            var word = piece.Word;
            for (int i = from + 1; i <= to; i++)
            {
                if (!word.Parts(i)) continue;
                if (x + (word.Carets[i] - word.Carets[from]) * piece.Run.Scale > room && reached > start)
                    return reached;
                reached = piece.Start + i;
            }
            x += (word.Carets[to] - word.Carets[from]) * piece.Run.Scale;
        }
        return end;
    }

    /// <summary>
    /// Returns the character index on a line at which a caret is closest to a horizontal position. A caret never stands after the space or
    /// newline that ends the line.
    /// </summary>
    /// <param name="start">Index of the line's first character.</param>
    /// <param name="end">Index after the line's last character.</param>
    /// <param name="x">Distance from the start of the line, at font size 1.</param>
    public int Nearest(int start, int end, float x)
    {
        if (end > start && (LineBreaks.IsNewline(text[end - 1]) || (end < text.Length && LineBreaks.IsBlank(text[end - 1]))))
            end -= text.AsSpan(start, end - start).EndsWith("\r\n") ? 2 : 1;

        int nearest = start;
        float at = 0;
        float least = Math.Abs(x);
        foreach (var (piece, from, to) in Between(start, end))
        {
            float[] carets = piece.Word.Carets;
            for (int i = from + 1; i <= to; i++)
            {
                float off = Math.Abs(at + (carets[i] - carets[from]) * piece.Run.Scale - x);
                if (!piece.Word.Parts(i) || off >= least) continue;

                nearest = piece.Start + i;
                least = off;
            }
            at += (carets[to] - carets[from]) * piece.Run.Scale;
        }
        return nearest;
    }

    private Piece Dots(int at)
    {
        var run = runs[RunAt(Math.Max(0, at - 1))];
        return new(at, run.Fonts.Word("…"), run);
    }

    /// <summary>Returns the pieces between two character indices, each with the range of its characters that lies between them.</summary>
    private IEnumerable<(Piece Piece, int From, int To)> Between(int start, int end)
    {
        for (int i = First(start); i < pieces.Count && pieces[i].Start < end; i++)
            yield return (pieces[i], Math.Max(start - pieces[i].Start, 0), Math.Min(end - pieces[i].Start, pieces[i].Length));
    }

    /// <summary>Returns the index of the first piece that ends after a character index.</summary>
    private int First(int index)
    {
        int low = 0, high = pieces.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (pieces[middle].Start + pieces[middle].Length > index) high = middle;
            else low = middle + 1;
        }
        return low;
    }
}
