using System.Text.Json.Nodes;

namespace Kelthorn.Tools.Economy.Rules;

/// <summary>
/// A JSON value in a content file. Reading a value that is missing or has the wrong type throws a <see cref="MissingException"/> with the
/// value's location.
/// </summary>
internal sealed class Node(string path, JsonNode? json)
{
    /// <summary>Path of the file, relative to the content folder.</summary>
    public string Path => path;

    public Node this[string name] => Find(name) ?? throw Missing($"no {name}");

    /// <summary>Returns the member with the given name, or null if there is none.</summary>
    public Node? Find(string name) => json is JsonObject members && members[name] is { } member ? new(path, member) : null;

    public Node this[Index index]
    {
        get
        {
            Node[] list = List;
            int at = index.GetOffset(list.Length);
            return at >= 0 && at < list.Length ? list[at] : throw Missing("too few entries");
        }
    }

    public Node[] List => json is JsonArray list ? [.. list.Select(n => new Node(path, n))] : throw Missing("no list");

    public Dictionary<string, Node> Members =>
        json is JsonObject members ? members.ToDictionary(m => m.Key, m => new Node(path, m.Value)) : throw Missing("no members");

    public int Int => Value<int>();
    public float Float => Value<float>();
    public decimal Decimal => Value<decimal>();
    public bool Bool => Value<bool>();
    public string Text => Value<string>();
    public int[] Ints => [.. List.Select(n => n.Int)];
    public string[] Texts => [.. List.Select(n => n.Text)];

    /// <summary>Returns the string value of the given member for each object in this list.</summary>
    public string[] TextsOf(string member) => [.. List.Select(n => n[member].Text)];

    public T Enum<T>() where T : struct, Enum =>
        System.Enum.TryParse(Text, out T value) ? value : throw Missing($"{Text}, which isn't a valid {typeof(T).Name}");

    /// <summary>Integer value of a number that the file stores as a string.</summary>
    public int Amount => int.TryParse(Text, out int amount) ? amount : throw Missing($"{Text}, which isn't a number");

    /// <summary>All string values inside this JSON value, at any depth.</summary>
    public IEnumerable<string> AllTexts => TextsIn(json);

    private static IEnumerable<string> TextsIn(JsonNode? node) => node switch
    {
        JsonArray list => list.SelectMany(TextsIn),
        JsonObject members => members.SelectMany(m => TextsIn(m.Value)),
        JsonValue value when value.TryGetValue(out string? text) => [text],
        _ => [],
    };

    /// <summary>Creates a rule for this file, with the result of its check.</summary>
    /// <param name="rule">Statement that must be true for the file.</param>
    /// <param name="isFollowed">Whether the statement is true.</param>
    public Rule Check(string rule, bool isFollowed) => new(path, rule, isFollowed);

    private T Value<T>() => json is JsonValue value && value.TryGetValue(out T? result) ? result : throw Missing($"no {typeof(T).Name}");

    private MissingException Missing(string what) => new(path, $"{json?.GetPath() ?? "null"} has {what}");
}
