using System.Text.Json;
using System.Text.Json.Nodes;
using Kelthorn.Content;

namespace Kelthorn.Tools.Economy.Rules;

/// <summary>The game's settings and config files, keyed by path. Paths have no extension, as in the game.</summary>
internal sealed class GameFiles
{
    private static readonly JsonDocumentOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowDuplicateProperties = false };

    private readonly Dictionary<string, Node> files = [];
    private readonly string folder;

    /// <summary>Files that aren't valid JSON, each reported as a broken rule.</summary>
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

    /// <summary>Runs the game's own code with these files as the game content, and returns the results.</summary>
    /// <param name="game">Calls the game's code. The results are enumerated before the original content is restored.</param>
    public T[] RunGameCode<T>(Func<IEnumerable<T>> game)
    {
        var originalSources = (SettingsProvider.Source, ConfigProvider.Source);
        (SettingsProvider.Source, ConfigProvider.Source) = (new ResourcesSettingsProvider(folder), new PlainConfigs(folder));
        try { return [.. game()]; }
        finally { (SettingsProvider.Source, ConfigProvider.Source) = originalSources; }
    }

    private void Read(string path, string text)
    {
        try
        {
            files[path[..^".json".Length]] = new(path, JsonNode.Parse(text, documentOptions: options));
        }
        catch (JsonException e)
        {
            Unreadable.Add(new($"{path}:{e.LineNumber + 1}", e.Message, false));
        }
    }

    public Node Settings(string path) => Get($"Settings/{path}");
    public Node Config(string path) => Get($"Config/{path}");
    public bool HasSettings(string path) => files.ContainsKey($"Settings/{path}");
    public bool HasConfig(string path) => files.ContainsKey($"Config/{path}");

    private Node Get(string path) => files.GetValueOrDefault(path) ?? throw new MissingException($"{path}.json", "the file doesn't exist");

    // Data used by several groups of rules

    public Node ArrowTypes => Config("CloudConfig/Imported/Arrowheads")["ArrowTypes"];

    public Node ArrowType(ArrowheadType head) => ArrowTypes.List.FirstOrDefault(t => t["ArrowType"].Text == head.ToString())
        ?? throw new MissingException(ArrowTypes.Path, $"{head} is missing");

    /// <summary>List of upgrade cost tables, one per rarity, from Normal to Legendary. Each table has the costs of all levels.</summary>
    public Node UpgradeTables => Config("CloudConfig/Imported/Upgrades")["Rarities"];

    /// <summary>Maximum upgrade level of equipment and arrows.</summary>
    public int MaxUpgradeLevel => UpgradeTables[0]["Levels"].List.Length;
}
