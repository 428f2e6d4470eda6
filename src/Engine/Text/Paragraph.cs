namespace Kelthorn.Engine;

/// <summary>A line from one character up to another. <paramref name="Width"/> is without the blanks at its end.</summary>
internal readonly record struct LineSpan(int Start, int End, float Width, float Scale, bool Dots = false);

/// <summary>Shaped text of one look, on one line.</summary>
internal readonly record struct Piece(int Start, Word Word, TextRun Run)
{
    public int Length => Word.Carets.Length - 1;
}

/// <summary>
/// A text, shaped and measured, which can be broken into lines for any room. All lengths are for size 1,
/// so that looking for a size that fits only counts lines anew.
/// </summary>
internal sealed class Paragraph
{
    /// <summary>What stays on one line. Behind <paramref name="InkEnd"/> there are only blanks or a line break.</summary>
    private readonly record struct Unit(int Start, int InkEnd, int End, float Ink, float Width, float Scale);

    /// <summary>How much of a line may go to its neighbour to keep a word whole.</summary>
    private const float MayMove = 0.4f;

    private readonly string text;
    private readonly List<TextRun> runs;
    private readonly List<Unit> units = [];
    private readonly List<Piece> pieces = [];

    public Paragraph(string text, List<TextRun> runs)
    {
        (this.text, this.runs) = (text, runs);
        for (int start = 0, end; start < text.Length; start = end)
        {
            end = LineBreaks.Next(text, start);
            units.Add(Measure(start, end));
        }
    }

    private Unit Measure(int start, int end)
    {
        int shown = end, ink;
        while (shown > start && LineBreaks.IsNewline(text[shown - 1])) shown--;
        for (ink = shown; ink > start && LineBreaks.IsBlank(text[ink - 1]);) ink--;

        float scale = runs[RunAt(start)].Scale, width = 0;
        for (int at = start, to; at < shown; at = to)
        {
            int run = RunAt(at);
            to = run + 1 < runs.Count ? Math.Min(shown, runs[run + 1].Start) : shown;
            pieces.Add(new(at, runs[run].Fonts.Word(text.AsSpan(at, to - at)), runs[run]));
            scale = Math.Max(scale, runs[run].Scale);
            width += pieces[^1].Word.Width * runs[run].Scale;
        }
        return new(start, ink, end, ink == shown ? width : Width(start, ink), width, scale);
    }

    private int RunAt(int index)
    {
        int run = runs.Count - 1;
        while (run > 0 && runs[run].Start > index) run--;
        return run;
    }

    /// <summary>The lines in a room of this width, and whether a word had to be parted.</summary>
    public (List<LineSpan> Lines, bool Parted) Break(float room)
    {
        var lines = new List<LineSpan>();
        bool parted = false;
        int start = 0;
        float x = 0, ink = 0, scale = 0;

        void End(int at)
        {
            lines.Add(new(start, at, ink, scale));
            (start, x, ink, scale) = (at, 0, 0, 0);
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
                (x, ink, scale) = (rest + unit.Width - unit.Ink, rest, unit.Scale);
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
    /// Lets lines end where the nearest word does, if both lines have room for it. Only Chinese and Japanese lines end elsewhere:
    /// they may, but a parted word is hard to read.
    /// </summary>
    public void EndAtWords(List<LineSpan> lines, float room)
    {
        for (int i = lines.Count - 1; i > 0; i--)
        {
            var (above, below) = (lines[i - 1], lines[i]);
            if (LineBreaks.IsNewline(text[below.Start - 1]) || LineBreaks.BeginsWord(text, below.Start) || above.Scale != below.Scale) continue;
            float least = float.PositiveInfinity;
            for (int u = 1; u < units.Count; u++)
            {
                int at = units[u].Start;
                if (at <= above.Start || at >= below.End || !LineBreaks.BeginsWord(text, at)) continue;
                float down = at < below.Start ? Width(at, below.Start) : -Width(below.Start, at), moved = Math.Abs(down);
                if (moved >= least || moved > MayMove * (down > 0 ? above : below).Width || above.Width - down > room || below.Width + down > room) continue;
                least = moved;
                lines[i - 1] = above with { End = at, Width = Width(above.Start, units[u - 1].InkEnd) };
                lines[i] = below with { Start = at, Width = below.Width + down };
            }
        }
    }

    /// <summary>The line with an ellipsis at its end, shorter if it must be.</summary>
    public LineSpan Shorten(LineSpan line, float room)
    {
        var dots = Dots(line.End);
        int end = Reach(line.Start, line.End, room - dots.Word.Width * dots.Run.Scale);
        while (end > line.Start && (LineBreaks.IsBlank(text[end - 1]) || LineBreaks.IsNewline(text[end - 1]))) end--;
        return line with { End = end, Width = Width(line.Start, end) + dots.Word.Width * dots.Run.Scale, Dots = true };
    }

    /// <summary>Everything that stands on a line, from left to right.</summary>
    public IEnumerable<Piece> On(LineSpan line)
    {
        foreach (var (piece, from, to) in Between(line.Start, line.End))
            yield return to - from == piece.Length ? piece : piece with { Start = piece.Start + from, Word = piece.Run.Fonts.Word(text.AsSpan(piece.Start + from, to - from)) };
        if (line.Dots) yield return Dots(line.End);
    }

    public float Width(int from, int to) => Between(from, to).Sum(part => (part.Piece.Word.Carets[part.To] - part.Piece.Word.Carets[part.From]) * part.Piece.Run.Scale);

    /// <summary>How far the text from one character to another gets in the room; at least one sign.</summary>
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
                if (x + (word.Carets[i] - word.Carets[from]) * piece.Run.Scale > room && reached > start) return reached;
                reached = piece.Start + i;
            }
            x += (word.Carets[to] - word.Carets[from]) * piece.Run.Scale;
        }
        return end;
    }

    /// <summary>The place between two characters of a line that is nearest to a distance from its beginning. The blank or line break that ended the line stays behind it.</summary>
    public int Nearest(int start, int end, float x)
    {
        if (end > start && (LineBreaks.IsNewline(text[end - 1]) || (end < text.Length && LineBreaks.IsBlank(text[end - 1]))))
            end -= text.AsSpan(start, end - start).EndsWith("\r\n") ? 2 : 1;
        int nearest = start;
        float at = 0, least = Math.Abs(x);
        foreach (var (piece, from, to) in Between(start, end))
        {
            float[] carets = piece.Word.Carets;
            for (int i = from + 1; i <= to; i++)
            {
                float off = Math.Abs(at + (carets[i] - carets[from]) * piece.Run.Scale - x);
                if (!piece.Word.Parts(i) || off >= least) continue;
                (nearest, least) = (piece.Start + i, off);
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

    /// <summary>The pieces between two characters, each with the part of it that lies there.</summary>
    private IEnumerable<(Piece Piece, int From, int To)> Between(int start, int end)
    {
        for (int i = First(start); i < pieces.Count && pieces[i].Start < end; i++)
            yield return (pieces[i], Math.Max(start - pieces[i].Start, 0), Math.Min(end - pieces[i].Start, pieces[i].Length));
    }

    /// <summary>The first piece that ends behind a character.</summary>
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
