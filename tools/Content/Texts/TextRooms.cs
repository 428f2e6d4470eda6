namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// Space available for each text on the screen. The file keys.csv assigns a <see cref="Room"/> to each text key. The width, font size and
/// other limits of these spaces are defined in rooms.csv.
/// </summary>
internal sealed class TextRooms
{
    private const string Folder = "tools/Content/Texts";

    /// <summary>Line number of each key in keys.csv.</summary>
    private readonly Dictionary<string, int> lineNumbers = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Space available for each text, keyed by text key. Keys aren't case-sensitive.</summary>
    public Dictionary<string, Room> ByKey { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Problems in keys.csv.</summary>
    public List<Problem> Problems { get; } = [];

    public TextRooms()
    {
        var rooms = ReadRows("rooms.csv").Select(r => Room.Read(r.Cells)).ToDictionary(r => r.Name);
        foreach (var (line, cells) in ReadRows("keys.csv"))
        {
            string key = cells[0];
            if (!rooms.TryGetValue(cells[1], out var room))
                Problems.Add(new($"{Folder}/keys.csv:{line}", $"rooms.csv has no room {cells[1]}"));
            else if (!ByKey.TryAdd(key, room)) Problems.Add(new($"{Folder}/keys.csv:{line}", $"{key} appears twice"));
            lineNumbers[key] = line;
        }
    }

    /// <summary>Creates a problem for a key that is listed in keys.csv but has no text.</summary>
    public Problem CreateUnusedKeyProblem(string key) => new($"{Folder}/keys.csv:{lineNumbers[key]}", $"{key} has no text");

    /// <summary>
    /// Reads the rows of an embedded CSV file, without the header. Commas are only allowed in the last column, which isn't used here.
    /// </summary>
    private static IEnumerable<(int Line, string[] Cells)> ReadRows(string file)
    {
        using var reader = new StreamReader(typeof(TextRooms).Assembly.GetManifestResourceStream(file)!);
        reader.ReadLine();
        for (int number = 2; reader.ReadLine() is { } line; number++) yield return (number, line.Split(','));
    }
}
