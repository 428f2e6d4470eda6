namespace Kelthorn.Engine;

/// <summary>Character range and size of a line in a <see cref="Paragraph"/>.</summary>
/// <param name="Start">Index of the first character.</param>
/// <param name="End">Index after the last character, including trailing spaces and a newline.</param>
/// <param name="Width">Width at font size 1, without trailing spaces.</param>
/// <param name="Scale">Largest font size on the line, relative to the base font size.</param>
/// <param name="HasEllipsis">Whether an ellipsis follows the last character.</param>
internal readonly record struct LineSpan(int Start, int End, float Width, float Scale, bool HasEllipsis = false);

/// <summary>A shaped piece of text with a single format. Never extends across a possible line break.</summary>
internal readonly record struct Piece(int Start, Word Word, TextRun Run)
{
    public int Length => Word.CaretPositions.Length - 1;
}

/// <summary>
/// Shaped and measured text that can be broken into lines of any width. All lengths are for font size 1, so the text doesn't have to be
/// shaped again for other sizes.
/// </summary>
internal sealed class Paragraph
{
    /// <summary>The text between two possible line breaks.</summary>
    /// <param name="Start">Index of the first character.</param>
    /// <param name="VisibleEnd">Index after the last visible character. Only spaces or a newline follow.</param>
    /// <param name="End">Index after the last character.</param>
    /// <param name="VisibleWidth">Width up to <paramref name="VisibleEnd"/>.</param>
    /// <param name="Width">Width including trailing spaces.</param>
    /// <param name="Scale">Largest font size in the unit, relative to the base font size.</param>
    private readonly record struct Unit(int Start, int VisibleEnd, int End, float VisibleWidth, float Width, float Scale);

