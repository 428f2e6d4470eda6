namespace Kelthorn.Sound.Synthesis;

/// <summary>A line of a sound file, without its comment, that knows where it stands.</summary>
internal sealed record BookLine(string File, int Number, string Text)
{
    /// <summary>All lines of a text that say something.</summary>
    public static IEnumerable<BookLine> Read(string file, string text) =>
        text.Split('\n').Select((line, i) => new BookLine(file, i + 1, WithoutComment(line))).Where(l => l.Text.Length > 0);

    public bool IsIndented => char.IsWhiteSpace(Text[0]);

    /// <summary>Turns a slip found in this line into an error that names the place.</summary>
    public FormatException CreateError(string message, Exception? cause = null) => new($"{File}, line {Number}: {message}", cause);

    /// <summary>Reads this line; whatever is wrong in it is reported with its place.</summary>
    public void Parse(Action<BookWords> read)
    {
        try { read(new(Text)); }
        catch (FormatException e) { throw CreateError(e.Message, e); }
    }

    /// <summary>A comment begins with "#" at the start or after a space; f#4 is a note.</summary>
    private static string WithoutComment(string line)
    {
        for (int i = 0; i < line.Length; i++)
        {
            if (line[i] == '#' && (i == 0 || char.IsWhiteSpace(line[i - 1]))) return line[..i].TrimEnd();
        }
        return line.TrimEnd();
    }
}
