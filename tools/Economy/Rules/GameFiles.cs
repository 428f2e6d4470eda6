using System.Text.Json;
using System.Text.Json.Nodes;
using Kelthorn.Content;

namespace Kelthorn.Tools.Economy.Rules;

/// <summary>The files under Settings and Config, by their paths without ending, as the game names them.</summary>
internal sealed class GameFiles
{
    private static readonly JsonDocumentOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowDuplicateProperties = false };

    private readonly Dictionary<string, Node> files = [];
    private readonly string folder;

    /// <summary>A broken rule for each file that is no JSON.</summary>
    public List<Rule> Unreadable { get; } = [];

    public GameFiles(string folder)
    {
        this.folder = folder;
        foreach (string root in new[] { "Settings", "Config" })
        {
            string[] paths = Directory.GetFiles(Path.Combine(folder, root), "*.json", SearchOption.AllDirectories);
            foreach (string file in paths.Order(StringComparer.Ordinal))
            {
                Read(Path.GetRelativePath(folder, file).Replace('\\', '/'), File.ReadAllText(file));
            }
        }
    }

    public IEnumerable<Node> All => files.Values;

    /// <summary>What the game itself makes of these files.</summary>
    public T[] Ask<T>(Func<IEnumerable<T>> game)
    {
        var usual = (SettingsProvider.Source, ConfigProvider.Source);
        (SettingsProvider.Source, ConfigProvider.Source) = (new ResourcesSettingsProvider(folder), new PlainConfigs(folder));
        try { return [.. game()]; }
        finally { (SettingsProvider.Source, ConfigProvider.Source) = usual; }
    }

    private void Read(string place, string text)
    {
        try
        {
            files[place[..^".json".Length]] = new(place, JsonNode.Parse(text, documentOptions: options));
        }
        catch (JsonException e)
        {
            Unreadable.Add(new($"{place}:{e.LineNumber + 1}", e.Message, false));
        }
    }

    public Node Settings(string path) => Get($"Settings/{path}");
    public Node Config(string path) => Get($"Config/{path}");
    public bool HasSettings(string path) => files.ContainsKey($"Settings/{path}");
    public bool HasConfig(string path) => files.ContainsKey($"Config/{path}");

    private Node Get(string path) => files.GetValueOrDefault(path) ?? throw new MissingException($"{path}.json", "there is no such file");

    // What several subjects ask for

    public Node ArrowTypes => Config("CloudConfig/Imported/Arrowheads")["ArrowTypes"];

    public Node ArrowType(ArrowheadType head) => ArrowTypes.List.FirstOrDefault(t => t["ArrowType"].Text == head.ToString())
        ?? throw new MissingException(ArrowTypes.Place, $"{head} is missing");

    /// <summary>What the levels cost, by rarity.</summary>
    public Node UpgradeTables => Config("CloudConfig/Imported/Upgrades")["Rarities"];

    /// <summary>How many levels things have.</summary>
    public int Levels => UpgradeTables[0]["Levels"].List.Length;
}