    /// <summary>Maximum fraction of a line that may move to the next or previous line to avoid breaking a word.</summary>
    private const float MaxMovedFraction = 0.4f;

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
            end = LineBreaks.FindNext(text, start);
            units.Add(Measure(start, end));
        }
    }

    private Unit Measure(int start, int end)
    {
        int lineEnd = end;
        while (lineEnd > start && LineBreaks.IsNewline(text[lineEnd - 1])) lineEnd--;
        int visibleEnd = lineEnd;
        while (visibleEnd > start && LineBreaks.IsBreakingSpace(text[visibleEnd - 1])) visibleEnd--;

        float scale = runs[RunAt(start)].Scale;
        float width = 0;
        for (int at = start, to; at < lineEnd; at = to)
        {
            int run = RunAt(at);
            to = run + 1 < runs.Count ? Math.Min(lineEnd, runs[run + 1].Start) : lineEnd;
            pieces.Add(new(at, runs[run].Fonts.GetWord(text.AsSpan(at, to - at)), runs[run]));
            scale = Math.Max(scale, runs[run].Scale);
            width += pieces[^1].Word.Width * runs[run].Scale;
        }

        float visibleWidth = visibleEnd == lineEnd ? width : Width(start, visibleEnd);
        return new(start, visibleEnd, end, visibleWidth, width, scale);
    }

    private int RunAt(int index)
    {
        int run = runs.Count - 1;
        while (run > 0 && runs[run].Start > index) run--;
        return run;
    }

    /// <summary>Breaks the text into lines.</summary>
    /// <param name="maxWidth">Maximum width of a line, at font size 1.</param>
    /// <returns>The lines, and whether a word had to be broken.</returns>
    public (List<LineSpan> Lines, bool HasBrokenWord) Break(float maxWidth)
    {
        var lines = new List<LineSpan>();
        bool hasBrokenWord = false;
        int start = 0;
        float x = 0;                                        // width of the line so far, including trailing spaces
        float visibleWidth = 0;                             // width of the line so far, without trailing spaces
        float scale = 0;

        void End(int at)
        {
            lines.Add(new(start, at, visibleWidth, scale));
            start = at;
            x = visibleWidth = scale = 0;
        }

        foreach (var unit in units)
        {
            if (x + unit.VisibleWidth > maxWidth && start < unit.Start) End(unit.Start);
            scale = Math.Max(scale, unit.Scale);
            x += unit.Width;
            visibleWidth = x - unit.Width + unit.VisibleWidth;

            while (visibleWidth > maxWidth && FindFittingEnd(start, unit.VisibleEnd, maxWidth) is var at && at < unit.VisibleEnd)
            {
                hasBrokenWord = true;
                float whole = visibleWidth;
                visibleWidth = Width(start, at);
                float rest = whole - visibleWidth;
                End(at);
                x = rest + unit.Width - unit.VisibleWidth;
                visibleWidth = rest;
                scale = unit.Scale;
            }
            if (LineBreaks.IsNewline(text[unit.End - 1])) End(unit.End);
        }

        if (start < text.Length || lines.Count == 0 || LineBreaks.IsNewline(text[^1]))
        {
            scale = Math.Max(scale, runs[RunAt(start)].Scale);
            End(text.Length);
        }

        return (lines, hasBrokenWord);
    }

    /// <summary>
    /// Moves line breaks from within words to the nearest word boundary if there is enough space. This only affects Chinese and Japanese,
    /// where breaks within words are allowed but make the text harder to read.
    /// </summary>
    /// <param name="lines">Lines to adjust.</param>
    /// <param name="maxWidth">Maximum width of a line, at font size 1.</param>
    public void BreakAtWords(List<LineSpan> lines, float maxWidth)
    {
        for (int i = lines.Count - 1; i > 0; i--)
        {
            var (above, below) = (lines[i - 1], lines[i]);
            if (LineBreaks.IsNewline(text[below.Start - 1]) || LineBreaks.IsWordStart(text, below.Start) || above.Scale != below.Scale)
                continue;

            float minDistance = float.PositiveInfinity;
            for (int u = 1; u < units.Count; u++)
            {
                int at = units[u].Start;
                if (at <= above.Start || at >= below.End || !LineBreaks.IsWordStart(text, at)) continue;

                float shift = at < below.Start ? Width(at, below.Start) : -Width(below.Start, at); // positive if text moves down
                float distance = Math.Abs(shift);
                float maxDistance = MaxMovedFraction * (shift > 0 ? above : below).Width;
                if (distance >= minDistance || distance > maxDistance) continue;
                if (above.Width - shift > maxWidth || below.Width + shift > maxWidth) continue;

                minDistance = distance;
                lines[i - 1] = above with { End = at, Width = Width(above.Start, units[u - 1].VisibleEnd) };
                lines[i] = below with { Start = at, Width = below.Width + shift };
            }
        }
    }

    /// <summary>Truncates a line to fit the given width, including an ellipsis at its end.</summary>
    public LineSpan Shorten(LineSpan line, float maxWidth)
    {
        var ellipsis = GetEllipsis(line.End);
        int end = FindFittingEnd(line.Start, line.End, maxWidth - ellipsis.Word.Width * ellipsis.Run.Scale);
        while (end > line.Start && (LineBreaks.IsBreakingSpace(text[end - 1]) || LineBreaks.IsNewline(text[end - 1]))) end--;
        return line with { End = end, Width = Width(line.Start, end) + ellipsis.Word.Width * ellipsis.Run.Scale, HasEllipsis = true };
    }

    /// <summary>Returns the shaped pieces of a line, from left to right.</summary>
    public IEnumerable<Piece> GetPieces(LineSpan line)
    {
        foreach (var (piece, from, to) in GetPiecesBetween(line.Start, line.End))
        {
            if (to - from == piece.Length)
            {
                yield return piece;
                continue;
            }

            int start = piece.Start + from;
            yield return piece with { Start = start, Word = piece.Run.Fonts.GetWord(text.AsSpan(start, to - from)) };
        }
        if (line.HasEllipsis) yield return GetEllipsis(line.End);
    }

    public float Width(int from, int to) =>
        GetPiecesBetween(from, to).Sum(part => (part.Piece.Word.CaretPositions[part.To] - part.Piece.Word.CaretPositions[part.From]) * part.Piece.Run.Scale);

    /// <summary>
    /// Returns the index after the last character that fits into the given width. The first character is always included, even if it is too
    /// wide.
    /// </summary>
    private int FindFittingEnd(int start, int end, float maxWidth)
    {
        float x = 0;
        int reached = start;

        foreach (var (piece, from, to) in GetPiecesBetween(start, end))
        {
            var word = piece.Word;
            for (int i = from + 1; i <= to; i++)
            {
                if (!word.CanSplitAt(i)) continue;
                if (x + (word.CaretPositions[i] - word.CaretPositions[from]) * piece.Run.Scale > maxWidth && reached > start)
                    return reached;
                reached = piece.Start + i;
            }

            x += (word.CaretPositions[to] - word.CaretPositions[from]) * piece.Run.Scale;
        }

        return end;
    }

    /// <summary>
    /// Returns the character index of the caret position closest to <paramref name="x"/> on a line. Never returns the index after the space
    /// or newline that ends the line, because a caret there appears on the next line.
    /// </summary>
    /// <param name="start">Index of the line's first character.</param>
    /// <param name="end">Index after the line's last character.</param>
    /// <param name="x">Distance from the start of the line, at font size 1.</param>
    public int FindNearestIndex(int start, int end, float x)
    {
        if (end > start && (LineBreaks.IsNewline(text[end - 1]) || (end < text.Length && LineBreaks.IsBreakingSpace(text[end - 1]))))
            end -= text.AsSpan(start, end - start).EndsWith("\r\n") ? 2 : 1;

        int nearest = start;
        float at = 0;
        float minDistance = Math.Abs(x);
        foreach (var (piece, from, to) in GetPiecesBetween(start, end))
        {
            float[] carets = piece.Word.CaretPositions;
            for (int i = from + 1; i <= to; i++)
            {
                float distance = Math.Abs(at + (carets[i] - carets[from]) * piece.Run.Scale - x);
                if (!piece.Word.CanSplitAt(i) || distance >= minDistance) continue;

                nearest = piece.Start + i;
                minDistance = distance;
            }
            at += (carets[to] - carets[from]) * piece.Run.Scale;
        }
        return nearest;
    }

    private Piece GetEllipsis(int at)
    {
        var run = runs[RunAt(Math.Max(0, at - 1))];
        return new(at, run.Fonts.GetWord("…"), run);
    }

    /// <summary>
    /// Returns the pieces that overlap a range of characters, each with the start and end of the overlap as indices within the piece.
    /// </summary>
    private IEnumerable<(Piece Piece, int From, int To)> GetPiecesBetween(int start, int end)
    {
        for (int i = FindPieceIndex(start); i < pieces.Count && pieces[i].Start < end; i++)
            yield return (pieces[i], Math.Max(start - pieces[i].Start, 0), Math.Min(end - pieces[i].Start, pieces[i].Length));
    }

    /// <summary>Returns the index of the first piece that ends after the given character index.</summary>
    private int FindPieceIndex(int index)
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
