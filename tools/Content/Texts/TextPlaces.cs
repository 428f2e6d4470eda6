namespace Kelthorn.Tools.Content.Texts;

/// <summary>Where each text stands: keys.csv names a room for each key, rooms.csv measures the rooms.</summary>
internal sealed class TextPlaces
{
    private const string Folder = "tools/Content/Texts";

    private readonly Dictionary<string, int> lines = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>By key; capitals make no difference.</summary>
    public Dictionary<string, Room> Rooms { get; } = new(StringComparer.OrdinalIgnoreCase);

    public List<Problem> Problems { get; } = [];

    public TextPlaces()
    {
        var rooms = Rows("rooms.csv").Select(r => Room.Read(r.Cells)).ToDictionary(r => r.Name);
        foreach (var (line, cells) in Rows("keys.csv"))
        {
            string key = cells[0];
            if (!rooms.TryGetValue(cells[1], out var room)) Problems.Add(new($"{Folder}/keys.csv:{line}", $"rooms.csv has no room {cells[1]}"));
            else if (!Rooms.TryAdd(key, room)) Problems.Add(new($"{Folder}/keys.csv:{line}", $"{key} is there twice"));
            lines[key] = line;
        }
    }

    public Problem Unused(string key) => new($"{Folder}/keys.csv:{lines[key]}", $"{key} has no text");

    /// <summary>Only the last cell, which is for people, may hold commas.</summary>
    private static IEnumerable<(int Line, string[] Cells)> Rows(string file)
    {
        using var reader = new StreamReader(typeof(TextPlaces).Assembly.GetManifestResourceStream(file)!);
        reader.ReadLine();
        for (int number = 2; reader.ReadLine() is { } line; number++) yield return (number, line.Split(','));
    }
}
