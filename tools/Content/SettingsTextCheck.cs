using System.Text.Json;
using System.Text.Json.Nodes;
using Kelthorn.Tools.Content.Texts;

namespace Kelthorn.Tools.Content;

/// <summary>Every text that the settings name must be in the tables.</summary>
public sealed class SettingsTextCheck(string content) : ICheck
{
    /// <summary>Members that hold the key of a text, or several.</summary>
    private static readonly HashSet<string> members =
    [
        "_ArenaName", "_NameLabel", "_discriptionLocalizationId", "_localizationType", "Description", "DescriptionLocalizationId", "DisplayName",
        "LocalizationID", "LocalizationKey", "LocalizeIDNoGroupItem", "LockedCode", "NameSubsectionLocalizationID", "priceTextLocalizationKey",
        "SectionName", "Title",
    ];

    private static readonly JsonDocumentOptions options = new() { CommentHandling = JsonCommentHandling.Skip };

    public string Name => "texts of settings";

    public IEnumerable<Problem> Problems()
    {
        var texts = new TextTable(content, "En").Texts;
        string[] files = Directory.GetFiles(Path.Combine(content, "Settings"), "*.json", SearchOption.AllDirectories);
        foreach (string file in files.Order(StringComparer.Ordinal))
        {
            string json = File.ReadAllText(file), place = $"content/{Path.GetRelativePath(content, file).Replace('\\', '/')}";
            foreach (string key in Keys(Parse(json)).Distinct().Where(key => key != "" && !texts.ContainsKey(key)))
            {
                int line = json[..json.IndexOf($"\"{key}\"", StringComparison.Ordinal)].Count(c => c == '\n') + 1;
                yield return new($"{place}:{line}", $"there is no text {key}");
            }
        }
    }

    /// <summary>What can't be read is reported with the economy's rules.</summary>
    private static JsonNode? Parse(string json)
    {
        try
        {
            return JsonNode.Parse(json, documentOptions: options);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static IEnumerable<string> Keys(JsonNode? node) => node switch
    {
        JsonArray list => list.SelectMany(Keys),
        JsonObject all => all.SelectMany(m => members.Contains(m.Key) ? Strings(m.Value) : Keys(m.Value)),
        _ => [],
    };

    private static IEnumerable<string> Strings(JsonNode? node) => node switch
    {
        JsonObject all => all.SelectMany(m => Strings(m.Value)),
        JsonValue value when value.TryGetValue(out string? text) => [text],
        _ => [],
    };
}
