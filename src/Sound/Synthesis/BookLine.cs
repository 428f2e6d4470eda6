namespace Kelthorn.Sound.Synthesis;

/// <summary>A line of a sound or tune file, without its comment. The file name and line number are used in error messages.</summary>
internal sealed record BookLine(string File, int Number, string Text)
{
    /// <summary>Splits a file's text into lines, skipping blank lines and comments.</summary>
    public static IEnumerable<BookLine> Read(string file, string text) =>
        text.Split('\n').Select((line, i) => new BookLine(file, i + 1, WithoutComment(line))).Where(l => l.Text.Length > 0);

    public bool IsIndented => char.IsWhiteSpace(Text[0]);

    /// <summary>Creates an error whose message starts with the file and line number.</summary>
    public FormatException CreateError(string message, Exception? cause = null) => new($"{File}, line {Number}: {message}", cause);

    /// <summary>
    /// Parses this line with a callback. Adds the file name and line number to any <see cref="FormatException"/> that the callback throws.
    /// </summary>
    public void Parse(Action<WordReader> callback)
    {
        try { callback(new(Text)); }
        catch (FormatException e) { throw CreateError(e.Message, e); }
    }

    /// <summary>Removes the comment at the end of a line. A "#" within a word doesn't start a comment, because "f#4" is a note.</summary>
    private static string WithoutComment(string line)
    {
        for (int i = 0; i < line.Length; i++)
        {
            if (line[i] == '#' && (i == 0 || char.IsWhiteSpace(line[i - 1]))) return line[..i].TrimEnd();
        }
        return line.TrimEnd();
    }
}
